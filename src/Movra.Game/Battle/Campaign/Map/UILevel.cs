/*
 * Runs the map screen's life cycle and connects its buttons and events to the methods that draw
 * levels, rewards and arrows. Show makes sure that idle data is present before it opens the
 * screen. OnStart registers the listeners, while OnShow loads the state of this opening, draws
 * everything and starts the repeated SmartUpdate. CloseUI leaves for the city or the world map,
 * depending on the enterType that OnShow stored.
 */
namespace Movra.Game;

/// <summary>The map of a chapter. The player starts the next fight and collects idle rewards here.</summary>
[RequiresChild("battleSword/baojian1")]
public partial class UILevel : CampaignScreen
{
    public const string Screen = "LevelUI";
    private const int FromWorldMap = 3;

    private int m_enterType;
    private bool isDebug;

    public UILevel() => (uiType, isNeedGoBack) = (UI_TYPE.FULL_SCREEN, true);

    /// <summary>
    /// May be used only once the campaign state exists, which OnShow checks before it draws
    /// anything.
    /// </summary>
    private static JsonTree CampaignState => Campaign.m_mainlineProp!;

    /// <summary>Opens the player's current chapter.</summary>
    public static void Show()
    {
        // Opens nothing if the player has won all chapters.
        if (Campaign.GetLatestChapter() is not { } latest)
            return;
        var id = latest.GetString("id");
        Show(id, latest.GetInt("chapter.index"), Text("chapter_name_" + id), latest.GetSubJsonTree("chapter"),
            UIMgr.instance.IsUIActive("WorldMapUI") ? FromWorldMap : 0);
    }

    /// <param name="enterType">3 if the world map opens the screen; 0 otherwise.</param>
    public static void Show(string chapterID, int chapterIndex, string chapterName, JsonTree? dungeonViewData,
        int enterType)
    {
        if (Campaign.m_mainlineProp is not { } state)
            return;
        // Uses the state at hand only while its end time lies ahead and a start time is set.
        // Otherwise the screen opens when GetHangUpTime calls back, so it can appear later than
        // this call returns.
        if (state.GetInt("end_time") > Now && state.GetInt("gj_start_time") != 0)
            Open(state);
        else
            IdleRewards.GetHangUpTime(Open);

        void Open(JsonTree idleState) => UIMgr.instance.ShowUI(Screen, JsonTree.Create(
            "chapter_id", chapterID, "chapter_index", chapterIndex, "chapter_name", chapterName,
            "dungeonView", dungeonViewData, "hangup_time", idleState, "enterType", enterType));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (Campaign.m_mainlineProp is null)
        {
            GlobalManager.LogException(new InvalidOperationException("dungeonView is null"));
            // Calls the base method, because this class's CloseUI would also start a change to the
            // city or the world map.
            base.CloseUI();
            return;
        }
        m_enterType = e.ps.GetInt("enterType");
        // Must be read before UpdateLevelMap, since the points' look and tap actions depend on it.
        isDebug = ResourceManager.serverConfig.GetBool("level_debug");
        // Clears what a sword animation may have left visible if the screen closed before its last
        // step.
        HideSword();
        SetActive("Debug", isDebug);
        xWidget<XGuaJiPreview>("guajiPreview").Init();
        xWidget<XLordMainInfo>("LordMainInfo").UpdateUI();
        UpdateLevelMap();
        UpdateButtomButton();
        UpdateUnionHelp();
        // CheckShowArrow gives up unless this is the current screen, so it runs a frame later,
        // after the opening.
        NextFrame(_ => CheckShowArrow());
        TriggerGuide("EnterView", "view_level");
        Lord.ShowPendingLevelUp();
        StartSmartUpdate();
    }

    public override void OnClose(XEvent e)
    {
        // Ends the hero guide with this visit. Otherwise the next opening would still count as
        // guided and use the shorter idle limit.
        WeakGuideManager._guideHero = new JsonTree();
        base.OnClose(e);
    }

    public override void CloseUI()
    {
        if (m_enterType != FromWorldMap)
        {
            // Hands over the base method as the callback. Passing this override would lead back
            // here.
            UIMain.ReturnToCity(base.CloseUI);
            return;
        }
        UIMain.RunBehindClouds(() =>
        {
            base.CloseUI();
            UIWorldMap.Show(null);
        });
    }

    public override void OnEscape()
    {
        // Ignores the key during a battle, so that the map isn't closed underneath it.
        if (GlobalManager.instance.currentState is not GeneralBattleState)
            CloseUI();
    }

    public void UpdateUnionHelp() => SetActive("unionHelpG",
        Player.GetUnionController().isJoinUnion && Player.Need<ZubEmailController>().GetMailRedNumByType(6) >= 1);

    protected override void OnStart()
    {
        base.OnStart();
        m_waitInterval = 15;
        var (store, events) = (Player.GetPropController(), Player.GetEventController());
        RedPoints.SetEventListener(GuaJiController.RedPoint, this, _ => UpdateQuickHangup());
        // Redraws only the points, as a claimed boss reward doesn't change the chapter or its
        // picture.
        store.SetPropertyChangeEventListener("dungeonView.boss_reward", this, _ => UptateSetActivePoint());
        store.SetPropertyChangeEventListener("lord.head", this, _ => UpdateLordHead());
        store.SetPropertyChangeEventListener("group", this, _ => UpdateUnionHelp());
        events.SetEventListener("update_union_mail_num", this, _ => UpdateUnionHelp());
        events.SetEventListener(CommonEventName.Show_Level_Arrow, this, ShowArrwo);
        GlobalManager.instance.eventService.SetEventListener("GuaJiMonsterDie", this, FlyGuaJiReward);
        GuideActionManager.ForceAddClickRect("btn_dup_battle", xSubObject("battleBtn"));
        // The callback reaches UpdateMiJingPile by screen and method name instead of holding this
        // object, so that method must stay callable by name.
        OnTap("baoxiang",
            static () =>
                UIHangup.ShowUI(CampaignState, static () => UIMgr.instance.OnEvent(Screen, nameof(UpdateMiJingPile))));
        OnTap("quickHangupBtn", OnQuickHangup);
        OnTap("HeroRaiseBtn", static () => UIHeroRaise.Show("SelectedPack"));
        OnTap("Detail", static () => UIRule.Show(RULE_TYPE.Level, "", "word_ruleDescription"));
        OnTap("unionHelp", static () => Player.GetUnionController().HelpAll(null));
        OnTap("Debug/Pre", () => ShowOtherChapter(-1));
        OnTap("Debug/Next", () => ShowOtherChapter(1));
    }

    /// <summary>
    /// Repeats both updates because time alone changes their result: the pile grows and the arrow's
    /// idle limit is reached without any event. It also gives the arrow another chance after
    /// another screen had blocked it.
    /// </summary>
    protected override void SmartUpdate()
    {
        base.SmartUpdate();
        UpdateMiJingPile();
        CheckShowArrow();
    }

    private void UpdateButtomButton()
    {
        var bar = xWidget<XMainUIButtom>("MainUIButtom");
        // Starts the bar first, because its start would overwrite the action that OnTap sets for the "World" button
        // below.
        bar.Start();
        bar.UpdateBottomButton(UIMain.Level, m_enterType);
        // Goes through the override, so the button leaves the same way as the escape key.
        OnTap("World/Icon", CloseUI);
    }
}
