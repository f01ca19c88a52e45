namespace Movra.Game;

/// <summary>
/// Shows everything about one hero, and lets the player level up and equip the hero. Heroes that the player doesn't own
/// are only displayed.
/// </summary>
public partial class UIHero : HeroScreen
{
    /// <summary>The types of tasks whose target is a button of this screen.</summary>
    internal const int EquipTask = (int)TASK_SUB_TYPE.WEAR_EQUIPMENT, LevelTask = (int)TASK_SUB_TYPE.HERO_UP_LV;

    private const float PagingSeconds = 5;

    /// <summary>The screens that may be open while the arrows to the previous and next hero are shown.</summary>
    private static readonly string[] s_list_except_ui =
        ["HeroUI", "EquipInfoUI", "EquipListUI", "EnhanceEquipUI", "SelectItemsUI", "AllHeroListUI", "FettersListUI",
            "FettersInfoUI"];

    private string m_hero_id = "";

    /// <summary>The hero's data with calculated attributes; empty if the player doesn't own the hero.</summary>
    private JsonTree m_hero = new();
    private JsonTree m_heroCfg = new();
    private List<string> m_heroIds = [];
    private bool m_only_close;
    private int m_updateCount;

    /// <summary>Whether the player doesn't own the hero.</summary>
    private bool m_heroIsLock => m_hero.IsEmpty;

    private bool IsLordHero => Lord.lordHero == m_hero_id;

    private XModelPreviewer Figure => xWidget<XModelPreviewer>("heroMode");

    /// <param name="heroIds">The heroes that the player can switch between with the arrows.</param>
    /// <param name="only_close">If false, the list of heroes opens when the player closes this screen.</param>
    public static void Show(string heroId, List<string>? heroIds, bool only_close) =>
        UIMgr.instance.ShowUI("HeroUI",
            JsonTree.Create("heroId", heroId, "heroIds", heroIds, "only_close", only_close));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        ArrowManager.RemoveArrow();
        m_hero_id = e.ps.GetString("heroId");
        m_heroIds = [.. e.ps.GetStringList("heroIds")];
        m_only_close = e.ps.GetBool("only_close");
        m_currentPress = null;
        ResetAnimations();
        UpdateUI();
        HeroAssets.PreloadFigures(m_heroIds);
        ShowHintArrow();
        DelayCall(0.1f, static _ => TriggerGuide("EnterView", "view_hero"), "Error From UIHero.OnShow, ");
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        force_up_lv = 0;
        ShowLevelArrow();
    }

    /// <summary>Closes the screen and goes back to the list of heroes.</summary>
    public override void CloseUI()
    {
        base.CloseUI();
        if (!TaskController.isGuiding && !m_only_close)
            UIAllHeroList.Show();
    }

    [Callable]
    public void UpdateUI()
    {
        UpdateData();
        ShowPagingArrows();
        foreach (var path in (ReadOnlySpan<string>)["Btn_group", "conditionG", "attritubeG/cur_lv"])
            xSubObject(path).SetActive(!m_heroIsLock);
        xSubObject("label_no_hero_des").SetActive(m_heroIsLock);
        UpdateHeroStone(m_hero);
        UpdateHeader();
        UpdateModel();
        UpdateGrowth(use_xcount: false);
        var slots = xSubObject("HeroNeedItems").Children;
        for (var slot = 1; slot <= HeroController.MedalSlot; slot++)
        {
            var box = (slot == HeroController.MedalSlot ? xSubObject("Medal") : slots[slot - 1]).Need<XEquipViewBox>();
            box.SetHeroAndSlot(m_hero, slot, true);
            box.Object.Need<TouchArea>().Enabled = !m_heroIsLock;
        }
    }

    /// <summary>
    /// Shows the hero that is <paramref name="step"/> positions further in the list. The list wraps around at its ends.
    /// </summary>
    public void ChangeHero(int step)
    {
        if (m_hero_id.Length == 0 || m_heroIds.Count == 0 || step == 0)
            return;
        m_hero_id = HeroPager.Next(m_heroIds, m_hero_id, step);
        force_up_lv = 0;
        UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Figure.SetLayer = "RTT_hero";
        GuideActionManager.ForceAddClickRect("btn_quickWear", xSubObject("WearEquipBtn"));
        GuideActionManager.ForceAddClickRect("btn_quickLvUp", xSubObject("UpgradeBtn"));
        GuideActionManager.ForceAddClickRect("btn_heroClose", xSubObject("Close"));
        BindButtons();
        BindTips();
        Listen(CommonEventName.Change_Hero, ps => ChangeHero(ps.GetInt("step")));
        Listen(CommonEventName.Show_Hero_Part, OnShowHeroPart);
        Listen(CommonEventName.Show_Breach_Anim,
            ps => ShowBreachAnim(ps.GetInt("times"), ps.GetInt("framesPerSecond"), ps.GetObject("cb")));
        Listen(CommonEventName.Show_Up_Star, ps => OnShowUpStarAnim(ps.GetBool("isShow")));
        Listen(CommonEventName.Change_Item_HEROS, _ => UpdateHeroStone(m_hero));
        RedrawOn(OnItemsChanged, XHeroCostStrip.Paths);
        RedPoints.SetEventListener("hero", this, _ => NextFrameOnce(nameof(UpdateRedPoint), _ => UpdateRedPoint()));
        Player.GetPropController().SetPropertyChangeEventListener("heroView.had", this, e =>
        {
            if (e.ps.GetObject($"change_set.heroView.had.{m_hero_id}.military") is null)
                return;
            Heroes.CheckHeroCanEquipRed(Heroes.GetHeroServerDataByID(m_hero_id)!);
            UpdateUI();
        });

        void Listen(string name, UIEventCallback handler) =>
            Player.GetEventController().SetEventListener(name, this, e => handler(e.ps ?? JsonTree.Empty));
    }

    private void BindButtons()
    {
        xButton("btn_legon").SetListener(() => UILegionInfo.Show(m_hero_id, m_heroIds));
        xButton("nextHeroBtn").SetListener(() => ChangeHero(1));
        xButton("preHeroBtn").SetListener(() => ChangeHero(-1));
        xSubObject("heroState").SetListener(OpenHeroLocation);
        xButton("UpgradeBtn").SetListener(OnUpgradeClick);
        xSubObject("UpgradeBtn").SetPressListener((_, pressed) => HoldOnUpLv(pressed));
        xButton("WearEquipBtn").SetListener(() => ChangeEquipment(
            Heroes.SetAllEquip,
            RedPoints.IsNeedHandle("strength_hero." + m_hero_id) ? "hero_equip_strengthen" : "hero_equip_no_better"));
        xButton("RemoveEquipBtn").SetListener(() => ChangeEquipment(Heroes.DelAllEquip, "hero_equip_bare"));
        xButton("rule_btn").SetListener(
            () => UIRule.Show(RULE_TYPE.COMMON, Text("hero_hDescribe_" + m_hero_id), "word_ruleDescription"));
    }

    /// <param name="unchangedMessage">The message to show if the hero's power hasn't changed.</param>
    private void ChangeEquipment(Action<string, UIEventCallback?> request, string unchangedMessage)
    {
        var power = m_hero.GetInt("sword");
        request(m_hero_id, reply =>
        {
            if (reply.GetInt("sword") == power)
                ShowMessage(unchangedMessage);
        });
    }

    private void OnItemsChanged()
    {
        UpdateHeroStone(m_hero);
        // While the button is held, the costs belong to a previewed level and mustn't be overwritten.
        if (m_currentPress is null)
            UpdateButtons();
    }

    private void UpdateData()
    {
        m_hero = Heroes.GetHeroByID(m_hero_id) ?? new JsonTree();
        m_heroCfg = HeroController.GetHeroCfgCopy(m_hero_id);
        var stateIcon = m_hero.GetInt("march") == 1 ? "image_chuzhan" : IsLordHero ? Lord.stateIcon : "";
        xSubObject("heroState").SetActive(stateIcon.Length > 0);
        xWidget<Sprite>("heroState").SetSpriteName(stateIcon);
    }

    /// <summary>
    /// Shows the arrows to the previous and next hero. Hides them after a few seconds, so that the figure is fully
    /// visible.
    /// </summary>
    private void ShowPagingArrows()
    {
        var arrows = xSubObject("np_btng");
        var updateNumber = ++m_updateCount;
        arrows.SetActive(m_heroIds.Count > 0 && !UIMgr.instance.CheckUIOpenExceptList(s_list_except_ui, 1));
        DelayCall(PagingSeconds, _ => arrows.SetActive(arrows.ActiveSelf && updateNumber != m_updateCount),
            "Error From UIHero.UpdateUI, ");
    }

    private void OpenHeroLocation()
    {
        if (IsLordHero && Lord.state == LordState.LORD_STATE_SHELTER)
            UIRefugeBuildingInfo.Show(Player.GetZubCityController().GetBuildIduById("B31"));
        else if ((IsLordHero && Lord.state == LordState.LORD_STATE_MARCH) || m_hero.GetInt("march") == 1)
            UIMarchInfo.ShowUI();
    }
}
