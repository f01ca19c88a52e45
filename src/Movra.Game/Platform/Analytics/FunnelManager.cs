namespace Movra.Game;

/// <summary>
/// Tells the analytics service of a new player's milestones, named by the day on which he reached them.
/// </summary>
public static class FunnelManager
{
    private const int Time_24_Hour = 86400;

    /// <summary>Events by the player's day and the place of a level in the campaign.</summary>
    private static readonly Dictionary<(int Day, int Sort), string> s_barriers = new()
    {
        [(1, 41)] = "BR_24_3_1", [(1, 52)] = "BR_24_3_12", [(1, 64)] = "BR_24_3_24", [(1, 68)] = "BR_24_3_28",
        [(2, 77)] = "BR_48_4_1", [(3, 112)] = "BR_72_5_1",
    };

    private static PropController? Store =>
        GlobalManager.main_actor == null ? null : GlobalManager.main_actor.FindPropController();

    /// <summary>1 within 24 hours of the registration of whoever plays now; 0 while that isn't known.</summary>
    private static int Day =>
        Store?.GetInt("reg_time") is > 0 and var since && TimeMgr.instance.GetTimeStamp() - since is > 0 and var age
            ? (age - 1) / Time_24_Hour + 1
            : 0;

    public static void BuildUpLv(string buildingId, int lv) =>
        Send(buildingId != EnumBuildName.Castle ? null : (Day, lv) switch
        {
            (1, >= 4) => $"Building_Up_B1_24_lv{lv}",
            (2, >= 5) => $"Building_Up_B1_24_48_lv{lv}",
            (3, >= 8) => "Building_Up_B1_72",
            _ => null,
        }, $"{lv}");

    public static void PassBarrier(string barrierId) =>
        Send(s_barriers.GetValueOrDefault(
            (Day, ConfigManager.GetConfig("barrier", barrierId)?.GetInt("sort") ?? 0)), barrierId);

    public static void RechargeCount(int paytimes) => Send(paytimes > 0 ? ByDay("Recharge_") : null, $"{paytimes}");

    public static void HangRewardTimes() => Send(ByDay("HangUp_"), "");

    public static void SvipLogin(int svipLv) => Send(svipLv > 0 ? "AD_SVIP_LOGIN_" : null, $"{svipLv}");

    private static string? ByDay(string name) => Day switch { 1 => name + "24", 2 or 3 => name + "72", _ => null };

    private static void Send(string? name, string content)
    {
        if (name != null)
            FirebaseMgr.instance.LogEvent(name, Store?.GetString("lord.uidk") ?? "", content);
    }
}
