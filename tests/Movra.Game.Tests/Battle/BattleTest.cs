namespace Movra.Game.Tests.Battle;

/// <summary>Base class of tests in which two teams fight in a real scene, with the game's own tables.</summary>
public abstract class BattleTest : GameTest
{
    protected const float FrameSeconds = 1 / 30f;

    private readonly List<SceneObject> _sides = [];

    protected BattleState Battle => Game.currentBattleState!;

    /// <summary>The report of the last battle, or null until it has ended.</summary>
    protected JsonTree? Report { get; set; }

    protected IEnumerable<string> LoggedErrors =>
        Logged.Where(line => line.Kind is LogSeverity.Error or LogSeverity.Exception).Select(line => line.Text);

    protected static JsonTree CreateHeroes(params IEnumerable<string> ids)
    {
        var heroes = new JsonTree();
        foreach (var id in ids)
            heroes[id] = JsonTree.Create(
                "id", id, "lv", 5, "star", 1, "quality", 1, "hero_pos", -1,
                "skills", JsonTree.Create(id + "_5", 1, id + "_3", 1));
        return JsonTree.Create("heros", heroes);
    }

    protected static JsonTree CreateMonsters(string spawn) =>
        BattleHelper.InitLevelPkData(JsonTree.Create("spawn_id", spawn), 5);

    /// <summary>Loads a battle and stops before its first step.</summary>
    protected void LoadBattle(JsonTree sideA, JsonTree sideB, uint seed = 7, int seconds = 120, JsonTree? inputs = null,
        string state = "arena")
    {
        StartLoading(sideA, sideB, seed, seconds, inputs, state, "battle_forest");
        RunUntil(() => Battle.isStartOK);
    }

    protected void StartLoading(JsonTree sideA, JsonTree sideB, uint seed, int seconds, JsonTree? inputs, string state,
        string scene)
    {
        _sides.ForEach(side => EngineObject.Destroy(side));
        _sides.Clear();
        _sides.AddRange(
            new[] { sideA, sideB }.Select(side => ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, side)));
        Report = null;
        Game.StartBattle(state, JsonTree.Create("battle_context", BattleContext.CreateBattleContext(
            _sides[0], _sides[1], BattleContext.ArenaPk, scene, seconds, new XEventHandler(e => Report = e.ps),
            randomSeed: seed, userInput: inputs)));
    }

    /// <summary>
    /// Plays the battle to its end and returns its report. Without a frame length, the battle is calculated without
    /// graphics, as fast as possible.
    /// </summary>
    protected JsonTree PlayToEnd(float? frameSeconds = null)
    {
        BattleMgr.instance.SetIsNoGraphics(frameSeconds is null);
        RunUntil(() => Report is not null, frameSeconds ?? 0.1f);
        return Report!;
    }

    protected void RunUntil(Func<bool> condition, float frameSeconds = FrameSeconds)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalMinutes < 3,
                "timed out with these errors: " + string.Join('\n', LoggedErrors.Distinct().Take(5)));
            Host.RunFrame(frameSeconds);
        }
    }
}
