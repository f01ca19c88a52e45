/*
 * Shows the tavern as two tabs, friendship points and scrolls, with m_curType holding the selected
 * one. Show first requests the lottery state and opens the screen with the reply. DrawTab then
 * reads the property store and the bag, not that reply, so it can run again whenever either
 * changes. A tap on a draw button is turned into a LotteryKind, and StartLottery sends the draw,
 * offers to buy scrolls or shows a message. After a draw, UpdateUI requests the state anew.
 */
using static Movra.Game.ItemTable;

namespace Movra.Game;

/// <summary>The tavern, where heroes and items are drawn.</summary>
[RequiresChild("onceDesc", typeof(Label))]
public class UIPubLottery : ShopScreen
{
    private const string ScreenName = "PubLotteryUI", TenButtonTarget = "btn_tavern_diamond_ten",
        BadgeKey = "publotter";
    private const string FreeDrawsPath = "lottery.free_one";

    private const int TenDrawsLessonCastleLevel = 5, Ten = 10;

    private LOTTERYTYPE m_curType = LOTTERYTYPE.ADVANCED;

    /// <summary>
    /// The numbers travel as "lotteryType" in the screen's arguments, so callers of Show(int)
    /// depend on them.
    /// </summary>
    public enum LOTTERYTYPE
    {
        FRIEND = 0,
        ADVANCED = 1,
    }

    private static ZubLotteryController Lottery => Player.Need<ZubLotteryController>();

    private static GuideManager Guides => GlobalManager.instance.guideMgr;

    private static bool IsTaskWaitingForHero => TaskManager.instance.waitTask?.IsOfType(TASK_SUB_TYPE.HERO_NUM) == true;

    private bool IsAdvanced => m_curType == LOTTERYTYPE.ADVANCED;

    private bool advanceFree => IsAdvanced && Store.GetInt(FreeDrawsPath) > 0;

    /// <summary>
    /// True only on the advanced tab, with building "1" at exactly level 5 and at least ten scrolls
    /// owned; nine scrolls or level 6 make it false. While it holds, the single draw is locked,
    /// which leaves the multiple draw.
    /// </summary>
    private bool IsTenDrawsLesson =>
        IsAdvanced && Player.GetZubCityController().GetBuildLvByIdu("1") == TenDrawsLessonCastleLevel
            && LotteryKind.Single(true).OwnedCurrency >= Ten;

    public static void Show() => Lottery.ViewLottery(static reply => UIMgr.instance.ShowUI(ScreenName, reply));

    public static void Show(int lotteryType) => Lottery.ViewLottery(reply =>
    {
        // The controller also puts the reply into the property store, so the tab is added to a
        // clone.
        var arguments = reply.Clone();
        arguments["lotteryType"] = lotteryType;
        UIMgr.instance.ShowUI(ScreenName, arguments);
    });

    /// <summary>
    /// Also called by name from UIShowLotteryRewards when its "Close" button is tapped. The
    /// controller stores the reply before it runs the callback, so DrawTab already finds the new
    /// state and can ignore the argument.
    /// </summary>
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
        xSubObject("Item1")
            .SetListener(static () => UIGetItem.Show("Item", LotteryKind.Single(true).CurrencyItem, null));
        xSubObject("Item2").SetListener(UIStoredValueNew.Show);
        RedrawOn(DrawTab, BagPath, "user_info.score", FreeDrawsPath);
        RedPoints.SetEventListener(BadgeKey, this, _ => UpdateBadges());
        Player.GetEventController().SetEventListener(CommonEventName.Show_Close_Pub_Arrow, this, _ =>
        {
            if (!IsTaskWaitingForHero)
                return;
            // Clearing the task makes the check above fail from then on, so the arrow isn't shown
            // again for the same task.
            PointAt("Close");
            TaskManager.instance.waitTask = null;
        });
        GuideActionManager.ForceAddClickRect("btn_tavern_close", xSubObject("Close"));
    }

    protected override void Draw()
    {
        WeakGuideManager.lastLotteryType = -1;
        // An explicit "lotteryType" wins, then a waiting hero task, which forces the advanced tab,
        // and then the tab selected last.
        SelectTab((LOTTERYTYPE)Args.GetInt(
            "lotteryType", (int)(IsTaskWaitingForHero ? LOTTERYTYPE.ADVANCED : m_curType)));
        // Has to follow SelectTab, because IsTenDrawsLesson depends on m_curType.
        if (IsTaskWaitingForHero)
            PointAt(IsTenDrawsLesson ? "TenBtn" : "OnceBtn");
        Guides.TriggerGuide("EnterView", ScreenName);
        GuideActionManager.ForceAddClickRect(TenButtonTarget, xSubObject("TenBtn"));
        Guides.TriggerGuide("RegisteredControl", TenButtonTarget);
    }

    private static bool HasBadge(string redPointKey) => RedPoints.IsNeedHandle($"{BadgeKey}.{redPointKey}");

    private void PointAt(string button) =>
        ArrowManager.ShowArrowAtObj(FindChild(button), ArrowDirection.NONE, "", 0, null);

    private void SelectTab(LOTTERYTYPE tab)
    {
        m_curType = tab;
        DrawTab();
    }

    private void DrawTab()
    {
        var (onceButton, tenButton) = (xSubObject("OnceBtn"), xSubObject("TenBtn"));
        var multipleDraws = LotteryKind.LargestAffordable(IsAdvanced);
        var isUnavailable = !IsAdvanced && !Features.CheckFeatureIsUnlock("FRIEND");
        var isLocked = isUnavailable || IsTenDrawsLesson;
        SetActive("advancedBtn/Selected", IsAdvanced);
        SetActive("friendBtn/Selected", !IsAdvanced);
        SetText("LabReward", IsAdvanced
            ? Text("pub_tips5")
            : Localization.Join(Text("FriendPoint_tips1"),
                Text("FriendPoint_owned", LotteryKind.Single(false).OwnedCurrency)));
        xButton("rewardBox").SetButtonSpriteName(IsAdvanced ? "image_jianglijin" : "image_jiangliyin");
        SetText("tenDesc", Text("pub_ten", multipleDraws.DrawCount));
        LotteryKind.Single(IsAdvanced).ShowCost(onceButton);
        multipleDraws.ShowCost(tenButton);
        onceButton.SetActive("lock", isLocked);
        onceButton.SetActive("ItemIcon", !isLocked && !advanceFree);
        // A free draw shows the button's name in place of the price icon.
        onceButton.SetActive("btnName", !isLocked && advanceFree);
        xButton("OnceBtn").Enabled = !IsTenDrawsLesson;
        tenButton.SetActive("lock", isUnavailable);
        tenButton.SetActive("ItemIcon", !isUnavailable);

        var bar = xWidget<XTopResInfo>("TopResInfo");
        var scrolls = LotteryKind.Single(true);
        bar.SetResIcon(ItemIcon(scrolls.CurrencyItem), "D", null);
        bar.SetResValue(scrolls.OwnedCurrency, Diamonds, -1);
        UpdateBadges();
    }

    private void UpdateBadges()
    {
        // Badges of the current tab appear on the draw buttons, those of the other tab on its tab
        // button. On the advanced tab, "publotter.friend.ten" therefore lights "friendBtn/point".
        var (tabKey, otherTabKey) = IsAdvanced ? ("advance", "friend") : ("friend", "advance");
        var hasOtherTabBadge = HasBadge(otherTabKey + ".one") || HasBadge(otherTabKey + ".ten");
        SetActive("one_point", HasBadge(tabKey + ".one") && !IsTenDrawsLesson);
        SetActive("ten_point", HasBadge(tabKey + ".ten"));
        SetActive("friendBtn/point", IsAdvanced && hasOtherTabBadge);
        SetActive("advancedBtn/point", !IsAdvanced && hasOtherTabBadge);
    }

    private void StartLottery(LotteryKind kind)
    {
        if (!IsAdvanced && !CheckUnlocked("FRIEND"))
            return;
        // A free draw applies to the single type only and is sent like a paid one. If scrolls are
        // short, the offer covers the gap: an unaffordable multiple draw has fallen back to ten
        // draws, so a player with 7 scrolls is offered 3.
        if (kind.IsAffordable || kind.IsSingle && advanceFree)
            Lottery.Lottery(kind.Type, reply =>
            {
                UIShowLotteryRewards.Show(kind.Type, reply.GetSubJsonTree("reward") ?? JsonTree.Empty);
                UpdateUI();
            });
        else if (IsAdvanced)
            UIBuyItems.ShowUI(kind.CurrencyItem, (kind.IsSingle ? kind.Cost : Ten) - kind.OwnedCurrency, null,
                Vector3.Zero);
        else
            ShowMessage("msg_FriendPoint_tips1");
    }
}
