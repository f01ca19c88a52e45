namespace Movra.Game;

/// <summary>
/// Gifts, offers and events: their requests, red points and what is counted for them. Each part watches what its own
/// features need.
/// </summary>
public partial class ZubActivityController : ActivityControllerBase
{
    public const int SecondsPerDay = 86400;

    /// <summary>Fired at the server's midnight, for open screens whose view is another one each day.</summary>
    public const string NewDay = "new_day";

    private const string CastleLevel = "maincity.building_list.1.build_lv", LordLevel = "lord.lv", Power = "lord.sword";

    /// <summary>The server's midnight: the counters of the day begin anew.</summary>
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

    /// <summary>Waits for the server's midnight.</summary>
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
            Object.Need<VIPController>().RenewDay();
            Object.GetActivityController().ActivityCalendar(null);
            Object.Need<ZubDailyActivityController>().UpdateDailyActivityView(null);
        };
        UpdateNoobViewLoginDay();
    }

    /// <summary>Checks now and whenever a path of the store changes.</summary>
    private void Watch(string path, Action check)
    {
        Listen(path, check);
        check();
    }
}
