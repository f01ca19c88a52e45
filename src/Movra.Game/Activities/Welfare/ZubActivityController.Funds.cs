namespace Movra.Game;

// The growth plan, savings plans and divination.
public partial class ZubActivityController
{
    private const string FundPath = "financialFund.fund", DivinationTipKey = "divineRedTip",
        DivinationDateKey = "divineLastDate";

    private int _growthSaleEnd;

    /// <summary>
    /// Whether the player has the version of the growth plan that adds a free reward to each paid reward.
    /// </summary>
    public bool HasFreeGrowthRewards => Store.GetInt("growthFund.canGetFree") == 1;

    public JsonTree GrowthPlan => Table(HasFreeGrowthRewards ? "citygrowth_new" : "citygrowth");

    public int GrowthPlanSaleSeconds => _growthSaleEnd - Now;

    public static bool IsToday(int time) => GetDateString(time) == GetDateString(Now);

    public bool CheckGrowthPlanIsOpen() =>
        !GlobalManager.IS_ANCIENT && Store.ContainsKey("growthFund") && IsUnlocked("GROWTH_FUND")
            && (GrowthPlanSaleSeconds > 0 || Store.GetInt("growthFund.payment") == 1)
            && !GrowthPlan.Keys.All(GetStored("growthFund.status.list").ContainsKey);

    /// <summary>
    /// Returns 0 if the growth plan is closed, 1 if it is open, and 2 if it is also shown on the main screen.
    /// </summary>
    public int CheckGrowthPlanIsShowMain() => !CheckGrowthPlanIsOpen() ? 0 : Store.GetInt("svip_lv") > 0 ? 2 : 1;

    public void CheckGrowthPlanRedPoint()
    {
        var plan = GetStored("growthFund");
        RedPoints.SetHandleState("gather.growthPlan", CheckGrowthPlanIsOpen() && GrowthPlan.SubTrees().Any(step =>
            Store.GetInt(CastleLevel) >= step.Row.GetInt("maincity")
            && (plan.GetInt("payment") == 1 && plan.GetInt("status.list." + step.Key) != 1
                || HasFreeGrowthRewards && plan.GetInt("freeStatus.list." + step.Key) != 1)));
    }

    public void GetGrowthPlanReward(int index, bool isGetFreeItem, bool isGetVipItem, UIEventCallback? cb) =>
        Claim("FeedAction.getGrowthFundReward", JsonTree.Create("index", index), cb, _ =>
        {
            if (isGetVipItem)
                Store.SetInt($"growthFund.status.list.{index}", 1);
            if (isGetFreeItem)
                Store.SetInt($"growthFund.freeStatus.list.{index}", 1);
        });

    public bool CheckInvestmentsIsOpen() => IsUnlocked("FUNDS");

    public void CheckInvestmentsRedPoint() =>
        RedPoints.SetHandleState("gather.Investments",
            Store.GetSubJsonTree(FundPath) is { } fund && fund.GetInt("expire") <= Now);

    /// <summary>Updates whether the savings plan can be paid out, and checks again when it ends.</summary>
    public void InvestmentsTimerRefresh()
    {
        if (Store.GetSubJsonTree(FundPath) is { } fund)
        {
            var secondsLeft = fund.GetInt("expire") - Now;
            fund["canReceive"] = secondsLeft > 0 ? 0 : 1;
            if (secondsLeft > 0)
                TimerMgr.instance.SetDelayTimer(this, "InvestmentsTimerRefresh", secondsLeft, InvestmentsTimerRefresh);
        }
        CheckInvestmentsRedPoint();
    }

    public void UpdateInvestmentsInfo(XUIEventCallback? cb) =>
        Send("FeedAction.financialFundView", new JsonTree(), ToCallback(cb),
            reply => SetStored(FundPath, reply.GetSubJsonTree("fund")));

    /// <summary>Pays out the savings plan, or ends it early.</summary>
    public void GetInvestmentsReward(XUIEventCallback? cb) =>
        Claim("FeedAction.getFundReward", new JsonTree(), ToCallback(cb));

    public void StartInvestments(int id, int principal, XUIEventCallback? cb) =>
        Request("FeedAction.buyFund", ToCallback(cb), "id", id, "principal", principal);

    public bool CheckDivinationIsOpen() => IsUnlocked("LUCK_DRAW");

    public void CheckDivinationRedPoint() =>
        RedPoints.SetHandleState("gather.Divination", Store.GetInt(DivinationTipKey) != 0 && CheckDivinationIsOpen());

    public void UpdateDivinationView(XUIEventCallback? cb) =>
        Send("FeedAction.divineInfo", new JsonTree(), ToCallback(cb), reply =>
            StoreDivination(reply, reply.GetInt("type") switch
            {
                1 => !IsToday(reply.GetInt("d_f")),
                2 => reply.GetObjectList("ids").Count == 0,
                _ => false,
            }));

    public void TurntableLottery(XUIEventCallback? cb, Action errorCallBack) => SendWithStatus(
        "FeedAction.divineLottery", new JsonTree(), (reply, status) =>
        {
            if (status == "ok")
                cb?.Callback(reply);
            else
                errorCallBack();
        }, reply => StoreDivination(reply, reply.GetInt("tarot") == 1));

    public void TarotLottery(int index, XUIEventCallback? cb, Action errorCallBack) => Send(
        "FeedAction.divineDraw", JsonTree.Create("idx", index), ToCallback(cb),
        _ => Store.SetInt(DivinationTipKey, Store.GetString(DivinationDateKey) != GetDateString(Now) ? 1 : 0),
        errorCallBack);

    /// <summary>Ends the current round of tarot draws.</summary>
    public void TarotFinsh(XUIEventCallback? cb) =>
        Send("FeedAction.divineAbort", new JsonTree(), ToCallback(cb),
            reply => StoreDivination(reply, !IsToday(reply.GetInt("d_f"))));

    private void WatchFunds()
    {
        // Converts the remaining seconds in the login data to an end time.
        _growthSaleEnd = Now + Store.GetInt("growthFund.buy_time");
        TimerMgr.instance.SetEndTimeTimer(this, nameof(GrowthPlanSaleSeconds), _growthSaleEnd, CheckGrowthPlanRedPoint);
        Watch("growthFund", CheckGrowthPlanRedPoint);
        Listen(CastleLevel, CheckGrowthPlanRedPoint);
        Watch(FundPath, InvestmentsTimerRefresh);
        Watch(DivinationTipKey, CheckDivinationRedPoint);
        Listen(CastleLevel, CheckDivinationRedPoint);
        DayBegan += () => UpdateDivinationView(null);
    }

    private static string GetDateString(int time) => TimeMgr.instance.GetServerDateString(time, "yyyyMMdd");

    private void StoreDivination(JsonTree reply, bool isDrawFree)
    {
        Store.SetString(DivinationDateKey, GetDateString(reply.GetInt("d_f")));
        Store.SetInt(DivinationTipKey, isDrawFree ? 1 : 0);
    }
}
