/*
 * Splits the heroes into owned and missing ones and draws the part that belongs to the current
 * tab. RefreshData reloads both lists, and UpdateUI filters them, fills the cells and updates the
 * badges, so new data needs both calls in that order, as in Refresh. A tab change needs only
 * UpdateUI. Tapping a hero either summons it or closes this screen and opens the hero's own, with
 * the listed heroes for paging.
 */
namespace Movra.Game;

/// <summary>Lists the player's heroes, then the heroes that can be summoned now, then all others by grade.</summary>
public partial class UIAllHeroList : HeroScreen
{
    private const string AllTab = "all";
    private const string SummonPanel = "0";

    /// <summary>The heroes that the player owns.</summary>
    private List<JsonTree> m_unlockHeros = [];

    /// <summary>The heroes that the player doesn't own.</summary>
    private List<JsonTree> m_lockHeros = [];
    /// <summary>
    /// The missing heroes of the current tab that can be summoned now. UpdateUI replaces this list,
    /// and its order matches the cells of the summon panel, which the arrow code finds by index.
    /// </summary>
    private List<JsonTree> m_summonable = [];

    /// <summary>Whether closing this screen lets the campaign map show its arrow again.</summary>
    private bool m_needEventLevelArrow = true;

    private UIToggleEx toggle => xWidget<UIToggleEx>("toggle");

    private XList OwnList => xWidget<XList>("UnLockList");

    private ScrollView Scroll => xWidget<ScrollView>("HeroPanel");

    /// <summary>
    /// Falls back to the tab of all heroes while no tab is selected.
    /// </summary>
    private string Tab => toggle.currentTab?.Object.Name ?? AllTab;

    public static void Show() => UIMgr.instance.ShowUI("AllHeroListUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_needEventLevelArrow = true;
        xSubObject("btn_MYSTERY_SHOP").SetActive(Player.GetFeatureController().CheckFeatureIsUnlock("MESTERYSTORE"));
        xSubObject("btn_fetters").SetActive(FettersController.CheckFunctionUnlock());
        xWidget<XLordMainInfo>("LordMainInfo").UpdateUI();
        // The data must be loaded before ShowTab draws it and before the figures of the owned
        // heroes are preloaded.
        RefreshData();
        toggle.SetTab(AllTab, false);
        ShowTab();
        HeroAssets.PreloadFigures(m_unlockHeros.Select(static hero => hero.GetString("id")));
        GuideActionManager.ForceAddClickRect("btn_hero_list_head_2", OwnList.Object);
        GuideActionManager.ForceAddClickRect("btn_hero_list_close", xSubObject("Close"));
        NextFrame(_ =>
        {
            CheckArrow();
            TriggerGuide("EnterView", "view_hero_list");
        });
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // OpenHero clears this flag before it closes the screen, so going on to a hero doesn't
        // bring up the campaign arrow.
        if (m_needEventLevelArrow)
            ShowLevelArrow();
    }

    /// <summary>
    /// Loads the lists without drawing them. The missing heroes are sorted by summon progress,
    /// highest first, and the filters and groups in UpdateUI keep that order within a panel.
    /// </summary>
    public void RefreshData()
    {
        m_unlockHeros = Heroes.SortUnLockHero();
        m_lockHeros = [.. Heroes.GetNoActivateHeros(static _ => true).OrderByDescending(Heroes.GetSummonProgress)];
    }

    public void UpdateUI()
    {
        var ownHeroes = m_unlockHeros.FindAll(IsInTab);
        OwnList.Object.SetActive(ownHeroes.Count > 0);
        OwnList.Refill(ownHeroes, (cell, hero) => UpdateUnLockHero(cell, hero, ownHeroes));
        // The numbers cover all tabs: with 12 owned and 30 missing heroes, the label reads 12/42
        // in any tab.
        xLabel("hero_nums").Text = $"[00FF00]{m_unlockHeros.Count}[FFE5C4]/{m_unlockHeros.Count + m_lockHeros.Count}";

        var otherHeroes = m_lockHeros.FindAll(IsInTab);
        m_summonable = otherHeroes.FindAll(Heroes.CanSummon);
        // The key is 0 for a summonable hero whatever its grade, otherwise the grade from 1 to 4.
        // Other grades get -1 and are dropped. A hero of grade 3 thus moves from panel 3 to panel
        // 0 once it can be summoned. The panels follow in the order 0, 4, 3, 2, 1, without the
        // empty ones.
        var panels = otherHeroes.GroupBy(hero =>
            m_summonable.Contains(hero) ? 0 : hero.GetInt("grade") is >= 1 and <= 4 and var grade ? grade : -1)
            .Where(static group => group.Key >= 0)
            .OrderBy(static group => group.Key != 0).ThenByDescending(static group => group.Key).ToList();
        xWidget<XList>("NoActiveWidget").Refill(panels,
            (panel, group) => UpdateLinePenal(panel, group.Key, [.. group]));

        foreach (var tab in toggle.Object.Children)
            tab.Find("light")?.SetActive(tab.Name == Tab);
        xWidget<XHeroCostStrip>("conditionG").ShowOwned();
        UpdateRedPoints();
    }

    protected override void OnStart()
    {
        base.OnStart();
        toggle.SetListener(ShowTab);
        // Changes to the heroes or to the cost items both alter what can be summoned, so they
        // reload the data as well as redraw it.
        foreach (var path in (ReadOnlySpan<string>)["heroView", .. XHeroCostStrip.Paths])
            Player.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(path, nameof(Refresh), this,
                _ => Refresh());
        foreach (var redPointKey in (ReadOnlySpan<string>)["hero", "RedPointOpenState.hero"])
            RedPoints.SetEventListener(redPointKey, this, _ =>
                NextFrameOnce(nameof(UpdateRedPoints), _ => UpdateRedPoints()));
        xButton("btn_pub").SetListener(UIPubLottery.Show);
        xButton("btn_MYSTERY_SHOP").SetListener(static () => UIMysteryStoreShop.Show("PreferentialShop"));
        xButton("btn_red_set").SetListener(UIHeroRedSet.Show);
        xButton("BtnAddDiamond").SetListener(static () => UIStoredValueNew.Show("hero", "boss_tips11"));
        xButton("btn_fetters").SetListener(UIFettersList.Show);
    }

    private static bool HasBadge(JsonTree hero) => RedPoints.IsNeedHandle("hero." + hero.GetString("id"));

    private static void ShowName(SceneObject cell, JsonTree hero)
    {
        cell.GetWidget<Label>("heroName").SetTextKey(hero.GetString("name"));
        cell.GetComponent<Sprite>().SetSpriteName(hero.GetInt("grade") == 4 ? "hero_card_legend" : "hero_card");
    }

    /// <summary>
    /// A hero can match several tabs: one with special_sign 1 appears under "all", under its
    /// soldier type and under "special".
    /// </summary>
    private bool IsInTab(JsonTree hero) =>
        Tab == AllTab || Tab == hero.GetString("soldier_type")
            || (Tab == "special" && hero.GetInt("special_sign") == 1);

    private void Refresh()
    {
        RefreshData();
        UpdateUI();
    }

    /// <summary>
    /// Starts a newly chosen tab at the top. Refresh leaves out the reset, so a data change while
    /// the player is scrolling doesn't send the list back to its start.
    /// </summary>
    private void ShowTab()
    {
        UpdateUI();
        Scroll.ResetPosition();
    }

    private void UpdateUnLockHero(SceneObject cell, JsonTree hero, List<JsonTree> listedHeroes)
    {
        // The name must be the hero's id, because UpdateRedPoints builds the badge key from it and
        // the arrow code searches for it.
        cell.Name = hero.GetString("id");
        cell.GetWidget<XHeroHead>("vb").SetHead(hero, show_lord: true, show_lord_state: true);
        cell.GetWidget<Label>("sword_g/value").Text = HeroController.GetCombatPower(hero).ToString("N0",
            CultureInfo.InvariantCulture);
        cell.SetListener(() => OpenHero(hero, listedHeroes));
        ShowName(cell, hero);
    }

    /// <param name="grade">The heroes' grade, or 0 for the heroes that can be summoned.</param>
    private void UpdateLinePenal(SceneObject panel, int grade, List<JsonTree> heroes)
    {
        // The name "0" of the summon panel is part of the path by which ShowArrowToSummonBtn finds
        // its cells.
        panel.Name = $"{grade}";
        var title = panel.GetWidget<Label>("Label");
        title.Text = grade == 0
            ? $"[FF6E00]{Text("can_summon_hero")}"
            : XColorTable.ColorToBBCode(HeroController.GetHeroGradeColor(grade))
                + HeroController.GetHeroGradeName(grade, false);
        panel.GetWidget<XList>("LockList").Refill(heroes,
            (cell, hero) => UpdateLockHero(cell, hero, heroes, isSummonable: grade == 0));
    }

    private void UpdateLockHero(SceneObject cell, JsonTree hero, List<JsonTree> listedHeroes, bool isSummonable)
    {
        var id = hero.GetString("id");
        // Missing heroes are named by their position from 1, unlike owned ones. The first
        // summonable cell therefore registers as "btn_hero_summon_1", whichever hero it shows.
        cell.Name = $"{listedHeroes.IndexOf(hero) + 1}";
        cell.GetWidget<XHeroHead>("vb").SetHead(hero, isUnlock: false);
        cell.Need("light").SetActive(isSummonable);
        cell.SetGuidePoint(isSummonable && RedPoints.GetHeroRedPointOpenState(id));
        cell.GetWidget<Label>("stones/value").Text = NumberFormat.Fraction(
            Items.GetItemCount(hero.GetString("soulstone")),
            HeroController.GetStoneCost(id, hero.GetInt("quality"), hero.GetInt("star")));
        ShowName(cell, hero);
        // A hero that can't be summoned yet opens its own screen; a summonable one is summoned by
        // the tap instead.
        if (!isSummonable)
        {
            cell.SetListener(() => OpenHero(hero, listedHeroes));
            return;
        }
        GuideActionManager.ForceAddClickRect("btn_hero_summon_" + cell.Name, cell);
        cell.SetListener(() => Heroes.SummonHero(id, _ =>
        {
            // The reply can arrive after the screen has closed, when there is nothing left to
            // redraw.
            if (this == null || !IsActive())
                return;
            Refresh();
            CheckArrow();
        }));
    }

    private void UpdateRedPoints()
    {
        foreach (var cell in OwnList)
            cell.Object.SetGuidePoint(RedPoints.IsNeedHandle("hero." + cell.Object.Name));
        foreach (var tab in toggle.Object.Children)
        {
            // The tab of all heroes uses the common "hero" key. Another tab looks for an owned
            // hero with a badge whose soldier type equals the tab's name.
            tab.SetGuidePoint(tab.Name == AllTab
                ? RedPoints.IsNeedHandle("hero")
                : m_unlockHeros.Exists(hero => hero.GetString("soldier_type") == tab.Name && HasBadge(hero)));
        }
        xSubObject("btn_fetters").SetGuidePoint(RedPoints.IsNeedHandle(FettersController.RED_POINT_PATH));
    }

    private void OpenHero(JsonTree hero, List<JsonTree> listedHeroes)
    {
        // Must come before CloseUI, since OnClose reads the flag.
        m_needEventLevelArrow = false;
        CloseUI();
        UIHero.Show(hero.GetString("id"), listedHeroes.ConvertAll(static other => other.GetString("id")), false);
    }
}
