namespace Movra.Game;

/// <summary>
/// Lets the player choose his heroes and drag them to their positions. Callers get the chosen team with <see
/// cref="GetTeam"/> in their callbacks.
/// </summary>
public class UIDupTeam : TeamScreen
{
    public const string Screen = "DupTeamUI";
    public const int TEAM_HERO_COUNT_MAX = 5;

    private static TeamInfo s_teamInfo = new(null, 0);

    /// <summary>
    /// The parameters with which the screen was last opened, or null if another screen has started a fight since then.
    /// </summary>
    public static JsonTree? lastParams { get; set; }

    protected override string FilterKey => "soldier_type";

    protected override TeamInfo Team => s_teamInfo;

    public static void ShowUI(
        TeamInfo aTeam, TeamInfo bTeam, int teamCountLimit, XCallbackFunc? okCB, StdCallbackFunc? saveCB,
        enBattleType battleType) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create(
            "aTeam", aTeam, "bTeam", bTeam, "teamCountLimit", teamCountLimit, "okCB", okCB, "saveCB", saveCB,
            "battle_type", battleType));

    /// <param name="okCB">Called when the player starts the battle. "skip" is true if only its result should be
    /// shown.</param>
    public static void ShowUI(
        List<HeroInfo> aHeroList, List<HeroInfo>? bHeroList, int teamCountLimit, XCallbackFunc okCB,
        enBattleType battleType) =>
        ShowUI(new TeamInfo(aHeroList, 0), new TeamInfo(bHeroList, 0), teamCountLimit, okCB, null, battleType);

    public static void ShowUI(
        List<HeroInfo> aHeroList, List<HeroInfo>? bHeroList, int teamCountLimit, StdCallbackFunc saveCB,
        enBattleType battleType) =>
        ShowUI(new TeamInfo(aHeroList, 0), new TeamInfo(bHeroList, 0), teamCountLimit, null, saveCB, battleType);

    public static JsonTree GetTeam() => CreateTeam(0);

    public static JsonTree GetWallDefTeam() => CreateTeam(1);

    public static List<string> GetTeamIds() => s_teamInfo.team.ConvertAll(static member => member.hero.GetString("id"));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        lastParams = e.ps;
        s_teamInfo = e.ps.GetObject("aTeam") as TeamInfo ?? new TeamInfo(null, 0);
        UpdateUI(e.ps, Campaign.GetLatestLevel());
        ShowEnemies(e.ps.GetObject("bTeam") as TeamInfo ?? new TeamInfo(null, 0));
        var save = e.ps.GetObject("saveCB") as StdCallbackFunc;
        var ok = save is null ? e.ps.GetObject("okCB") as XCallbackFunc : null;
        var canSkip = m_battleType == enBattleType.mainLine
            && Campaign.IsPassLevel(MainlineController.Rules.GetString("barrier_skip"));
        SetUpButton("Save", save is null ? null : save.Invoke, "formation_tips1");
        SetUpButton("OK", ok is null ? null : () => Fight(false), "war_tips_1");
        SetUpButton("SkipBattle", ok is null || !canSkip ? null : () => Fight(true), "war_tips_1");
        TriggerGuide("FormationCompleteChangeHero", "dupFormationChangeHero");
        DelayCall(0.1f, static _ => TriggerTeamGuides(), "Error From UIDupTeam.OnShow, ");

        void Fight(bool skips)
        {
            SaveFormation();
            ok(JsonTree.Create("skip", skips));
        }
    }

    public override void OnEscape()
    {
        if (GlobalManager.instance.currentState is not GeneralBattleState)
            base.OnEscape();
    }

    public override void AddHeroToTeam(JsonTree hero)
    {
        const float ArrivalSeconds = 1.65f;
        base.AddHeroToTeam(hero);
        var quality = Math.Clamp(hero.GetInt("quality", hero.GetInt("grade")), 0, 6);
        OwnSide.CellAt(Team.GetHeroInfo(hero)!.heroPos).GetWidget<XModelPreviewer>("previewer")
            .PlayFX($"ui/zhaohuan/zhaohuan_0{quality}", ArrivalSeconds, Vector3.Zero, Vector3.One);
    }

    public void ChangeHeroPos(XEvent e)
    {
        var (from, to) =
            (OwnSide.PositionOf(e.ps.GetSceneObject("srcObj")), OwnSide.PositionOf(e.ps.GetSceneObject("tarObj")));
        if (from < 0 || to < 0)
            return;
        Team.ChangeHeroPos(from, to);
        OnTeamChanged();
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var cell in OwnSide.Object.GetSubObjects())
            cell.AddComponent<XDragItem>().group = XDragItem.DragGroup.TeamDrag;
        Player.GetEventController().SetEventListener(nameof(XDragItem.DragGroup.TeamDrag), this, ChangeHeroPos);
    }

    protected override void Sort(List<JsonTree> heroes) => heroes.StableSort(Heroes.SortHeroNormal);

    /// <summary>
    /// For a campaign battle, saves the formation on the player's device. The battle's replay will contain it.
    /// </summary>
    private void SaveFormation()
    {
        if (m_battleType == enBattleType.mainLine)
            FormationController.SaveCustomFormationPos(
                [.. FormationController.TeamPos.Select((_, slot) => Team.GetHeroInfo(slot)?.hero.GetString("id"))],
                FormationController.FormationType.Mainline);
    }

    private static JsonTree CreateTeam(int firstPosition) =>
        CreateTeamTree(s_teamInfo.team.Select(member =>
            (member.heroPos + firstPosition, member.hero.GetString("id"), member.heroPos + firstPosition)));
}
