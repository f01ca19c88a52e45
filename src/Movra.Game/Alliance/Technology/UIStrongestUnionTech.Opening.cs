/*
 * Converts each tab's unlock time from seconds to a day number and compares it with the kingdom's
 * current day, to lock tabs, sort them and tell the player how long to wait.
 */
namespace Movra.Game;

// In newer kingdoms, each tab of this screen is locked until a certain day after the kingdom's start.
public partial class UIStrongestUnionTech
{
    /// <summary>
    /// Never is day 24855, the last one that still fits in an int when multiplied by SecondsPerDay.
    /// </summary>
    private const int FirstKingdomWithLocks = 58, SecondsPerDay = 86400, Never = int.MaxValue / SecondsPerDay;

    private static int Today => TimeMgr.instance.GetPassedServerDays(Store.GetInt("serv_start_time"), Now) + 1;

    private static int GetOpeningDay(string tab) => Enum.TryParse<TECH_TYPE>(tab, out var type) && Enum.IsDefined(type)
        ? (ConfigManager.GetConfig("union_technology_unlock")?.GetInt(type == TECH_TYPE.Skill ? "4" : tab)
            ?? 0) / SecondsPerDay
        : Never;

    private static bool IsLocked(string tab) =>
        Store.GetInt("lord.k") >= FirstKingdomWithLocks && Today < GetOpeningDay(tab);

    private static void ShowOpeningDay(string tab)
    {
        // Whole days up to the opening day, less the part of today that has passed in server time.
        // On day 3 at 06:00, a tab of day 5 has 2 * 86400 - 21600 = 151200 seconds left.
        var left = (GetOpeningDay(tab) - Today) * SecondsPerDay
            - (Now + TimeMgr.instance.ServerTimeZone * 3600) % SecondsPerDay;
        var time = XCountdown.GetTimeString(XCountdown.GetModeBySeconds(left), left, null, null);
        ShowMessage($"{UnionTexts.Format("unlock_condition_tips2", GetOpeningDay(tab))} ({time})", withIcon: true);
    }

    private void SortTabs()
    {
        var sorted = Tabs.Object.Children.OrderBy(static tab => GetOpeningDay(tab.Name)).ToList();
        foreach (var (index, tab) in sorted.Index())
            tab.SiblingIndex = index;
    }
}
