using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The personal event and the expedition: deeds bring points, each stage is paid as it is reached, the ranking at the
/// end. In the ancient realm there is a second expedition, with a score, stages and a ranking of its own.
/// </summary>
internal sealed class ScoreEvents : Feature
{
    public const string Personal = "PERSONAL_ACTIVITY", Expedition = "EXPEDITION";

    private const string OnlyRow = "1";

    /// <summary>The expedition in the realm, by the table of its prizes.</summary>
    private const string Battlefield = "ancient_expedition_rank";

    private static readonly string[] s_expeditionTasks = ["hunt", "lair", "campaign"];

    public static JsonObject PersonalView(Player player)
    {
        var run = player.InEvent(Personal);
        return new JsonObject
        {
            ["section"] = Section(player.Tables, run.Number), ["rewardID"] = 1, ["scores"] = Score(player, run),
            ["endTime"] = run.End,
        };
    }

    /// <summary>Between two runs it tells of the last.</summary>
    public static JsonObject ExpeditionView(Player player)
    {
        var run = LastExpedition(player);
        return new JsonObject { ["cfg_key"] = OnlyRow, ["score"] = Score(player, run), ["act_end_time"] = run.End };
    }

    public static Ranking PersonalBoard(Player player)
    {
        var run = player.InEvent(Personal);
        return Rankings.Board(player.Turn, Personal, run.Id, Best(player, run));
    }

    public static Ranking ExpeditionBoard(Player player)
    {
        var run = LastExpedition(player);
        return Rankings.Board(player.Turn, run.Name, run.Id, Best(player, run));
    }

    /// <summary>An open page follows its player's score.</summary>
    public override IEnumerable<(string Path, long Count)> Counts(Player player, Predicate<string> isAsked) =>
        from view in ((string, string)[])[(Personal, "personActivityView.scores"),
            (Expedition, "expeditionActivityView.score")]
        where player.Turn.Calendar.Running(view.Item1) != null
        let run = Seen(player, player.Turn.Calendar.Running(view.Item1)!.Value)
        where Tasks(player, run).Any(task => isAsked(task.Deed))
        select (view.Item2, Score(player, run));

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (player.IsSeeded)
            return;
        foreach (var run in Running(player).Where(run => Tasks(player, run).Any(task => task.Counts(deed, target))))
            Reach(player, run);
    }

    /// <summary>Whenever he comes to the realm, what he has done at home counts there, too.</summary>
    public override void CatchUp(Player player)
    {
        if (player.IsSeeded || !AncientRealm.Holds(player))
            return;
        foreach (var run in Running(player).Where(run => run.Name == Battlefield
            && Score(player, run) > Rankings.Score(player.Turn, run.Name, run.Id, player.Id)))
            Reach(player, run);
    }

    /// <summary>Pays the stages up to his score, and ranks him by it.</summary>
    private static void Reach(Player player, Period run)
    {
        var score = Score(player, run);
        var state = player.StateIn(run);
        Rankings.Enter(player, run.Name, run, score, Best(player, run),
            run.Name == Personal ? nameof(AwardPersonal) : nameof(AwardExpedition));
        foreach (var stage in Stages(player, run).Skip(state.Int("paid")).TakeWhile(stage => stage.Target <= score))
        {
            state["paid"] = state.Int("paid") + 1;
            player.Award("letter_event_stage", stage.Reward, state.Int("paid"), "@word_" + run.Name);
            if (run.Name != Personal)
                player.Did(Honours.Honour, ExpeditionStages(player, run).Number($"{state.Int("paid")}.personal_score"));
        }
    }

    [Due]
    private static void AwardPersonal(Turn turn, string run) => Prizes.AwardBoard(
        turn, Personal, run,
        turn.Tables["personal_activity_rank"][$"{Section(turn.Tables, Period.Parse(run).Number)}"]);

    [Due]
    private static void AwardExpedition(Turn turn, string run)
    {
        var board = Period.Parse(run).Name;
        Prizes.AwardBoard(turn, board, run, turn.Tables[board == Battlefield ? Battlefield : "hero_expedition_rank"]);
    }

    /// <summary>Whoever is in the realm goes on with the expedition at home, too.</summary>
    private static IEnumerable<Period> Running(Player player) =>
        from name in (string[])[Personal, Expedition]
        where player.FinishedLevel(Player.Castle) >= player.Tables["activity_calendar"].Int(name + ".unLockBuildLv")
        let run = player.Turn.Calendar.Running(name)
        where run != null
        from each in new HashSet<Period> { run.Value, Seen(player, run.Value) }
        select each;

    /// <summary>What a client shows where he is.</summary>
    private static Period Seen(Player player, Period run) =>
        run.Name == Expedition && AncientRealm.Holds(player) ? run with { Name = Battlefield } : run;

    private static Period LastExpedition(Player player) =>
        Seen(player, player.Turn.Calendar.Latest(Expedition) ?? throw new Refusal("activity_notStart"));

    private static JsonNode? ExpeditionStages(Player player, Period run) =>
        player.Tables[run.Name == Battlefield ? "ancient_expedition_reward" : "hero_expedition_reward"][OnlyRow];

    private static long Section(GameTables tables, long round) =>
        (round - 1) % tables["personal_activity_reward"].Count + 1;

    private static JsonNode? Round(Player player, Period run) =>
        player.Tables["personal_activity_reward"].At($"{Section(player.Tables, run.Number)}.{OnlyRow}");

    private static IEnumerable<Goal> Tasks(Player player, Period run) =>
        (run.Name == Personal ? Round(player, run).At("type_show").Members().Select(static task => $"{task.Value}")
            : run.Name == Battlefield ? [.. s_expeditionTasks, "kill"] : s_expeditionTasks)
        .Select(task => Goal.Of(player.Tables, "score", task));

    private static long Score(Player player, Period run)
    {
        var tallies = (run.Name == Battlefield ? run with { Name = Expedition } : run).Id;
        return Tasks(player, run).Sum(task => task.Points(player, tallies));
    }

    private static long Best(Player player, Period run) => 3 * Stages(player, run).Last().Target;

    private static IEnumerable<(long Target, JsonNode? Reward)> Stages(Player player, Period run) =>
        run.Name == Personal
            ? Round(player, run).At("target").Amounts()
                .Select(stage => (stage.Amount, Round(player, run).At("reward_" + stage.Id)))
            : ExpeditionStages(player, run).Members()
                .Select(static stage => (stage.Value.Number("target"), stage.Value.At("reward")));
}
