namespace Movra.Game;

/// <summary>
/// Reports the milestones of new players to the analytics service. The names of the events depend on the number of days
/// since the player registered.
/// </summary>
public static class FunnelManager
{
    private const int Time_24_Hour = 86400;

    /// <summary>The event names for campaign levels, by days since registration and the level's sort number.</summary>
    private static readonly Dictionary<(int DaysSinceRegistration, int Sort), string> s_barriers = new()
    {
        [(1, 41)] = "BR_24_3_1", [(1, 52)] = "BR_24_3_12", [(1, 64)] = "BR_24_3_24", [(1, 68)] = "BR_24_3_28",
        [(2, 77)] = "BR_48_4_1", [(3, 112)] = "BR_72_5_1",
    };

    private static PropController? Store =>
        GlobalManager.main_actor == null ? null : GlobalManager.main_actor.FindPropController();

    /// <summary>The number of days since the player registered, rounded up; 0 if it is unknown.</summary>
    private static int DaysSinceRegistration =>
        Store?.GetInt("reg_time") is > 0 and var since && TimeMgr.instance.GetTimeStamp() - since is > 0 and var age
            ? (age - 1) / Time_24_Hour + 1
            : 0;

    /// <summary>Reports a new level of the castle. Other buildings aren't reported.</summary>
    public static void BuildUpLv(string buildingId, int lv) =>
        Send(buildingId != EnumBuildName.Castle ? null : (DaysSinceRegistration, lv) switch
        {
            (1, >= 4) => $"Building_Up_B1_24_lv{lv}",
            (2, >= 5) => $"Building_Up_B1_24_48_lv{lv}",
            (3, >= 8) => "Building_Up_B1_72",
            _ => null,
        }, $"{lv}");

    /// <summary>Reports that the player has passed a campaign level.</summary>
    public static void PassBarrier(string barrierId) =>
        Send(s_barriers.GetValueOrDefault(
            (DaysSinceRegistration, ConfigManager.GetConfig("barrier", barrierId)?.GetInt("sort") ?? 0)), barrierId);

    /// <summary>Reports the number of the player's purchases.</summary>
    public static void RechargeCount(int paytimes) =>
        Send(paytimes > 0 ? GetEventName("Recharge_") : null, $"{paytimes}");

    /// <summary>Reports that the player has collected the idle rewards.</summary>
    public static void HangRewardTimes() => Send(GetEventName("HangUp_"), "");

    /// <summary>Reports the player's SVIP level after the login.</summary>
    public static void SvipLogin(int svipLv) => Send(svipLv > 0 ? "AD_SVIP_LOGIN_" : null, $"{svipLv}");

    private static string? GetEventName(string name) =>
        DaysSinceRegistration switch { 1 => name + "24", 2 or 3 => name + "72", _ => null };

    private static void Send(string? name, string content)
    {
        if (name != null)
            FirebaseMgr.instance.LogEvent(name, Store?.GetString("lord.uidk") ?? "", content);
    }
}
