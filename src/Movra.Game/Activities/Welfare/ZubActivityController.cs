namespace Movra.Game;

/// <summary>
/// Manages gifts, offers and events: their requests, badges and counters. The methods that start with "Watch" register
/// the listeners for one feature each.
/// </summary>
public partial class ZubActivityController : ActivityControllerBase
{
    public const int SecondsPerDay = 86400;

    /// <summary>The event fired at the server's midnight, for open screens whose content changes daily.</summary>
    public const string NewDay = "new_day";

    private const string CastleLevel = "maincity.building_list.1.build_lv", LordLevel = "lord.lv", Power = "lord.sword";

    /// <summary>Raised at the server's midnight, when the daily counters are reset.</summary>
    private event Action? DayBegan;

    public static int SecondsToMidnight =>
        SecondsPerDay - (int)TimeMgr.instance.GetServerLocalTime().TimeOfDay.TotalSeconds;

    private int VipLevel => Store.GetInt("user_info.vip_lv");

    public void CheckActiveRedPoint()
    {
        CheckNoviceRedPoint();
        CheckGemLotteryRedPoint();
        CheckVipGiftRedPoint();
        CheckLoginInsRedPoint();
        CheckAllMonthCardRedPoint();
        CheckCelebrationRankRedPoint();
    }

    /// <summary>Starts the timer for the server's next midnight.</summary>
    public void UpdateNoobViewLoginDay() =>
        TimerMgr.instance.SetDelayTimer(this, "UpdateNoobViewLoginDay", SecondsToMidnight + 1, () =>
        {
            DayBegan?.Invoke();
            Object.FireEvent(NewDay, null);
            UpdateNoobViewLoginDay();
        });

    protected override void OnStart()
    {
        base.OnStart();
        WatchCelebration();
        WatchGifts();
        WatchSevenDays();
        WatchFunds();
        WatchThemes();
        WatchDicePark();
        WatchDailyTasks();
        CheckActiveRedPoint();
        DayBegan += () =>
        {
            Object.Need<VIPController>().LoadNewDay();
            Object.GetActivityController().ActivityCalendar(null);
            Object.Need<ZubDailyActivityController>().UpdateDailyActivityView(null);
        };
        UpdateNoobViewLoginDay();
    }

    /// <summary>Runs a check now, and again whenever a path of the store changes.</summary>
    private void Watch(string path, Action check)
    {
        Listen(path, check);
        check();
    }
}
