namespace Movra.Game;

public sealed class TamselSdkBridge : AggregatorBridge
{
    // The service expects times as seconds since this moment.
    private static readonly DateTime s_epoch = new(1970, 1, 1, 8, 0, 0, DateTimeKind.Unspecified);

    public static TamselSdkBridge instance => GetOrCreate<TamselSdkBridge>();

    private static string BundleName => Device.CallWithResult(Activity, "getPackageName") ?? "";

    /// <summary>
    /// The id of the player's zone. In the app package that "single_zone_package" names, it is always "1".
    /// </summary>
    private static string Zone => Config.GetString("single_zone_package") is { Length: > 0 } package
        && package == ResourceManager.clientConfig.GetString("c_package") ? "1" : Lord!.nation_id;

    /// <summary>
    /// Encodes a text for URLs, but without leading zeros in the hexadecimal codes. Accounts are identified by the
    /// result, so this format has to stay as it is.
    /// </summary>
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
                ReportRole("createrole");
        });
    }

    protected override void Logout()
    {
        bLogined = false;
        Device.Call(Library, "logout", "LoginOut");
    }

    protected override void OnSignedOut() => onLogout("");

    protected override void ReportEnteredRole()
    {
        Lord!.Object.GetPropController().SetPropertyChangeEventListener(
            "level", this, static _ =>
                SendRoleData("levelup", (long)(TimeMgr.instance.serverUTCTime - s_epoch).TotalSeconds));
        ReportRole("enterServer");
    }

    protected override JsonTree CreateIdentity(JsonTree user)
    {
        var identity = CreateIdentity(user, ToUrlEncode);
        identity["bundle_name"] = BundleName;
        return identity;
    }

    protected override (string Name, string Info) DescribePurchase(JsonTree order)
    {
        order["bundle_name"] = m_payReq!["bundle_name"] = BundleName;
        return (PayController.GetOrderOnlyName(order.GetString("recharge_id")), WebPayment.Encode(order.ToString()));
    }

    private static void SendRoleData(string occasion, long levelTime)
    {
        var lord = Lord!;
        Device.Call(Library, "setData", occasion, JsonTree.Create(
            "roleId", lord.id, "roleName", lord.actor_name, "roleLevel", $"{lord.level}", "zoneId", Zone,
            "zoneName", lord.nation_name, "balance", $"{lord.diamond}", "vip", $"{lord.vip_level}", "partyName", "无帮派",
            "roleCTime", lord.create_time, "roleLevelMTime", $"{levelTime}").ToString());
    }

    private void ReportRole(string occasion)
    {
        SetRoleData(Lord!.id, Zone);
        SendRoleData(occasion, -1);
    }
}
