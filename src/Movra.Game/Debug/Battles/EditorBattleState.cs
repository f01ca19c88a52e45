/*
 * Runs a practice battle in which both sides get up to five heroes taken from their actors, with a
 * very high maximum health and a passive AI. While it runs, callers can line up either team again
 * or switch the AI of side A. At the end the losing formation goes to CombatOver, and the winner's
 * animation reports the result through m_onOverCb.
 */
namespace Movra.Game;

/// <summary>
/// A battle for trying out skills. The heroes, at most five on each side, do nothing by themselves and hardly ever die.
/// Rage skills cost no rage.
/// </summary>
public class EditorBattleState(string name, XSmartBehaviour owner) : TeamBattleState(name, owner)
{
    private const int maxHp = 9_999_999;
    private const int TeamSize = 5;

    protected override string LogName => "editor";

    protected override string SceneName => "editor_scene";

    public override void LateStart()
    {
        base.LateStart();
        // The same callback gets this empty event at the start and "battle_over" at the end, so a
        // receiver must tell them apart.
        m_onOverCb?.OnCall(XEvent.Empty);
    }

    public void ResetActorPosition() => LineUp(aPlayerFormation!, MP_SPAWN_POINT);

    public void ResetOpponentPosition() => LineUp(bPlayerFormation!, OPP_SPAWN_POINT);

    public void ResetActorAI(string aiID)
    {
        foreach (var hero in aPlayerFormation!)
            hero.GetBehaviorController().SetBehaviorID(aiID);
    }

    /// <summary>Keeps the battle running even if a side has no heroes.</summary>
    protected override void OnFirstStep()
    {
    }

    protected override (List<JsonTree> A, List<JsonTree> B) PrepareSides()
    {
        return (CreateHeroes(aPlayer!), CreateHeroes(bPlayer!));

        static List<JsonTree> CreateHeroes(SceneObject actor)
        {
            List<JsonTree> heroes = [.. TestControllerBase.GetHeroes(actor).Take(TeamSize)];
            // Take keeps shorter lists whole, so an actor with two heroes fields two.
            heroes.ForEach(static hero => hero.SetInt("n_cp.max_hp", maxHp));
            return heroes;
        }
    }

    protected override void PrepareUnit(BehaviorController behavior, bool isSideA) =>
        behavior.SetBehaviorID(TestControllerBase.m_ai);

    protected override void OnBattleOver(SceneObject? winner, SceneObject? loser)
    {
        base.OnBattleOver(winner, loser);
        var report = JsonTree.Create(
            "result", winner == aPlayer ? "success" : "fail", "dead_count", aPlayerFormation!.GetMainHeroDeadCount());
        // Captures the handler now, so the animation's later callback still reaches it if
        // m_onOverCb has changed by then.
        var handler = m_onOverCb;
        loser!.GetFormationController().GotoState("CombatOver");
        winner!.GetFormationController()
            .PlayWinAnimation(_ => handler?.OnCall(new XEvent { eventName = "battle_over", ps = report }));
    }

    protected override void StoreResult(SceneObject? winner)
    {
    }

    private static void LineUp(FormationController team, string spawnPoint) =>
        team.InitFormation(false, Game.FindObject(spawnPoint)!, team);
}
