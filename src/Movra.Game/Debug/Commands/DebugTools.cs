namespace Movra.Game;

/// <summary>All that the debug menu offers, by the name on its button.</summary>
public static class DebugTools
{
    private const string Shelf = "Probes";

    public static readonly IReadOnlyList<(string Name, Action Run)> All =
    [
        ("Overlay", static () => DebugInfo.showDebug = !DebugInfo.showDebug),
        ("GM", UIGMTest.Show),
        ("Exceptions", static () => UIShowException.Show("")),
        ("Socket log", UIShowWebLog.Show),
        ("City test", UITestCSM.Show),
        ("Playground", UIPlayground.Test),
        ("Empty screen", UITest.Show),
        ("HTTP panel", static () => UITestHttpPanel.Show(0, 0, 0)),
        ("Win island", static () => CityMapMgr.Instance?.AutoWin()),
        ("Lose island", static () => CityMapMgr.Instance?.AutoFail()),
        ("Back to city", static () => CityMgr.instance.EnterCity()),

        ("Total test", static () => TestManager.instance.TotalTest()),
        ("Grid test", Test<GridTestController>),
        ("Effect test", Test<EffectTestController>),
        ("Search test", Test<FindEnemyTestController>),
        ("Fx test", Test<FxTestController>),
        ("Skill test", Test<SkillTestController>),
        ("Campaign test", static () => TestManager.instance.TestMainline()),
        ("Arena run", static () => Harness.AutoTestArena()),
        ("Campaign run", static () => Harness.AutoTestMainline()),
        ("Replay file", static () => Harness.TestCheckAreanBattle()),
        ("Forest battle", StartForestBattle),
        ("Mirror battle", StartMirrorBattle),
        ("Editor battle",
            static () => StartBattle("editor", GlobalManager.main_actor!, TestControllerBase.CloneMainActor(), 0)),
        ("Editor: fight", static () => Editor?.ResetActorAI("1")),
        ("Editor: line up", static () =>
        {
            Editor?.ResetActorPosition();
            Editor?.ResetOpponentPosition();
        }),
        ("Skill area", ShowSkillArea),
        ("Overlaps", static () => FirstHero?.CheckAddComponent<ShowPenetration>()),

        ("Monkey", static () => MonkeyTest.instance.StartMonkeyTest(1000)),
        ("Ping", DebugInfo.StartPing),
        ("Resources", DebugInfo.DumpResourceInfo),
        ("JSON", static () => TestManager.instance.TestJson()),
        ("Messages", static () => TestManager.instance.TestProto3()),
        ("Payment", static () => TestManager.instance.GooglePlayTest()),
        ("Leaks", static () => DebugInfo.Overlay("LeakOverlay").Name = Shelf),
        ("HTTP leak", Place<TestHttpClientMemoryLeak>),
        ("Data leak", Place<TestMemoryLeak>),
        ("Busy loop", Place<TestTargetFrame>),
        ("Wood drop", Place<TestWoodDrop>),
        ("Routines", Place<testStepRoutine>),
        ("Sampler 1", Sample<PlayAnimationSample>),
        ("Sampler 2", Sample<PlayAnimationSample2>),
        ("Sampler 3", Sample<PlayAnimationSample3>),
        ("Animator", static () => Figure(0).AddComponent<AnimatorTest>()),
        ("Clear probes", ClearProbes),
    ];

    public static CombatTestManager Harness => GlobalManager.root.Need<CombatTestManager>();

    private static EditorBattleState? Editor => GlobalManager.instance.currentState as EditorBattleState;

    private static SceneObject? FirstHero =>
        GlobalManager.instance.currentBattleState?.aPlayerFormation?.FirstOrDefault();

    private static void Test<T>() where T : TestControllerBase => GlobalManager.main_actor!.Need<T>().__Test();

    private static void Place<T>() where T : Component, new() =>
        new SceneObject(Shelf, GlobalManager.sceneRoot).AddComponent<T>();

    private static void Sample<T>() where T : AnimationSampler, new() => Figure(-1).AddComponent<T>().go = Figure(1);

    /// <summary>A figure in the air before the camera.</summary>
    private static SceneObject Figure(float aside)
    {
        var view = GlobalManager.mainCamera!.Transform;
        var figure = GlobalManager.CreateTemplate(
            GlobalManager.sceneRoot, "models/figure/warrior", view.TransformPoint(new Vector3(aside, -1, 14)),
            view.Rotation * Rotations.FromEuler(0, 180, 0))!;
        figure.Name = Shelf;
        return figure;
    }

    private static void ClearProbes() =>
        DebugInfo.Everything().Where(static o => o.Name == Shelf).ToList().ForEach(static o => EngineObject.Destroy(o));

    private static void ShowSkillArea()
    {
        if (FirstHero is { } hero
            && hero.GetCombatController().GetSkillProp(hero.GetActiveSkillController().activeSkillID) is { } skill)
            HeroEditorGizmos.Select(hero, skill);
    }

    private static void StartForestBattle()
    {
        StartBattle("combat_test", Side(), Side(), 180);

        static SceneObject Side() =>
            ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE,
                JsonTree.Create("heros", CombatTestManager.GetRandomHeros(5)));
    }

    private static void StartMirrorBattle()
    {
        var team = new JsonTree();
        foreach (var hero in GlobalManager.main_actor!.GetHeroController().Take(5))
            team[hero.GetString("id")] = 1;
        StartBattle("combat_test2", GlobalManager.main_actor!, TestControllerBase.CloneMainActor(), 180, team);
    }

    private static void StartBattle(string state, SceneObject a, SceneObject b, int seconds, JsonTree? team = null)
    {
        var over = new XEventHandler(static e =>
        {
            if (e.eventName == "battle_over")
                CityMgr.instance.EnterCity();
        });
        GlobalManager.instance.StartBattle(state, JsonTree.Create(
            "battle_context", BattleContext.CreateBattleContext(a, b, BattleContext.ArenaPk, "", seconds, over),
            "a_team", team, "b_team", team));
    }
}
