/*
 * Opens the team selection for campaign, arena and world battles and hands the result back through
 * static methods. The Show methods pack their arguments into a tree, from which OnShow sets up the
 * team, the enemies and the buttons. The choice exists twice: m_teamInfo drives the display, and
 * the static s_team is what GetTeam and GetWallTeam read. OnTeamChanged copies the first to the
 * second after each change, so callbacks see the current choice. As s_team is static, opening the
 * screen again replaces the team that these methods return.
 */
namespace Movra.Game;

/// <summary>
/// Lets the player choose his heroes. The class of each hero determines his position. Callers get the chosen team with
/// <see cref="GetTeam"/> in their callbacks.
/// </summary>
public class UIAdjustTeam : TeamScreen
{
    public const int TEAM_HERO_COUNT_MAX = UIDupTeam.TEAM_HERO_COUNT_MAX;

    /// <summary>The chosen heroes by id. This is the caller's own object, and the screen changes it.</summary>
    private static JsonTree s_team = new();

    /// <summary>
    /// Rebuilt from s_team each time the screen is shown. Its list is separate, but the hero trees
    /// in it are shared with s_team.
    /// </summary>
    private TeamInfo m_teamInfo = new(null, 0);
    private bool m_isWorldBattle;

    protected override string FilterKey => "hero_type";

    protected override TeamInfo Team => m_teamInfo;

    /// <param name="levelID">The level whose monsters are shown; null for the next level of the campaign.</param>
    public static void ShowAdjustTeamUIByHeroList(
        JsonTree heroList, int teamCountLimit, StdCallbackFunc? okCB, StdCallbackFunc? goNextCB,
        enBattleType battleType, int rank, string? levelID = null) =>
        ShowScreen(heroList, teamCountLimit, "okCB", okCB, "goNextCB", goNextCB, "battle_type", battleType,
            "rank", rank, "level_id", levelID);

    public static void ShowSaveAdjustTeam(
        JsonTree heroList, int teamCountLimit, StdCallbackFunc? saveCB, StdCallbackFunc? goNextCB,
        enBattleType battleType, int rank) =>
        ShowScreen(heroList, teamCountLimit, "saveCB", saveCB, "goNextCB", goNextCB, "battle_type", battleType,
            "rank", rank);

    public static void ShowWorldAdjustTeamByHeroList(
        JsonTree heroList, int teamCountLimit, JsonTree? monsterCfg, StdCallbackFunc? okCB,
        StdCallbackFunc? goNextCB) =>
        ShowScreen(heroList, teamCountLimit, "world_battle", true, "monsterCfg", monsterCfg, "okCB", okCB,
            "goNextCB", goNextCB);

    public static List<string> GetTeamIds() =>
        [.. s_team.Values.OfType<JsonTree>().Select(static hero => hero.GetString("id"))];

    /// <summary>Returns the team without positions, because the server places the heroes.</summary>
    public static JsonTree GetTeam() => CreateTeamTree(GetTeamIds().Select(static (id, i) => (i + 1, id, 0)));

    public static JsonTree GetWallTeam()
    {
        // Keys and positions both count from 1: the ids 17 and 23 become "1" with position 1 and
        // "2" with position 2.
        var team = CreateTeamTree(GetTeamIds().Select(static (id, i) => (i + 1, id, i + 1)));
        foreach (var member in team.Values.OfType<JsonTree>())
            member["soldier"] = "S1";
        return team;
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Without a "team" parameter the screen fills a new tree, which callers can reach through
        // the static methods.
        s_team = e.ps.GetSubJsonTree("team") ?? new JsonTree();
        m_isWorldBattle = e.ps.GetBool("world_battle");
        filter = All;
        // The team, the filter and the world battle flag must be set before UpdateUI, which fills
        // the list with them. The enemy preview has to follow UpdateUI, because that sets the
        // battle type.
        m_teamInfo = CreateUnplacedTeam(s_team.Values.OfType<JsonTree>());
        var level = GetLevelId(e.ps);
        UpdateUI(e.ps, level);
        UpdateEnemyTeamPreview();
        SetActive("battle_ani", false);
        SetActive("rewards", m_battleType == enBattleType.mainLine);
        ShowItems("rewards_list", MainlineController.GetDrops(level));
        // A save callback takes precedence: the screen then shows Save and hides GoNext and OK. A
        // missing callback becomes null, which hides its button.
        var (save, ok, next) = (Callback("saveCB"), Callback("okCB"), Callback("goNextCB"));
        SetUpButton("Save", save, "formation_tips1");
        SetUpButton("GoNext", save is null ? next : null, "formation_tips1");
        SetUpButton("OK", save is null && ok is not null ? () => StartAttack(ok) : null, "war_tips_1");
        TriggerTeamGuides();
        TriggerGuide("FormationCompleteChangeHero", "dupFormationChangeHero");

        Action? Callback(string key) => e.ps.GetObject(key) is StdCallbackFunc call ? call.Invoke : null;
    }

    /// <summary>
    /// In world battles, heroes whose "march" is 1 can't join. The list shows them in gray.
    /// </summary>
    protected override string? GetRefusalReason(JsonTree hero) =>
        m_isWorldBattle && hero.GetInt("march") == 1 ? "teleport_function_73" : null;

    protected override void Sort(List<JsonTree> heroes)
    {
        // Comparing b with a puts the highest value first; heroes with equal values keep their
        // order.
        heroes.StableSort((a, b) => GetSortValue(b).CompareTo(GetSortValue(a)));

        // Three stars, level 50, quality 4 and row 2 give 30000 + 5000 + 4000 - 2 = 38998. For a
        // "master" this is multiplied by 10000, which puts him far ahead of the others. A refused
        // hero loses 50000, as much as five stars are worth, so the one above drops to -11002. The
        // long factor keeps the large products from overflowing.
        long GetSortValue(JsonTree hero) =>
            (HeroController.GetHeroStar(hero) * 10000L + hero.GetInt("level") * 100 + hero.GetInt("quality") * 1000
                - hero.GetInt("formation_row")) * (hero.GetString("type") == "master" ? 10000 : 1)
                - (GetRefusalReason(hero) is null ? 0 : 50000);
    }

    protected override void OnTeamChanged()
    {
        // Entries are matched by key, so the caller's tree should be keyed by hero id. An entry
        // under another key is removed here and added again under its id below.
        foreach (var removedId in s_team.GetKeys().Where(id => !m_teamInfo.IsConcat(id)))
            s_team.Remove(removedId);
        // Each member also goes back to -1, so that no position from the previous line-up remains
        // when the base method draws the team.
        foreach (var member in m_teamInfo.team)
            (s_team[member.hero.GetString("id")], member.heroPos) = (member.hero, -1);
        base.OnTeamChanged();
        if (m_battleType == enBattleType.arena)
            UpdateEnemyTeamPreview();
    }

    /// <summary>
    /// The additional parameters alternate between keys and values.
    /// </summary>
    private static void ShowScreen(JsonTree team, int limit, params ReadOnlySpan<object?> moreParameters) =>
        UIMgr.instance.ShowUI("AdjustTeamUI",
            JsonTree.Create(["team", team, "teamCountLimit", limit, .. moreParameters]));

    /// <summary>
    /// The total of 0 makes ShowEnemies add up the power of the units.
    /// </summary>
    private static TeamInfo CreateUnplacedTeam(IEnumerable<JsonTree> units) =>
        new([.. units.Select(static unit => new HeroInfo { hero = unit, heroPos = -1 })], 0);

    private static string GetLevelId(JsonTree parameters)
    {
        const int DebugFrames = 9;
        var preferences = PreferenceStore.Current;
        // The debug level counts only within nine frames of the stored frame number: if 100 is
        // stored, frame 109 still uses it and frame 110 doesn't. A level given by the caller takes
        // precedence.
        var isDebugLevel = ResourceManager.serverConfig.GetBool("level_debug")
            && Math.Abs(Time.Frame - preferences.GetInt("level_debug_time")) <= DebugFrames;
        return parameters.GetString("level_id") is { Length: > 0 } givenLevel ? givenLevel
            : isDebugLevel ? preferences.GetString("level_debug_level_id")
            : Campaign.GetLatestLevel();
    }

    private void UpdateEnemyTeamPreview()
    {
        var parameters = viewData!;
        if (m_battleType == enBattleType.mainLine)
            ShowEnemies(CreateUnplacedTeam(MainlineController.GetMainlineMonsterData(GetLevelId(parameters))));
        else if (m_isWorldBattle && parameters.GetSubJsonTree("monsterCfg") is { } monster)
            ShowEnemies(new TeamInfo([new HeroInfo { hero = monster, heroPos = 4 }], 0));
        else
            ShowEnemies(CreateUnplacedTeam([]));
        // The opponent's heroes arrive through a callback, so the enemy's side is first drawn
        // empty above and filled when the answer comes.
        if (m_battleType == enBattleType.arena)
            Player.GetArenaController().GetArenaOpponentHeroData(
                parameters.GetInt("rank"),
                new XUIEventCallback(this, opponent =>
                    ShowEnemies(CreateUnplacedTeam(opponent.GetSubJsonTreeList("heros")))), 1);
    }

    /// <summary>
    /// Delays the callback until the animation ends. The OK button is hidden meanwhile, so a second
    /// tap can't start the attack again.
    /// </summary>
    private void StartAttack(Action ok)
    {
        var swords = xWidget<UISpriteAnimationEx>("battle_ani");
        ShowSwords(true);
        swords.ResetSprite();
        swords.active = true;
        swords.endCb = () =>
        {
            // Shows the button again, because the attack may be refused by the server.
            ShowSwords(false);
            ok();
            if (m_isWorldBattle)
                CloseUI();
        };

        void ShowSwords(bool isShown)
        {
            SetActive("OK", !isShown);
            SetActive("battle_ani", isShown);
        }
    }
}
