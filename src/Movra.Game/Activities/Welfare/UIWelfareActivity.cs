namespace Movra.Game;

/// <summary>The permanent offers, one per tab, such as VIP gifts, month cards and savings plans.</summary>
public partial class UIWelfareActivity : EventScreen
{
    public const string Screen = "WelfareActivityUI";

    private const string GrowthPlanId = "2501";

    private string m_selectedTab = "";
    private JsonTree? m_extPara;

    /// <summary>The index of the surprise box that is shown; null until a box has been picked at random.</summary>
    private int? m_boxIndex;

    private XEventTabs Tabs => xWidget<XEventTabs>("ToggleInfo");

    private static string GrowthPlanName => Activities.HasFreeGrowthRewards ? "super_package" : "word_GROWTH_FUND";

    /// <param name="force">Whether to open the given tab. Otherwise opens the first tab, which has a badge if any tab
    /// has one.</param>
    public static void Show(string tabName, bool force, JsonTree? extPara = null) =>
        Open(Screen, "tabName", tabName, "force", force, "extPara", extPara);

    public static void ShowInQueue(string tabName) =>
        UIShowQueueMgr.instance.ShowUI(Screen, JsonTree.Create("tabName", tabName, "force", true));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_extPara = e.ps.GetSubJsonTree("extPara");
        xSubObject("Info").ShowOnly("");
        m_boxIndex = null;
        Tabs.Show(GetOpenTabs(), ToggleOnClick, redPointsFirst: true);
        ToggleOnClick(e.ps.GetBool("force") ? e.ps.GetString("tabName") : Tabs.FirstTabName);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.CloseUI(UIDivination.Screen);
    }

    [Callable]
    public void RefreshView() => ZubBridge.WithBackgroundRequests(() => ToggleOnClick(m_selectedTab));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", static () => ShowRules("FUNDS_play_event1"));
        OnTap("ViewVipBtn", OpenVip);
        RedPoints.SetEventListener("gather", this, _ => Tabs.UpdatePoint());
        RedPoints.SetEventListener("gather.Investments", this, _ =>
        {
            if (m_selectedTab == WelfareActivityConst.InvestmentsGift && RedPoints.IsNeedHandle("gather.Investments"))
                RedrawSoon(RefreshView);
        });
        Listen(ZubActivityController.NewDay, RefreshView);
        RedrawOn(() => Tabs.UpdateTabs(GetOpenTabs()), "rand_gift_data");
        // Redraws in the next frame, because the listener that stores the purchase may be called after this one.
        Player.GetComponent<ZubMsgDispatch>()
            ?.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_PAY, this, _ => RedrawSoon(RefreshView));
    }

    private static IEnumerable<EventTab> GetOpenTabs()
    {
        yield return new(WelfareActivityConst.VipGift, "btn_VIPlibao", "word_VIPGIFE", "gather.vip_gift");
        yield return new(WelfareActivityConst.MonthCardGift, "btn_yuekalibao", "word_MONTH_CARD",
            "gather.AllMonthCard");
        if (Activities.CheckRandomBox())
            yield return new(WelfareActivityConst.RandomGift, "btn_suijibaoxiang", "word_RandomBoxes");
        if (Activities.CheckGrowthPlanIsShowMain() > 0)
            yield return new(WelfareActivityConst.GrowthPlanGift, "btn_chengzhangjihua", GrowthPlanName,
                "gather.growthPlan");
        if (Activities.CheckInvestmentsIsOpen())
            yield return new(WelfareActivityConst.InvestmentsGift, "btn_licai", "word_FUNDS", "gather.Investments");
        if (Activities.CheckDivinationIsOpen())
            yield return new(WelfareActivityConst.Divination, "btn_zhanxing", "word_LUCK_DRAW", "gather.Divination");
    }

    private static void Buy(string id) => Player.Need<ZubShopController>().BuyPack(id);

    private static string GetPrice(JsonTree pack) => PayController.GetPrice(PaymentPriceType.price, pack);

    private void ToggleOnClick(string btnName)
    {
        m_selectedTab = btnName;
        Tabs.Select(btnName);
        switch (btnName)
        {
            case WelfareActivityConst.VipGift:
                Activities.VipGiftView(ShowWhenLoaded("VipInfo", "vip", "word_VIPGIFE", UpdateVipInfo));
                break;
            case WelfareActivityConst.MonthCardGift:
                Activities.ViewAccumulateReward(
                    ShowWhenLoaded("MonthCardInfo", "month", "word_MONTH_CARD", UpdateMonthInfo));
                break;
            case WelfareActivityConst.RandomGift:
                Activities.RandomBoxView(ShowWhenLoaded("RandomInfo", "random", "word_RandomBoxes", UpdateRandomInfo));
                break;
            case WelfareActivityConst.GrowthPlanGift:
                ShowWhenLoaded("GrowthPlanInfo", "growth", GrowthPlanName, UpdateGrowthPlanInfo).Callback(
                    Store.m_jsonTree.SubTree("growthFund"));
                break;
            case WelfareActivityConst.InvestmentsGift:
                Activities.UpdateInvestmentsInfo(
                    ShowWhenLoaded("InvestmentsInfo", "fund", "word_FUNDS", UpdateInvestmentsInfo));
                break;
            case WelfareActivityConst.Divination when !UIMgr.instance.IsUIActive(UIDivination.Screen):
                Activities.UpdateDivinationView(ShowWhenLoaded("", "divination", "word_LUCK_DRAW", UIDivination.Show));
                break;
        }

        XUIEventCallback ShowWhenLoaded(string view, string banner, string title, UIEventCallback draw) =>
            WhileOpen(reply =>
        {
            if (m_selectedTab != btnName)
                return;
            ShowGiftView(view, banner);
            SetText("title", Text(title));
            draw(reply);
        });
    }

    private void ShowGiftView(string viewName, string banner)
    {
        if (viewName.Length > 0)
            UIMgr.instance.CloseUI(UIDivination.Screen);
        xSubObject("Info").ShowOnly(viewName);
        Object.ShowBanner(banner);
        SetText("PromptDes", Text("welfare_slogan_" + banner));
        Object.StartCountdown("clock", 0);
        SetActive("DetailBtn", viewName == "InvestmentsInfo");
    }

    private void Refresh(JsonTree _)
    {
        if (this != null && IsActive())
            ToggleOnClick(m_selectedTab);
    }

    /// <summary>
    /// Lists the VIP gifts: first the claimable gifts, then the gifts for higher VIP levels, then the claimed gifts.
    /// </summary>
    private void UpdateVipInfo(JsonTree reply) => xSubObject("VipInfo").List("list").Fill(
        reply.SubTree("list").SubTrees()
            .Select(static gift => (Level: gift.Key.AsNumber(), State: gift.Row.GetInt("fn")))
            .OrderBy(static gift => (gift.State == 1 ? -1 : gift.State, gift.Level)),
        (row, gift) =>
        {
            row.ShowGoal(Text("vip_gift_level", gift.Level), Table("payment_vip_effect", gift.Level).Goods("item"));
            // Makes buttons that open the VIP screen ignore the second tap of a double tap, because that tap can land
            // on them after a claim has moved the rows.
            row.GetWidget<Button>("TakeBtn").Pays = gift.State == 0;
            if (gift.State == 1)
                row.ShowClaimButton(() => Activities.GetVipGift(gift.Level, Refresh));
            else if (gift.State == 0)
                row.ShowGoButton(OpenVip, "prison_51");
            else
                row.ShowDisabledButton(Text("word_aReceive"));
        });

    /// <summary>The names of the tabs.</summary>
    public static class WelfareActivityConst
    {
        public const string VipGift = "VipGift", MonthCardGift = "MonthCardGift", RandomGift = "RandomGift";
        public const string GrowthPlanGift = "GrowthPlanGift", InvestmentsGift = "WealthManagementGift",
            Divination = "Divination";
    }
}
