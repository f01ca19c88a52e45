/*
 * Keeps the player's hero list, the chosen team and the enemy's side of a team selection screen in
 * step. A subclass supplies the team, the filter column and the sort order, and calls UpdateUI
 * once these are ready. UpdateUI stores the hero limit and battle type, then fills the list and
 * the preview, which read them. A tap on a list cell goes through Toggle, which changes the team
 * and calls OnTeamChanged to redraw the preview and the ticks. The cells are named after hero ids,
 * and ticking, scrolling and guides find them by that name.
 */
namespace Movra.Game;

/// <summary>
/// Shows both sides of a battle above a list of the player's heroes. Tapping a hero adds him to the team or removes
/// him.
/// </summary>
public abstract class TeamScreen : CampaignScreen
{
    protected const string All = "all";
    protected const float HeroScale = 0.8f, MonsterScale = 0.6f;

    private int m_maxHeroes;

    protected enBattleType m_battleType { get; private set; }

    protected string filter { get; set; } = All;

    /// <summary>The column of the hero table whose values are the names of the filter buttons.</summary>
    protected abstract string FilterKey { get; }

    protected abstract TeamInfo Team { get; }

    protected XFormationView OwnSide => xWidget<XFormationView>("my_team");

    private XList HeroList => xWidget<XList>("MyHeroList");

    private ScrollView HeroScroll => HeroList.Object.GetComponentInParent<ScrollView>()!;

    /// <summary>
    /// Builds a new list, so adding or removing entries in it doesn't change the team, but the hero
    /// trees in it are the team's own.
    /// </summary>
    public List<JsonTree> GetTeamHeros() => Team.team.ConvertAll(static member => member.hero);

    public int GetTeamCombatPower() =>
        HeroController.GetTeamCombatPower(GetTeamHeros(), Player.GetPropController().GetString("title.activated"));

    public bool IsInTeam(JsonTree hero) => Team.IsConcat(hero);

    public virtual void AddHeroToTeam(JsonTree hero)
    {
        // -1 means that the hero has no position yet. A hero who is already in the team isn't
        // added twice; he just loses his position. The team must change before OnTeamChanged,
        // which draws from it.
        Team.SetHero(hero, -1);
        OnTeamChanged();
    }

    public void RemoveHeroFromTeam(JsonTree hero)
    {
        Team.RemoveHero(hero);
        OnTeamChanged();
    }

    public void LookAtHeroInList(XEvent e)
    {
        // Cells carry the hero's id as their name. A hero without an active cell, for example
        // because the filter hides him, is ignored, as is a search that yields the list itself.
        if (HeroList.Object.Find(e.ps.GetString("heroId")) is { ActiveInHierarchy: true } cell
            && cell != HeroList.Object)
            HeroScroll.SetSceneObjectOnView(cell);
    }

    /// <summary>Converts the members of a team to the format in which teams are sent to the server.</summary>
    protected static JsonTree CreateTeamTree(IEnumerable<(int Key, string Hero, int Position)> members)
    {
        // Members are keyed by their number as text. If two members had the same key, the later
        // one would replace the earlier one.
        var tree = new JsonTree();
        foreach (var (key, hero, position) in members)
            tree[key.ToString(CultureInfo.InvariantCulture)] = JsonTree.Create("heroidu", hero, "hero_pos", position);
        return tree;
    }

    protected static void TriggerTeamGuides()
    {
        TriggerGuide("EnterView", "view_warF");
        TriggerGuide("RegisteredControl", "heroList");
        TriggerGuide("FormationComplete", "dupFormation");
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The name of a tab is also its filter value, so it must be "all" or a value of the
        // FilterKey column.
        foreach (var tab in xSubObject("HeroFilterTab").GetSubObjects())
            tab.SetListener(() => ApplyFilter(tab.Name));
        Player.GetEventController().SetEventListener(CommonEventName.LookAt_Hero, this, LookAtHeroInList);
    }

    /// <summary>Updates everything except the enemy's side.</summary>
    /// <param name="levelID">The level that determines the background in the campaign.</param>
    protected void UpdateUI(JsonTree parameters, string levelID)
    {
        // The limit and the battle type come first, because the title, the list and the preview
        // below depend on them.
        m_maxHeroes = parameters.GetInt("teamCountLimit", UIDupTeam.TEAM_HERO_COUNT_MAX);
        m_battleType = parameters.GetEnum<enBattleType>("battle_type");
        // Other kinds of battle, and campaign levels without a configuration, use the arena's
        // background.
        var background = m_battleType == enBattleType.mainLine
            ? MainlineController.GetLevelCfg(levelID)?.GetString("teamBg")
            : null;
        ShowTexture(xWidget<Picture>("MyTeamBg"), "texture/teamBg/" + (background ?? "teamBg_arena"));
        xLabel("title").Text = m_battleType switch
        {
            enBattleType.arena => Text("word_ARENA"),
            enBattleType.mainLine => Text("train_hero"),
            _ => Text("word_AdjustLineup"),
        };
        UpdateMyHeroList();
        UpdateTeamPreview();
        GuideActionManager.ForceAddClickRect("btn_warF_challenge", xSubObject("OK"));
    }

    protected void ShowEnemies(TeamInfo enemy)
    {
        // A boss is shown alone only if he is the single enemy. He is then drawn in his own place
        // and the formation stays empty, so that he doesn't appear twice. A "scale" of 1.5 gives
        // 1.5 * 0.6 = 0.9.
        var isBoss = enemy.team is [var monster] && monster.hero.GetString("monster_type") == "boss";
        SetActive("enemy_boss", isBoss);
        SetActive("InfoContainer/Vs", enemy.team.Count > 0);
        SetActive("InfoContainer/enemy", enemy.team.Count > 0);
        if (isBoss)
            XFormationView.ShowUnit(
                xSubObject("enemy_boss"), enemy.team[0].hero, enemy.team[0].hero.GetFloat("scale", 1) * MonsterScale,
                "preview_formation_enemy_boss");
        xWidget<XFormationView>("enemy_team").Show(
            isBoss ? [] : enemy.team, m_battleType == enBattleType.mainLine ? MonsterScale : HeroScale);
        // A reported power of 0 falls back to the sum of the members' "sword" values.
        xLabel("enemy_total_combat_power").Text = LocalizationMgr.FormatNumber(
            enemy.totalSword >= 1 ? enemy.totalSword : enemy.team.Sum(static member => member.hero.GetInt("sword")));
    }

    /// <summary>
    /// Sets up a button that runs an action, or shows a message while the team is empty. Hides the button if there is
    /// no action.
    /// </summary>
    protected void SetUpButton(string button, Action? action, string emptyTip)
    {
        SetActive(button, action is not null);
        // The team is counted at the time of the tap, so the handler needn't be set up again when
        // the team changes. A null action is never reached by tapping, because its button is
        // hidden.
        OnTap(button, () =>
        {
            if (Team.team.Count == 0)
                ShowMessage(emptyTip);
            else
                action!();
        });
    }

    protected abstract void Sort(List<JsonTree> heroes);

    /// <summary>Returns the key of the message that explains why a hero can't join the team; null if he can.</summary>
    protected virtual string? GetRefusalReason(JsonTree hero) => null;

    /// <summary>
    /// Updates the ticks without refilling the list, so its order and scroll position stay as they
    /// are while the player taps. Overrides that keep a copy of the team should update it before
    /// calling this method.
    /// </summary>
    protected virtual void OnTeamChanged()
    {
        UpdateTeamPreview();
        foreach (var cell in HeroList)
            cell.Object.Need<XHeroHead>().SetTick(Team.IsConcat(cell.Object.Name));
    }

    private void UpdateTeamPreview()
    {
        OwnSide.Show(Team.team, HeroScale, RemoveHeroFromTeam);
        xLabel("my_total_combat_power").Text = LocalizationMgr.FormatNumber(GetTeamCombatPower());
        xLabel("hero_count").Text = $"{Team.team.Count}/{m_maxHeroes}";
        // Positions are read after Show. Members who still have a negative one are skipped,
        // because they have no cell to register.
        if (m_battleType == enBattleType.mainLine)
            foreach (var member in Team.team.Where(static member => member.heroPos >= 0))
                GuideActionManager.ForceAddClickRect("down_hero_" + member.hero.GetString("id"),
                    OwnSide.CellAt(member.heroPos));
    }

    private List<JsonTree> HeroesOf(string filterValue) =>
        Heroes.GetOwnHeros(hero => filterValue == All || hero.GetString(FilterKey) == filterValue);

    private void ApplyFilter(string filterValue)
    {
        // Checked before the filter changes, so that a tab without heroes leaves the previous list
        // and selection in place.
        if (HeroesOf(filterValue).Count == 0)
        {
            ShowMessage("msg_no_hero");
            return;
        }
        filter = filterValue;
        UpdateMyHeroList();
    }

    private void UpdateMyHeroList()
    {
        foreach (var tab in xSubObject("HeroFilterTab").GetSubObjects())
            tab.Need("Select").SetActive(tab.Name == filter);
        var heroes = HeroesOf(filter);
        Sort(heroes);
        SetActive("label_no_hero_des", heroes.Count == 0);
        // Searched after sorting, so that the guide points to the topmost hero who isn't in the
        // team. It is null if all listed heroes are in it.
        var firstFreeHero = heroes.Find(hero => !IsInTeam(hero));
        HeroList.Refill(heroes, (cell, hero) =>
        {
            var portrait = cell.Need<XHeroHead>();
            // OnTeamChanged and LookAtHeroInList find the hero by this name.
            cell.Name = hero.GetString("id");
            portrait.SetHead(hero);
            portrait.SetGray(GetRefusalReason(hero) is not null);
            portrait.SetTick(IsInTeam(hero));
            cell.SetListener(() => Toggle(hero));
            GuideActionManager.ForceAddClickRect(cell.Name, cell);
            GuideActionManager.ForceAddClickRect("up_hero_" + cell.Name, cell);
            if (hero == firstFreeHero)
                GuideActionManager.ForceAddClickRect("freeHero", cell);
        });
        HeroScroll.ResetPosition();
    }

    /// <summary>
    /// Membership is checked first, so a hero can be removed even if the team is full or he would
    /// now be refused. For others, a refusal by the subclass takes precedence over the limit: with
    /// a limit of 3 and three members, a fourth hero gets the message about the limit unless he has
    /// a reason of his own.
    /// </summary>
    private void Toggle(JsonTree hero)
    {
        if (IsInTeam(hero))
            RemoveHeroFromTeam(hero);
        else if ((GetRefusalReason(hero)
            ?? (Team.team.Count >= m_maxHeroes ? "teleport_function_70" : null)) is { } reason)
            ShowMessage(reason);
        else
            AddHeroToTeam(hero);
    }
}
