namespace Movra.Game;

/// <summary>The tools in the debug menu, with the names of their buttons.</summary>
public static class DebugTools
{
    private const string ProbeObjectName = "Probes";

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
        ("Grid test", RunTest<GridTestController>),
        ("Effect test", RunTest<EffectTestController>),
        ("Search test", RunTest<FindEnemyTestController>),
        ("Fx test", RunTest<FxTestController>),
        ("Skill test", RunTest<SkillTestController>),
        ("Campaign test", static () => TestManager.instance.TestMainline()),
        ("Arena run", static () => CombatTests.AutoTestArena()),
        ("Campaign run", static () => CombatTests.AutoTestMainline()),
        ("Replay file", static () => CombatTests.TestCheckAreanBattle()),
        ("Forest battle", StartForestBattle),
        ("Mirror battle", StartMirrorBattle),
        ("Editor battle",
            static () => StartBattle("editor", GlobalManager.main_actor!, TestControllerBase.CloneMainActor(), 0)),
        ("Editor: fight", static () => EditorBattle?.ResetActorAI("1")),
        ("Editor: line up", static () =>
        {
            EditorBattle?.ResetActorPosition();
            EditorBattle?.ResetOpponentPosition();
        }),
        ("Skill area", ShowSkillArea),
        ("Overlaps", static () => FirstHero?.CheckAddComponent<ShowPenetration>()),

        ("Monkey", static () => MonkeyTest.instance.StartMonkeyTest(1000)),
        ("Ping", DebugInfo.StartPing),
        ("Resources", DebugInfo.DumpResourceInfo),
        ("JSON", static () => TestManager.instance.TestJson()),
        ("Messages", static () => TestManager.instance.TestProto3()),
        ("Payment", static () => TestManager.instance.GooglePlayTest()),
        ("Leaks", static () => DebugInfo.CreateOverlay("LeakOverlay").Name = ProbeObjectName),
        ("HTTP leak", AddProbe<TestHttpClientMemoryLeak>),
        ("Data leak", AddProbe<TestMemoryLeak>),
        ("Busy loop", AddProbe<TestTargetFrame>),
        ("Wood drop", AddProbe<TestWoodDrop>),
        ("Routines", AddProbe<testStepRoutine>),
        ("Sampler 1", AddAnimationSampler<PlayAnimationSample>),
        ("Sampler 2", AddAnimationSampler<PlayAnimationSample2>),
        ("Sampler 3", AddAnimationSampler<PlayAnimationSample3>),
        ("Animator", static () => CreateFigure(0).AddComponent<AnimatorTest>()),
        ("Clear probes", ClearProbes),
    ];

    public static CombatTestManager CombatTests => GlobalManager.root.Need<CombatTestManager>();

    private static EditorBattleState? EditorBattle => GlobalManager.instance.currentState as EditorBattleState;

    private static SceneObject? FirstHero =>
        GlobalManager.instance.currentBattleState?.aPlayerFormation?.FirstOrDefault();

    private static void RunTest<T>() where T : TestControllerBase => GlobalManager.main_actor!.Need<T>().__Test();

    private static void AddProbe<T>() where T : Component, new() =>
        new SceneObject(ProbeObjectName, GlobalManager.sceneRoot).AddComponent<T>();

    private static void AddAnimationSampler<T>() where T : AnimationSampler, new() =>
        CreateFigure(-1).AddComponent<T>().go = CreateFigure(1);

    /// <summary>Creates a figure in front of the camera, shifted sideways by the given distance.</summary>
    private static SceneObject CreateFigure(float offset)
    {
        var cameraTransform = GlobalManager.mainCamera!.Transform;
        var figure = GlobalManager.CreateTemplate(
            GlobalManager.sceneRoot, "models/figure/warrior",
            cameraTransform.TransformPoint(new Vector3(offset, -1, 14)),
            cameraTransform.Rotation * Rotations.FromEuler(0, 180, 0))!;
        figure.Name = ProbeObjectName;
        return figure;
    }

    private static void ClearProbes() =>
        DebugInfo.AllObjects().Where(static o => o.Name == ProbeObjectName).ToList()
            .ForEach(static o => EngineObject.Destroy(o));

    private static void ShowSkillArea()
    {
        if (FirstHero is { } hero
            && hero.GetCombatController().GetSkillProp(hero.GetActiveSkillController().activeSkillID) is { } skill)
            HeroEditorGizmos.Select(hero, skill);
    }

    private static void StartForestBattle()
    {
        StartBattle("combat_test", CreateSide(), CreateSide(), 180);

        static SceneObject CreateSide() =>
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

    private static void StartBattle(string stateName, SceneObject a, SceneObject b, int seconds, JsonTree? team = null)
    {
        var onOver = new XEventHandler(static e =>
        {
            if (e.eventName == "battle_over")
                CityMgr.instance.EnterCity();
        });
        GlobalManager.instance.StartBattle(stateName, JsonTree.Create(
            "battle_context", BattleContext.CreateBattleContext(a, b, BattleContext.ArenaPk, "", seconds, onOver),
            "a_team", team, "b_team", team));
    }
}
