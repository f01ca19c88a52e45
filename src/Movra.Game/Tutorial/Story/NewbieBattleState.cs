/*
 * Runs the scripted battle from its creation to the result screen. Begin hands the seed to Start,
 * which builds the battle context, and LateStart then starts the guide script. The script is
 * stopped when the battle is decided, and again in End in case the state is left earlier.
 */
namespace Movra.Game;

/// <summary>
/// The battle at the end of the opening story. A row of "newbie_guide_type" defines its scene, both teams and the
/// script.
/// </summary>
public class NewbieBattleState(string name, XSmartBehaviour owner) : TeamBattleState(name, owner)
{
    public const string Name = "newbieGuideBattle";

    public override bool isNeedRecord => false;

    protected override string LogName => "story";

    private static JsonTree ScriptRow => ConfigManager.Row("newbie_guide_type", GuideManager.CombatGuide);

    public static void Begin() =>
        Game.StartBattle(Name, JsonTree.Create("seed", ConfigManager.misc.GetInt("newbie_guide_combat_seed")));

    public override void Start(JsonTree cfg)
    {
        // "camp" is written to a new tree that has the lord's data as its prototype, so the main
        // actor's own data isn't changed.
        var lord = new JsonTree { prototype = GlobalManager.main_actor!.GetPropController().GetSubJsonTree("lord"),
            ["camp"] = "1" };
        // The context must be in cfg before base.Start receives it.
        cfg["battle_context"] = BattleContext.CreateBattleContext(
            CreateSide(lord), CreateSide(JsonTree.Create("camp", "2")), 0, ScriptRow.GetString("scene"),
            ScriptRow.GetInt("seconds"), null, randomSeed: (uint)cfg.GetInt("seed"), bgmName: null);
        base.Start(cfg);

        static SceneObject CreateSide(JsonTree props) => ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, props);
    }

    public override void LateStart()
    {
        base.LateStart();
        // StartGuide ignores the call if another guide hasn't ended yet.
        Game.guideMgr.StartGuide(ScriptRow, new JsonTree(), null);
    }

    public override void End()
    {
        // Read before base.End, so that destroying the sides doesn't depend on what it leaves in
        // these properties.
        var sides = (SceneObject?[])[aPlayer, bPlayer];
        Game.guideMgr.StopGuide(GuideManager.CombatGuide);
        // Stopping the script doesn't close the mask or dialog that its current step has opened.
        UIMgr.instance.CloseUI(UIScreenMask.Screen);
        UIMgr.instance.CloseUI(UIGuideHeroDlg.Screen);
        base.End();
        Array.ForEach(sides, static side => EngineObject.Destroy(side));
    }

    protected override (List<JsonTree> A, List<JsonTree> B) PrepareSides() => (
        ScriptRow.GetStringList("heroes").ConvertAll(SkillBattleState.GenerateHeroData),
        ScriptRow.GetStringList("monsters").ConvertAll(SkillBattleState.GenerateMonsterData));

    /// <summary>
    /// Only side B uses active skills by itself; side A's are left for the script to trigger.
    /// </summary>
    protected override void PrepareUnit(BehaviorController behavior, bool isSideA) =>
        behavior.SetAutoUseActiveSkill(!isSideA);

    protected override void OnBattleOver(SceneObject? winner, SceneObject? loser)
    {
        base.OnBattleOver(winner, loser);
        Game.guideMgr.StopGuide(GuideManager.CombatGuide);
        // The callback delays the result until the win animation is over. A defeat shows no
        // success screen and leaves the battle.
        winner!.GetFormationController().PlayWinAnimation(_ =>
        {
            if (winner == aPlayer)
                UILevelCombatSuccess.ShowUI([]);
            else
                ReturnToLastUI();
        });
    }
}
