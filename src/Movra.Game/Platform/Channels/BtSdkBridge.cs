namespace Movra.Game;

public sealed class BtSdkBridge : AggregatorBridge
{
    public static BtSdkBridge instance => Singleton<BtSdkBridge>();

    public override string GetLoginPlatformName() => "bt";

    protected override void OnRenderFrameUpdate()
    {
        var input = InputState.Current;
        if (Device is not DesktopServices && (input.IsDown(Key.Escape) || input.IsDown(Key.Backspace)))
            exit();
    }

    protected override void Logout()
    {
        if (isLogin && bLogined)
            Device.Call(Library, "logout", "");
    }

    // The way back to the login begins with a message of its own.
    protected override void OnSignedOut()
    {
    }

    protected override void SetData() => SetRoleData(Lord!.uid, Lord.nation_id);

    protected override JsonTree Identity(JsonTree user) => Identity(user, static value => value);

    protected override (string Name, string Info) Describe(JsonTree told) =>
        ("钻石包", XUtil.Base64Encode(told.ToString()));
}
