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
        var period = player.RequirePeriod(Personal);
        return new JsonObject
        {
            ["section"] = Section(player.Tables, period.Number), ["rewardID"] = 1, ["scores"] = Score(player, period),
            ["endTime"] = period.End,
        };
    }

    /// <summary>Between two runs it tells of the last.</summary>
    public static JsonObject ExpeditionView(Player player)
    {
        var period = LastExpedition(player);
        return new JsonObject { ["cfg_key"] = OnlyRow, ["score"] = Score(player, period),
            ["act_end_time"] = period.End };
    }

    public static RankingQuery PersonalBoard(Player player)
    {
        var period = player.RequirePeriod(Personal);
        return Rankings.Board(player.Tx, Personal, period.Id, Best(player, period));
    }

    public static RankingQuery ExpeditionBoard(Player player)
    {
        var period = LastExpedition(player);
        return Rankings.Board(player.Tx, period.Name, period.Id, Best(player, period));
    }

    /// <summary>An open page follows its player's score.</summary>
    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        from view in ((string, string)[])[(Personal, "personActivityView.scores"),
            (Expedition, "expeditionActivityView.score")]
        where player.Tx.Calendar.Running(view.Item1) != null
        let run = Seen(player, player.Tx.Calendar.Running(view.Item1)!.Value)
        where Tasks(player, run).Any(task => isAsked(task.Deed))
        select (view.Item2, Score(player, run));

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (player.IsNpc)
            return;
        foreach (var period in Running(player)
            .Where(period => Tasks(player, period).Any(task => task.Counts(deed, target))))
            Reach(player, period);
    }

    /// <summary>Whenever he comes to the realm, what he has done at home counts there, too.</summary>
    public override void CatchUp(Player player)
    {
        if (player.IsNpc || !AncientRealm.Contains(player))
            return;
        foreach (var period in Running(player).Where(period => period.Name == Battlefield
            && Score(player, period) > Rankings.Score(player.Tx, period.Name, period.Id, player.Id)))
            Reach(player, period);
    }

    /// <summary>Pays the stages up to his score, and ranks him by it.</summary>
    private static void Reach(Player player, Period period)
    {
        var score = Score(player, period);
        var state = player.StateIn(period);
        Rankings.SubmitScore(player, period.Name, period, score, Best(player, period),
            period.Name == Personal ? nameof(AwardPersonal) : nameof(AwardExpedition));
        foreach (var stage in Stages(player, period).Skip(state.Int("paid")).TakeWhile(stage => stage.Target <= score))
        {
            state["paid"] = state.Int("paid") + 1;
            player.Award("letter_event_stage", stage.Reward, state.Int("paid"), "@word_" + period.Name);
            if (period.Name != Personal)
                player.CountDeed(Honours.Honour,
                    ExpeditionStages(player, period).Long($"{state.Int("paid")}.personal_score"));
        }
    }

    [Scheduled]
    private static void AwardPersonal(Transaction tx, string run) => EventExtensions.AwardBoard(
        tx, Personal, run,
        tx.Tables["personal_activity_rank"][$"{Section(tx.Tables, Period.Parse(run).Number)}"]);

    [Scheduled]
    private static void AwardExpedition(Transaction tx, string run)
    {
        var board = Period.Parse(run).Name;
        EventExtensions.AwardBoard(tx, board, run,
            tx.Tables[board == Battlefield ? Battlefield : "hero_expedition_rank"]);
    }

    /// <summary>Whoever is in the realm goes on with the expedition at home, too.</summary>
    private static IEnumerable<Period> Running(Player player) =>
        from name in (string[])[Personal, Expedition]
        where player.FinishedLevel(Player.CastleSlot) >= player.Tables["activity_calendar"].Int(name + ".unLockBuildLv")
        let run = player.Tx.Calendar.Running(name)
        where run != null
        from each in new HashSet<Period> { run.Value, Seen(player, run.Value) }
        select each;

    /// <summary>What a client shows where he is.</summary>
    private static Period Seen(Player player, Period period) =>
        period.Name == Expedition && AncientRealm.Contains(player) ? period with { Name = Battlefield } : period;

    private static Period LastExpedition(Player player) =>
        Seen(player, player.Tx.Calendar.Latest(Expedition) ?? throw new RefusalException("activity_notStart"));

    private static JsonNode? ExpeditionStages(Player player, Period period) =>
        player.Tables[period.Name == Battlefield ? "ancient_expedition_reward" : "hero_expedition_reward"][OnlyRow];

    private static long Section(GameTables tables, long round) =>
        (round - 1) % tables["personal_activity_reward"].Count + 1;

    private static JsonNode? Round(Player player, Period period) =>
        player.Tables["personal_activity_reward"].At($"{Section(player.Tables, period.Number)}.{OnlyRow}");

    private static IEnumerable<Goal> Tasks(Player player, Period period) =>
        (period.Name == Personal
            ? Round(player, period).At("type_show").Members().Select(static task => $"{task.Value}")
            : period.Name == Battlefield ? [.. s_expeditionTasks, "kill"] : s_expeditionTasks)
        .Select(task => Goal.Of(player.Tables, "score", task));

    private static long Score(Player player, Period period)
    {
        var tallies = (period.Name == Battlefield ? period with { Name = Expedition } : period).Id;
        return Tasks(player, period).Sum(task => task.Points(player, tallies));
    }

    private static long Best(Player player, Period period) => 3 * Stages(player, period).Last().Target;

    private static IEnumerable<(long Target, JsonNode? Reward)> Stages(Player player, Period period) =>
        period.Name == Personal
            ? Round(player, period).At("target").Amounts()
                .Select(stage => (stage.Amount, Round(player, period).At("reward_" + stage.Id)))
            : ExpeditionStages(player, period).Members()
                .Select(static stage => (stage.Value.Long("target"), stage.Value.At("reward")));
}
