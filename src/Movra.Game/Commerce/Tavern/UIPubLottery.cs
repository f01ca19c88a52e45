using static Movra.Game.ItemTable;

namespace Movra.Game;

/// <summary>The tavern, where heroes and items are drawn.</summary>
[RequiresChild("onceDesc", typeof(Label))]
public class UIPubLottery : ShopScreen
{
    private const string ScreenName = "PubLotteryUI", TenTarget = "btn_tavern_diamond_ten", BadgeNode = "publotter";
    private const string FreeDraws = "lottery.free_one";

    /// <summary>The castle level at which the tutorial teaches the player to draw ten at once.</summary>
    private const int LessonCastleLevel = 5, Ten = 10;

    private LOTTERYTYPE m_curType = LOTTERYTYPE.ADVANCED;

    public enum LOTTERYTYPE
    {
        FRIEND = 0,
        ADVANCED = 1,
    }

    private static ZubLotteryController Lottery => Player.Need<ZubLotteryController>();

    private static GuideManager Guides => GlobalManager.instance.guideMgr;

    private static bool IsHeroAwaited => TaskManager.instance.waitTask?.IsOfType(TASK_SUB_TYPE.HERO_NUM) == true;

    private bool IsAdvanced => m_curType == LOTTERYTYPE.ADVANCED;

    private bool advanceFree => IsAdvanced && Store.GetInt(FreeDraws) > 0;

    private bool IsLesson =>
        IsAdvanced && Player.GetZubCityController().GetBuildLvByIdu("1") == LessonCastleLevel
            && LotteryKind.Single(true).Owned >= Ten;

    public static void Show() => Lottery.ViewLottery(static reply => UIMgr.instance.ShowUI(ScreenName, reply));

    public static void Show(int lotteryType) => Lottery.ViewLottery(reply =>
    {
        var arguments = reply.Clone();
        arguments["lotteryType"] = lotteryType;
        UIMgr.instance.ShowUI(ScreenName, arguments);
    });

    [Callable]
    public void UpdateUI() => Lottery.ViewLottery(WhileOpen(_ => DrawTab()));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        Guides.TriggerGuide("ExitView", ScreenName);
        WeakGuideManager.lastLotteryType = -1;
        UIMgr.instance.OnEvent("HeroRaiseUI", "RefreshView");
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("rewardBox", () => UIPubLotteryRewards.Show(IsAdvanced ? "advanced" : "common"));
        OnTap("OnceBtn", () => StartLottery(LotteryKind.Single(IsAdvanced)));
        OnTap("TenBtn", () => StartLottery(LotteryKind.LargestAffordable(IsAdvanced)));
        OnTap("friendBtn", () => SelectTab(LOTTERYTYPE.FRIEND));
        OnTap("advancedBtn", () => SelectTab(LOTTERYTYPE.ADVANCED));
        xSubObject("Item1").SetListener(static () => UIGetItem.Show("Item", LotteryKind.Single(true).Item, null));
        xSubObject("Item2").SetListener(UIStoredValueNew.Show);
        RedrawOn(DrawTab, BagPath, "user_info.score", FreeDraws);
        RedPoints.SetEventListener(BadgeNode, this, _ => UpdateBadges());
        Player.GetEventController().SetEventListener(CommonEventName.Show_Close_Pub_Arrow, this, _ =>
        {
            if (!IsHeroAwaited)
                return;
            PointAt("Close");
            TaskManager.instance.waitTask = null;
        });
        GuideActionManager.ForceAddClickRect("btn_tavern_close", xSubObject("Close"));
    }

    protected override void Draw()
    {
        WeakGuideManager.lastLotteryType = -1;
        SelectTab((LOTTERYTYPE)Args.GetInt("lotteryType", (int)m_curType));
        if (IsHeroAwaited)
            PointAt("OnceBtn");
        Guides.TriggerGuide("EnterView", ScreenName);
        GuideActionManager.ForceAddClickRect(TenTarget, xSubObject("TenBtn"));
        Guides.TriggerGuide("RegisteredControl", TenTarget);
    }

    private static bool HasBadge(string node) => RedPoints.IsNeedHandle($"{BadgeNode}.{node}");

    private void PointAt(string button) =>
        ArrowManager.ShowArrowAtObj(FindChild(button), ArrowDirection.NONE, "", 0, null);

    private void SelectTab(LOTTERYTYPE tab)
    {
        m_curType = tab;
        DrawTab();
    }

    private void DrawTab()
    {
        var (once, ten) = (xSubObject("OnceBtn"), xSubObject("TenBtn"));
        var many = LotteryKind.LargestAffordable(IsAdvanced);
        var isUnavailable = !IsAdvanced && !Features.CheckFeatureIsUnlock("FRIEND");
        var isLocked = isUnavailable || IsLesson;
        SetActive("advancedBtn/Selected", IsAdvanced);
        SetActive("friendBtn/Selected", !IsAdvanced);
        SetText("LabReward", IsAdvanced
            ? Text("pub_tips5")
            : Localization.Join(Text("FriendPoint_tips1"), Text("FriendPoint_owned", LotteryKind.Single(false).Owned)));
        xButton("rewardBox").SetButtonSpriteName(IsAdvanced ? "image_jianglijin" : "image_jiangliyin");
        SetText("tenDesc", Text("pub_ten", many.Draws));
        LotteryKind.Single(IsAdvanced).ShowCost(once);
        many.ShowCost(ten);
        once.SetActive("lock", isLocked);
        once.SetActive("ItemIcon", !isLocked && !advanceFree);
        once.SetActive("btnName", !isLocked && advanceFree);
        xButton("OnceBtn").Enabled = !IsLesson;
        ten.SetActive("lock", isUnavailable);
        ten.SetActive("ItemIcon", !isUnavailable);

        var bar = xWidget<XTopResInfo>("TopResInfo");
        var scrolls = LotteryKind.Single(true);
        bar.SetResIcon(ItemIcon(scrolls.Item), "D", null);
        bar.SetResValue(scrolls.Owned, Diamonds, -1);
        UpdateBadges();
    }

    private void UpdateBadges()
    {
        var (own, other) = IsAdvanced ? ("advance", "friend") : ("friend", "advance");
        var hasOther = HasBadge(other + ".one") || HasBadge(other + ".ten");
        SetActive("one_point", HasBadge(own + ".one") && !IsLesson);
        SetActive("ten_point", HasBadge(own + ".ten"));
        SetActive("friendBtn/point", IsAdvanced && hasOther);
        SetActive("advancedBtn/point", !IsAdvanced && hasOther);
    }

    private void StartLottery(LotteryKind kind)
    {
        if (!IsAdvanced && !CheckUnlocked("FRIEND"))
            return;
        if (kind.IsAffordable || kind.IsSingle && advanceFree)
            Lottery.Lottery(kind.Type, reply =>
            {
                UIShowLotteryRewards.Show(kind.Type, reply.GetSubJsonTree("reward") ?? JsonTree.Empty);
                UpdateUI();
            });
        else if (IsAdvanced)
            UIBuyItems.ShowUI(kind.Item, (kind.IsSingle ? kind.Cost : Ten) - kind.Owned, null, Vector3.Zero);
        else
            ShowMessage("msg_FriendPoint_tips1");
    }
}
