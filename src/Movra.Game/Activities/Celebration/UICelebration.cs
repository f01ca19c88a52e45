namespace Movra.Game;

/// <summary>
/// The events of a new player's first days, one per tab: gifts, ranking contests, the gem lottery and the seven-day
/// tasks.
/// </summary>
[RequiresChild("LoginInsInfo", typeof(XLoginRewards))]
public partial class UICelebration : EventScreen
{
    public const string Screen = "CelebrationUI", NoviceGift = "NoviceGift";

    private const string GemLottery = "GemLottery", LoginGifts = "LoginIns";

    private static readonly Page[] s_pages =
    [
        new(new(NoviceGift, "btn_LOGINNOVICE", "word_LOGINNOVICE", "celebration.novice"), "NoviceInfo", "novice",
            static () => Activities.NoobViewIsOpen(), static screen => screen.ShowNoviceGifts()),
        new(new(GemLottery, "button_xingyundazhuanpan", "divination_gem", "celebration.gemLottery"),
            "GemLotteryInfo", "gems",
            static () => Activities.GemLotteryIsOpen(), static screen => screen.ShowGemLottery()),
        CreateContestPage(eCelebrationRankType.POWER, "PowerGift", "btn_zhanlichongci"),
        CreateContestPage(eCelebrationRankType.LEVEL, "LevelGift", "btn_lingzhudengjitisheng"),
        CreateContestPage(eCelebrationRankType.CASTLE, "CastleGift", "btn_zuiqiangchengbao"),
        CreateContestPage(eCelebrationRankType.PAYMENT, "PaymentRank", "btn_payment_rank"),
        new(new("SevenDay", "btn_SEVENDAY", "word_SEVENDAY", "celebration.seven_day"), "", "seven1",
            static () => Activities.SevenDayIsOpen(1), static screen => screen.ShowSevenDays(1)),
        new(new("SevenDay2", "btn_SEVENDAY2", "word_SEVENDAY2", "celebration.seven_day2"), "", "seven2",
            static () => Activities.SevenDayIsOpen(2), static screen => screen.ShowSevenDays(2)),
        new(new(LoginGifts, "btn_TOTALLOGIN", "word_TOTALLOGIN", "celebration.loginIns"), "LoginInsInfo", "login",
            static () => Activities.LoginInsIsOpen(),
            static screen => screen.xWidget<XLoginRewards>("LoginInsInfo").Show(screen, prefersClaimable: false)),
    ];

    private string m_selectedTab = "";

    private XEventTabs Tabs => xWidget<XEventTabs>("ToggleInfo");

    /// <param name="tabName">The tab to open. An empty name or <see cref="NoviceGift"/>, which the main screen passes,
    /// opens the leftmost tab.</param>
    public static void Show(string tabName) => Open(Screen, "tabName", tabName);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        SetActive("FullScreenBlock", false);
        xSubObject("Info").ShowOnly("");
        Tabs.Show(GetOpenTabs(), SelectTab, redPointsFirst: true);
        SelectTab(e.ps.GetString("tabName") is { Length: > 0 } tab and not NoviceGift
            ? tab : Tabs.FirstTabName);
        GlobalManager.instance.guideMgr.TriggerGuide("EnterView", "view_CELEBRATION");
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.CloseUI(UISevenDayTask.Screen);
        UIMgr.instance.OnEvent("UIMainUI", "UpdateFunctionButton");
    }

    protected override void OnStart()
    {
        base.OnStart();
        GuideActionManager.AddClickRect("NoviceInfo_TakeBtn", xSubObject("ShowRewardInfo/TakeBtn"));
        RedPoints.SetEventListener("celebration", this, _ => Tabs.UpdatePoint());
        RedrawOn(UpdateVisibleGoals, "celebration");
        Listen(ZubActivityController.NewDay, () =>
        {
            if (m_selectedTab == LoginGifts)
                ReopenSelectedTab();
        });
        // Updates the tabs: the first purchase opens the payment contest, and new lottery data may open or close the
        // gem lottery.
        RedrawOn(() =>
        {
            if (IsPrizeAnimating)
                return;
            Tabs.UpdateTabs(GetOpenTabs());
            if (m_selectedTab == GemLottery && !Activities.GemLotteryIsOpen())
                CloseUI();
        }, "svip_lv", "gemLotteryView");
        UIMgr.instance.eventService.SetEventListener("s_cel_rank_state", this, _ => ReopenSelectedTab());
        Store.SetPropertyChangeEventListener("noobView.login_days", this, _ =>
        {
            if (IsActive() && m_selectedTab == NoviceGift)
                ReopenSelectedTab();
        });
        Player.GetComponent<ZubMsgDispatch>()?.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_PAY, this, _ =>
        {
            if (m_selectedTab == GemLottery && !IsPrizeAnimating)
                Activities.GetGemLotteryView(WhileOpen(_ => ReopenSelectedTab()));
        });
    }

    private static IEnumerable<EventTab> GetOpenTabs() =>
        s_pages.Where(static page => page.IsOpen()).Select(static page => page.Tab);

    private static Page CreateContestPage(eCelebrationRankType kind, string name, string icon)
    {
        var type = (int)kind;
        var isPayment = kind == eCelebrationRankType.PAYMENT;
        var feature = ZubActivityController.GetContestFeature(type);
        var redPointKey = isPayment ? "" : $"celebration.rank.{type}";
        return new(new(name, icon, "word_" + feature, redPointKey), "RankInfo", $"rank{type}", IsOpen,
            screen => screen.ShowContest(type));

        bool IsOpen() =>
            Player.GetFeatureController().CheckFeatureIsUnlock(feature) && (!isPayment || Store.GetInt("svip_lv") != 0)
                && (Activities.CheckCelRankOpenState(type) != ZubActivityController.ContestOver || !isPayment
                && RedPoints.IsNeedHandle(redPointKey));
    }

    private void SelectTab(string tabName)
    {
        m_selectedTab = tabName;
        Tabs.Select(tabName);
        if (Array.Find(s_pages, page => page.Tab.Name == tabName) is not { } page)
            return;
        if (page.Panel.Length > 0)
        {
            UIMgr.instance.CloseUI(UISevenDayTask.Screen);
            ShowPanel(page);
        }
        page.Draw(this);
    }

    private void ShowPanel(Page page)
    {
        xSubObject("Info").ShowOnly(page.Panel);
        Object.ShowBanner(page.Banner);
        SetText("title", Text(page.Tab.TextKey));
        SetText("PromptDes", "");
        Object.StartCountdown("clock", 0);
        SetActive("DetailBtn", page.Panel == "RankInfo");
    }

    private void ReopenSelectedTab() => SelectTab(m_selectedTab);

    /// <summary>
    /// Loads the seven-day tasks and then opens them. The previous page stays visible until the server has replied.
    /// </summary>
    private void ShowSevenDays(int eventId)
    {
        var tab = m_selectedTab;
        Activities.SevenTaskView(eventId, WhileOpen(_ =>
        {
            if (tab != m_selectedTab)
                return;
            ShowPanel(Array.Find(s_pages, page => page.Tab.Name == tab)!);
            UISevenDayTask.Show(eventId);
        }));
    }

    private sealed record Page(EventTab Tab, string Panel, string Banner, Func<bool> IsOpen,
        Action<UICelebration> Draw);
}
