namespace Movra.Game;

public sealed class TamselSdkBridge : AggregatorBridge
{
    private static readonly DateTime s_epoch = new(1970, 1, 1, 8, 0, 0, DateTimeKind.Unspecified);

    public static TamselSdkBridge instance => Singleton<TamselSdkBridge>();

    private static string BundleName => Device.Ask(Activity, "getPackageName") ?? "";

    /// <summary>One edition's store knows a single zone.</summary>
    private static string Zone => Config.GetString("single_zone_package") is { Length: > 0 } package
        && package == ResourceManager.clientConfig.GetString("c_package") ? "1" : Lord!.nation_id;

    /// <summary>Without leading zeros. Accounts are known by the result, so it stays as it is.</summary>
    public static string ToUrlEncode(string text) => string.Concat(
        System.Text.Encoding.UTF8.GetBytes(text)
            .Select(static b => char.IsAsciiLetterOrDigit((char)b) ? $"{(char)b}" : $"%{b:x}"));

    public override string GetLoginPlatformName() => "tamsel";

    protected override void Init()
    {
        base.Init();
        Events.SetEventListener("role_create", this, _ =>
        {
            if (Lord != null)
                Enter("createrole");
        });
    }

    protected override void Logout()
    {
        bLogined = false;
        Device.Call(Library, "logout", "LoginOut");
    }

    protected override void OnSignedOut() => onLogout("");

    protected override void SetData()
    {
        Lord!.Object.GetPropController().SetPropertyChangeEventListener(
            "level", this, static _ => Tell("levelup", (long)(TimeMgr.instance.serverUTCTime - s_epoch).TotalSeconds));
        Enter("enterServer");
    }

    protected override JsonTree Identity(JsonTree user)
    {
        var identity = Identity(user, ToUrlEncode);
        identity["bundle_name"] = BundleName;
        return identity;
    }

    protected override (string Name, string Info) Describe(JsonTree told)
    {
        told["bundle_name"] = m_payReq!["bundle_name"] = BundleName;
        return (PayController.GetOrderOnlyName(told.GetString("recharge_id")), WebPayment.Encode(told.ToString()));
    }

    private static void Tell(string occasion, long levelTime)
    {
        var lord = Lord!;
        Device.Call(Library, "setData", occasion, JsonTree.Create(
            "roleId", lord.id, "roleName", lord.actor_name, "roleLevel", $"{lord.level}", "zoneId", Zone,
            "zoneName", lord.nation_name, "balance", $"{lord.diamond}", "vip", $"{lord.vip_level}", "partyName", "无帮派",
            "roleCTime", lord.create_time, "roleLevelMTime", $"{levelTime}").ToString());
    }

    private void Enter(string occasion)
    {
        SetRoleData(Lord!.id, Zone);
        Tell(occasion, -1);
    }
}
