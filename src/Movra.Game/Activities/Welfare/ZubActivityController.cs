namespace Movra.Game;

/// <summary>Gifts, offers and events: their requests, red points and what is counted for them. This part starts it all.</summary>
public partial class ZubActivityController : EventRequests
{
    public const int SecondsOfDay = 86400;

    private const string CastleLevel = "maincity.building_list.1.build_lv";
    private const int LastLoginDay = 30;

    public static int SecondsToMidnight => SecondsOfDay - (int)TimeMgr.instance.GetServerLocalTime().TimeOfDay.TotalSeconds;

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

    /// <summary>Counts another day of login, and lets the reward come due that waits for it.</summary>
    public void UpdateLoginDay()
    {
        var days = Store.GetInt("login_days") + 1;
        Store.SetInt("login_days", days);
        var due = Table("payment_login").Branches().FirstOrDefault(
            reward => Store.GetInt("login_days_fn." + reward.Key, -1) == 0 && days >= reward.Row.GetInt("condition_day"));
        if (days <= LastLoginDay && due.Key != null)
            Store.SetInt("login_days_fn." + due.Key, 1);
    }

    /// <summary>Waits for the server's midnight, when the counters of the day begin anew.</summary>
    public void UpdateNoobViewLoginDay() => TimerMgr.instance.SetDelayTimer(this, "UpdateNoobViewLoginDay", SecondsToMidnight + 1, () =>
    {
        Store.SetInt("noobView.login_days", Store.GetInt("noobView.login_days") + 1);
        UpdateLoginDay();
        Store.SetObject("daily_stamina", null);
        Object.GetComponent<VIPController>()!.RenewDay();
        RenewSevenDayViews();
        ViewAccumulateReward(null);
        GetGemLotteryView(null);
        UpdateDivinationView(null);
        UpdateThemeActivitiesView(null);
        RandomBoxView(new XUIEventCallback(this, _ => RandomBoxRefresh()));
        Object.GetActivityController().ActivityCalendar(null);
        Object.GetComponent<ZubDailyActivityController>()!.UpdateDailyActivityView(null);
        UpdateNoobViewLoginDay();
    });

    protected override void OnStart()
    {
        base.OnStart();
        // The login tells the seconds that are left.
        _growthSaleEnd = Now + Store.GetInt("growthFund.buy_time");
        for (var flag = 1; flag <= 2; flag++)
            m_seven_close_time[flag] = Now + Store.GetInt($"sevenTaskView{flag}.close_time");
        Listen("noobView", CheckNoviceRedPoint);
        Listen("gemLotteryView", CheckGemLotteryRedPoint);
        Listen("vipLevelGift", CheckVipGiftRedPoint);
        Listen("user_info.vip_lv", CheckVipGiftRedPoint);
        Listen("user_info.vip_lv", CheckLoginInsRedPoint);
        Listen("login_days_fn", CheckLoginInsRedPoint);
        Listen("TaskView", CheckActiveRedPoint);
        Listen("first_pay_gift", () => GetGemLotteryView(null));
        Listen("ViewAccumulateReward.month_card_list", () => CheckAllMonthCardRedPoint());
        Listen("lord.lv", () => Follow("lord.lv", 2, 12));
        Listen("lord.sword", () => Follow("lord.sword", 1, 49));
        Listen(CastleLevel, () =>
        {
            if (needCastleUpgradeCallBack)
                LoginReqDiceParkView();
            Follow(CastleLevel, 3, 48);
            CheckGrowthPlanRedPoint();
            CheckDivinationRedPoint();
        });
        Listen("celebration", CheckCelebrationRankRedPoint);
        Watch("ViewAccumulateReward", CheckRechargeRed);
        Watch("sevenTaskView1", CheckSevenDayRedPoints);
        Watch("sevenTaskView2", CheckSevenDayRedPoints);
        Watch("growthFund", CheckGrowthPlanRedPoint);
        Watch("financialFund.fund", InvestmentsTimerRefresh);
        Watch("divineRedTip", CheckDivinationRedPoint);
        Watch("themeActivity", CheckThemeActivitiesRedPoint);
        Listen(DicePark, () => CheckCelebrationParkRedPoint(Stored(DicePark)));
        CheckCelebrationParkLoginRedPoint();
        CheckActiveRedPoint();
        DailyTaskView(null);
        RenewSevenDayViews();
        RandomBoxRefresh();
        UpdateNoobViewLoginDay();

        void Watch(string path, Action check)
        {
            Listen(path, check);
            check();
        }
    }

    /// <summary>One of the lord's figures has changed that a ranking and the tasks of the first days ask for.</summary>
    private void Follow(string path, int ranking, int taskType)
    {
        if (CheckCelRankOpenState(ranking) == 1)
            Store.SetInt("celebration." + CelebrationValuePath(ranking), Store.GetInt(path));
        UpdateSevenDayTaskProgress(taskType, Store.GetInt(path), false);
    }
}
