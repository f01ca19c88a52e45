namespace Movra.Game;

/// <summary>
/// A test battle in a random scene. The parameters "a_team" and "b_team" list which of the player's heroes fight on
/// each side. Reports heroes that are stuck in the air.
/// </summary>
public class CombatTest2BattleState(string name, XSmartBehaviour owner) : TeamBattleState(name, owner)
{
    private static readonly string[] s_scenes = ["battle_volcano", "battle_desert", "battle_mountains", "battle_forest",
        "battle_ruins"];

    protected override string LogName => "skill preview";

    protected override string SceneName => s_scenes[GlobalManager.GetRandomRangeInt(0, s_scenes.Length - 1)];

    public override bool SwitchTeamAutoUseActiveSkill() => false;

    public override void LateStart()
    {
        base.LateStart();
        Game.PlayBackGroundMusic(ConfigManager.misc.GetString("bgm_arena"));
    }

    protected override (List<JsonTree> A, List<JsonTree> B) PrepareSides()
    {
        var (aStore, bStore) = (aPlayer!.GetPropController(), bPlayer!.GetPropController());
        bStore.SetString("title.activated", aStore.GetString("title.activated"));
        foreach (var key in (ReadOnlySpan<string>)["town", "war_temple", "artifact"])
            if (aStore.GetSubJsonTree(key) is { } tree)
                bStore.SetSubJsonTree(key, tree.Clone());
        return (FindHeroes("a_team"), FindHeroes("b_team"));

        List<JsonTree> FindHeroes(string key) =>
            state_ps!.GetSubJsonTree(key, JsonTree.Empty).GetKeys().ConvertAll(static id =>
                GlobalManager.main_actor!.GetHeroController().GetHeroByID(id)
                    ?? throw new ArgumentException($"the player has no {id}"));
    }

    protected override void PrepareUnit(BehaviorController behavior, bool isSideA)
    {
        behavior.Object.Name += isSideA ? "_1" : "_2";
        behavior.SetNoAutoRestoreHp(true);
        behavior.SetAutoUseActiveSkill(true);
        behavior.Object.CheckAddComponent<CheckHeroStuckBug>();
        var stuckChecker = GlobalManager.sceneRoot.CheckAddComponent<CheckHeroStuckController>();
        if (isSideA)
            stuckChecker.attacker = behavior.Object;
        else
            stuckChecker.beAttacker = behavior.Object;
    }

    protected override void OnBattleOver(SceneObject? winner, SceneObject? loser)
    {
        base.OnBattleOver(winner, loser);
        var handler = m_onOverCb;
        winner!.GetFormationController()
            .PlayWinAnimation(_ => handler?.OnCall(new XEvent { eventName = "battle_over", ps = new() }));
    }
}
