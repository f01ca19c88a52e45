/*
 * Sets up a battle between two empty sides on flat ground and gives derived tests the means to
 * fill and run it. The constructor supplies small configuration files, registers a test battle
 * state and starts the battle in it; CreateUnit then adds warriors to either side. Run advances
 * the battle frame by frame, and the small helpers read a unit's state, health and row between
 * runs.
 */
using System.Numerics;
using System.Reflection;
using Movra.Engine.Physics;

namespace Movra.Game.Tests.Battle;

/// <summary>
/// Base class of tests on an empty battlefield with the game's own models and visual effects. Time only passes in <see
/// cref="Run"/>, and units stay idle until the test makes them act.
/// </summary>
public abstract class UnitFieldTest : GameTest
{
    protected const int Health = 1000;
    protected const int BaseAttack = 100;

    private readonly SceneObject _ownSide;
    private readonly SceneObject _enemySide;

    protected UnitFieldTest(int pkType = 0)
    {
        Files.Add("config/monster.json", "{}");
        Files.Add("config/formula.json", """{"hp_rage_recover_second":1000}""");
        Files.Add("config/skill.json", """
            {"cut":{"id":"cut","skill_type":1,"damage_type":1,"attack_type":"general","execute_action_id":"Attack1","target_type":1,
                "target_count":1,"prepare_action_keep_time":0.4,"execute_begin_time":[0],"execute_depth":[1]}}
            """);
        _ownSide = ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, JsonTree.Create("camp", "a"));
        _enemySide = ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, JsonTree.Create("camp", "b"));
        // The top face lies at y 0, where units stand: the center is at -0.5 and the height is 1.
        var ground = new SceneObject("ground") { Layer = Layers.Get("Terrain") }.AddComponent<BoxCollider>();
        (ground.Center, ground.Size) = (new Vector3(0, -0.5f, 0), new Vector3(200, 1, 200));
        GridManager.instance.Reset(new SceneObject("start"));
        // StartBattle finds the state by the name "field", so it has to be registered first.
        GetStateMachine().AddState(new TestBattleState(Game));
        Game.StartBattle("field", JsonTree.Create(
            "battle_context",
            new BattleContext { aPlayer = _ownSide, bPlayer = _enemySide, sceneName = "", randomSeed = 7,
                pkType = pkType }));

        // The state machine is a private field, reached by its name; renaming m_fsm breaks each
        // test built on this class at run time, not at compile time.
        FSM<GameState> GetStateMachine() =>
            (FSM<GameState>)typeof(GlobalManager).GetField("m_fsm",
                BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(Game)!;
    }

    protected static float Now => BattleTimeMgr.instance.GetTime();

    protected IEnumerable<string> LoggedErrors =>
        Logged.Where(line => line.Kind is LogSeverity.Error or LogSeverity.Exception).Select(line => line.Text);

    protected static string StateOf(SceneObject unit) => unit.GetBehaviorController().currentStateName;

    protected static int HealthOf(SceneObject unit) => unit.GetCombatController().GetHP();

    /// <summary>
    /// Floor rather than a plain cast, which would round toward zero and put a unit just behind row
    /// 0 into row 0 instead of row -1.
    /// </summary>
    protected static int RowOf(SceneObject unit) =>
        (int)MathF.Floor(unit.GetPosition().Z / GridManagerBase.GRID_SIZE_Z);

    /// <summary>Creates a warrior in the given row of the middle column, facing the other side.</summary>
    /// <param name="overrides">JSON that overrides the warrior's default data.</param>
    protected SceneObject CreateUnit(bool isOwn, int row, string overrides = "{}")
    {
        var side = isOwn ? _ownSide : _enemySide;
        var data = JsonTree.Parse($$$"""
            {"id":"dummy","type":"hero","res_path":"models/figure/warrior","behavior_id":"1","level":1,"formation_row":2,"init_x":0,
             "n_cp":{"max_hp":{{{Health}}},"attack":{{{BaseAttack}}},"max_rage":100},"n_cp_2":{},"skill":{"cut":{"skill_id":"cut","level":1} } }
            """)!;
        // Overrides go in before the unit is built from the data, so they also reach values that
        // are read only at creation.
        data.Replace(JsonTree.Parse(overrides)!);
        var unit = ObjectBuilder.instance.CreateXObject(
            side, data, GridManager.instance.GetGridCenter(0, row), Rotations.FromEuler(0, isOwn ? 0 : 180, 0))!;
        side.GetFormationController().AddHero(unit);
        return unit;
    }

    /// <summary>
    /// Runs the battle, with a frame after each step, until the condition is met or the time is over.
    /// </summary>
    protected void Run(float seconds, Func<bool>? until = null)
    {
        // The condition is tested before each frame, so no frame runs if it already holds. Without
        // a condition the loop lasts until battle time has advanced by the given seconds.
        for (var end = Now + seconds; Now < end && until?.Invoke() != true;)
        {
            BattleMgr.instance.BattleMainUpdate();
            BattleTimeMgr.instance.ManualUpdate();
            // The engine gets the same step as the battle clock, which keeps animations and
            // physics in line with battle time.
            Host.RunFrame(BattleTimeMgr.perFrameTime);
        }
    }

    public override void Dispose()
    {
        // BattleMgr is shared by all tests, so a test that turned graphics off must not pass that
        // on to the next.
        BattleMgr.instance.SetIsNoGraphics(false);
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    private sealed class TestBattleState(XSmartBehaviour owner) : BattleState("field", owner)
    {
        public override void Start(JsonTree cfg)
        {
            base.Start(cfg);
            CombatFreezeManager.instance.Init();
            // Marks the battle as running at once, with no opening phase to wait for.
            battleState = BATTLE_STATE.START;
        }
    }
}
