/*
 * Signs in and pays through the aggregator, handing on the sign-in fields unescaped and turning
 * the phone's back keys into an exit request.
 */
namespace Movra.Game;

public sealed class BtSdkBridge : AggregatorBridge
{
    public static BtSdkBridge instance => GetOrCreate<BtSdkBridge>();

    public override string GetLoginPlatformName() => "bt";

    protected override void OnRenderFrameUpdate()
    {
        var input = InputState.Current;
        if (Device is not DesktopServices && (input.IsDown(Key.Escape) || input.IsDown(Key.Backspace)))
            exit();
    }

    /// <summary>
    /// SetRoleData sets both flags once the player has entered the game, so a logout before that
    /// sends nothing.
    /// </summary>
    protected override void Logout()
    {
        if (isLogin && bLogined)
            Device.Call(Library, "logout", "");
    }

    // Does nothing, because the service also sends an onLogout message, which returns the player to the login.
    protected override void OnSignedOut()
    {
    }

    protected override void ReportEnteredRole() => SetRoleData(Lord!.uid, Lord.nation_id);

    protected override JsonTree CreateIdentity(JsonTree user) => CreateIdentity(user, static value => value);

    /// <summary>
    /// The order here is the reduced copy that _pay builds from s_orderKeys, so the encoded data
    /// holds only those fields.
    /// </summary>
    protected override (string Name, string Info) DescribePurchase(JsonTree order) =>
        ("钻石包", XUtil.Base64Encode(order.ToString()));
}
