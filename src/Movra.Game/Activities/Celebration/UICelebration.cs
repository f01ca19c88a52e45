namespace Movra.Game;

/// <summary>
/// The celebration of a player's first days: gifts, races, the gem lottery and the way to the seven days.
/// </summary>
[RequiresChild("LoginInsInfo", typeof(XLoginRewards))]
public partial class UICelebration : EventScreen
{
    public const string Screen = "CelebrationUI", NoviceGift = "NoviceGift";

    private const string GemLottery = "GemLottery", LoginGifts = "LoginIns";

    private static readonly Page[] s_pages =
    [
        new(new(NoviceGift, "btn_LOGINNOVICE", "word_LOGINNOVICE", "celebration.novice"), "NoviceInfo", "novice",
            static () => Activities.NoobViewIsOpen(), static screen => screen.UpdateNoviceInfo()),
        new(new(GemLottery, "button_xingyundazhuanpan", "divination_gem", "celebration.gemLottery"),
            "GemLotteryInfo", "gems",
            static () => Activities.GemLotteryIsOpen(), static screen => screen.UpdateGemLotteryInfo()),
        Race(eCelebrationRankType.POWER, "PowerGift", "btn_zhanlichongci"),
        Race(eCelebrationRankType.LEVEL, "LevelGift", "btn_lingzhudengjitisheng"),
        Race(eCelebrationRankType.CASTLE, "CastleGift", "btn_zuiqiangchengbao"),
        Race(eCelebrationRankType.PAYMENT, "PaymentRank", "btn_payment_rank"),
        new(new("SevenDay", "btn_SEVENDAY", "word_SEVENDAY", "celebration.seven_day"), "", "seven1",
            static () => Activities.SevenDayIsOpen(1), static screen => screen.ShowSevenDays(1)),
        new(new("SevenDay2", "btn_SEVENDAY2", "word_SEVENDAY2", "celebration.seven_day2"), "", "seven2",
            static () => Activities.SevenDayIsOpen(2), static screen => screen.ShowSevenDays(2)),
        new(new(LoginGifts, "btn_TOTALLOGIN", "word_TOTALLOGIN", "celebration.loginIns"), "LoginInsInfo", "login",
            static () => Activities.LoginInsIsOpen(),
            static screen => screen.xWidget<XLoginRewards>("LoginInsInfo").Show(screen, wantsDue: false)),
    ];

    private string m_selectCelebrationName = "";

    private XEventTabs Tabs => xWidget<XEventTabs>("ToggleInfo");

    /// <param name="tabName"><see cref="NoviceGift"/> stands for the first tab, whichever that is.</param>
    public static void Show(string tabName) => Open(Screen, "tabName", tabName);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        SetActive("FullScreenBlock", false);
        Tabs.Show(OpenTabs(), CelebrationOnClick, urgentFirst: true);
        CelebrationOnClick(e.ps.GetString("tabName") is { Length: > 0 } tab and not NoviceGift ? tab : Tabs.First);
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
        RedrawOn(FollowRace, "celebration");
        Listen(ZubActivityController.NewDay, () =>
        {
            if (m_selectCelebrationName == LoginGifts)
                ReOpenCurTab();
        });
        // The race of givers opens with the first purchase, and the gem lottery on a day of its own.
        RedrawOn(() =>
        {
            if (IsPrizeAnimating)
                return;
            Tabs.Renew(OpenTabs());
            if (m_selectCelebrationName == GemLottery && !Activities.GemLotteryIsOpen())
                CloseUI();
        }, "svip_lv", "gemLotteryView");
        UIMgr.instance.eventService.SetEventListener("s_cel_rank_state", this, _ => ReOpenCurTab());
        Store.SetPropertyChangeEventListener("noobView.login_days", this, _ =>
        {
            if (IsActive() && m_selectCelebrationName == NoviceGift)
                ReOpenCurTab();
        });
        Player.GetComponent<ZubMsgDispatch>()?.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_PAY, this, _ =>
        {
            if (m_selectCelebrationName == GemLottery && !IsPrizeAnimating)
                Activities.GetGemLotteryView(WhileOpen(_ => ReOpenCurTab()));
        });
    }

    private static IEnumerable<EventTab> OpenTabs() =>
        s_pages.Where(static page => page.IsOpen()).Select(static page => page.Tab);

    private static Page Race(eCelebrationRankType kind, string name, string icon)
    {
        var type = (int)kind;
        var isPayment = kind == eCelebrationRankType.PAYMENT;
        var feature = ZubActivityController.RankFeature(type);
        var node = isPayment ? "" : $"celebration.rank.{type}";
        return new(new(name, icon, "word_" + feature, node), "RankInfo", $"rank{type}", IsOpen,
            screen => screen.UpdateRankInfo(type));

        bool IsOpen() =>
            Player.GetFeatureController().CheckFeatureIsUnlock(feature) && (!isPayment || Store.GetInt("svip_lv") != 0)
                && (Activities.CheckCelRankOpenState(type) != ZubActivityController.RaceOver || !isPayment
                && RedPoints.IsNeedHandle(node));
    }

    private void CelebrationOnClick(string celebrationName)
    {
        m_selectCelebrationName = celebrationName;
        Tabs.Select(celebrationName);
        if (Array.Find(s_pages, page => page.Tab.Name == celebrationName) is not { } page)
            return;
        if (page.Panel.Length > 0)
        {
            UIMgr.instance.CloseUI(UISevenDayTask.Screen);
            Turn(page);
        }
        page.Draw(this);
    }

    private void Turn(Page page)
    {
        xSubObject("Info").ShowOnly(page.Panel);
        Object.ShowBanner(page.Banner);
        SetText("title", Text(page.Tab.Text));
        SetText("PromptDes", "");
        Object.RunClock("clock", 0);
        SetActive("DetailBtn", page.Panel == "RankInfo");
    }

    private void ReOpenCurTab() => CelebrationOnClick(m_selectCelebrationName);

    /// <summary>The page before stays until the server has told of the days.</summary>
    private void ShowSevenDays(int flag)
    {
        var tab = m_selectCelebrationName;
        Activities.SevenTaskView(flag, WhileOpen(_ =>
        {
            if (tab != m_selectCelebrationName)
                return;
            Turn(Array.Find(s_pages, page => page.Tab.Name == tab)!);
            UISevenDayTask.Show(flag);
        }));
    }

    private sealed record Page(EventTab Tab, string Panel, string Banner, Func<bool> IsOpen,
        Action<UICelebration> Draw);
}
