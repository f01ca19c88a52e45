using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The personal event and the expedition. Deeds earn points. Stages are rewarded as soon as they are reached, the
/// ranking at the end. The ancient realm has a second expedition with its own score, stages and ranking.
/// </summary>
internal sealed class ScoreEvents : Feature
{
    public const string Personal = "PERSONAL_ACTIVITY", Expedition = "EXPEDITION";

    private const string OnlyRow = "1";

    /// <summary>The name of the ancient realm's expedition, and of the table with the prizes of its ranking.</summary>
    private const string AncientExpedition = "ancient_expedition_rank";

    private static readonly string[] s_expeditionTasks = ["hunt", "lair", "campaign"];

    public static JsonObject PersonalView(Player player)
    {
        var period = player.RequirePeriod(Personal);
        return new JsonObject
        {
            ["section"] = PersonalSection(player.Tables, period.Number),
            ["rewardID"] = 1, ["scores"] = Score(player, period),
            ["endTime"] = period.End,
        };
    }

    /// <summary>Returns the current expedition or, if none is running, the last one.</summary>
    public static JsonObject ExpeditionView(Player player)
    {
        var period = LatestExpedition(player);
        return new JsonObject { ["cfg_key"] = OnlyRow, ["score"] = Score(player, period),
            ["act_end_time"] = period.End };
    }

    public static RankingQuery PersonalBoard(Player player)
    {
        var period = player.RequirePeriod(Personal);
        return Rankings.GetCurrentBoard(player.Tx, Personal, period, BestNpcScore(player, period));
    }

    public static RankingQuery ExpeditionBoard(Player player)
    {
        var period = LatestExpedition(player);
        return Rankings.GetCurrentBoard(player.Tx, period.Name, period, BestNpcScore(player, period));
    }

    /// <summary>Returns the player's scores, so that his client can update its open screens.</summary>
    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        from view in ((string, string)[])[(Personal, "personActivityView.scores"),
            (Expedition, "expeditionActivityView.score")]
        where player.Tx.Calendar.Running(view.Item1) != null
        let period = ShownPeriod(player, player.Tx.Calendar.Running(view.Item1)!.Value)
        where GoalsOf(player, period).Any(task => isAsked(task.Deed))
        select (view.Item2, Score(player, period));

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (player.IsNpc)
            return;
        foreach (var period in RunningPeriods(player)
            .Where(period => GoalsOf(player, period).Any(task => task.Matches(deed, target))))
            ApplyScore(player, period);
    }

    /// <summary>
    /// Adds a player who has come to the ancient realm to its expedition, because his deeds at home count there too.
    /// </summary>
    public override void CatchUp(Player player)
    {
        if (player.IsNpc || !AncientRealm.Contains(player))
            return;
        foreach (var period in RunningPeriods(player).Where(period => period.Name == AncientExpedition
            && Score(player, period) > Rankings.ScoreOf(player.Tx, period.Name, period.Id, player.Id)))
            ApplyScore(player, period);
    }

    /// <summary>Gives the rewards of the stages up to the player's score, and updates his rank.</summary>
    private static void ApplyScore(Player player, Period period)
    {
        var score = Score(player, period);
        var state = player.StateIn(period);
        Rankings.SubmitScore(player, period.Name, period, score, BestNpcScore(player, period),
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
    private static void AwardPersonal(Transaction tx, string periodId) => EventExtensions.AwardRanking(
        tx, Personal, periodId,
        tx.Tables["personal_activity_rank"][$"{PersonalSection(tx.Tables, Period.Parse(periodId).Number)}"]);

    [Scheduled]
    private static void AwardExpedition(Transaction tx, string periodId)
    {
        var board = Period.Parse(periodId).Name;
        EventExtensions.AwardRanking(tx, board, periodId,
            tx.Tables[board == AncientExpedition ? AncientExpedition : "hero_expedition_rank"]);
    }

    /// <summary>
    /// Returns the periods in which the player's deeds count. In the ancient realm, both expeditions are among them.
    /// </summary>
    private static IEnumerable<Period> RunningPeriods(Player player) =>
        from name in (string[])[Personal, Expedition]
        where player.FinishedLevel(Player.CastleSlot) >= player.Tables["activity_calendar"].Int(name + ".unLockBuildLv")
        let period = player.Tx.Calendar.Running(name)
        where period != null
        from each in new HashSet<Period> { period.Value, ShownPeriod(player, period.Value) }
        select each;

    /// <summary>
    /// Returns the period that the player's client shows. In the ancient realm, that is the realm's own expedition.
    /// </summary>
    private static Period ShownPeriod(Player player, Period period) =>
        period.Name == Expedition && AncientRealm.Contains(player) ? period with { Name = AncientExpedition } : period;

    private static Period LatestExpedition(Player player) =>
        ShownPeriod(player, player.Tx.Calendar.Latest(Expedition) ?? throw new RefusalException("activity_notStart"));

    private static JsonNode? ExpeditionStages(Player player, Period period) =>
        player.Tables[period.Name == AncientExpedition
            ? "ancient_expedition_reward" : "hero_expedition_reward"][OnlyRow];

    private static long PersonalSection(GameTables tables, long periodNumber) =>
        (periodNumber - 1) % tables["personal_activity_reward"].Count + 1;

    private static JsonNode? PersonalRow(Player player, Period period) =>
        player.Tables["personal_activity_reward"].At($"{PersonalSection(player.Tables, period.Number)}.{OnlyRow}");

    private static IEnumerable<Goal> GoalsOf(Player player, Period period) =>
        (period.Name == Personal
            ? PersonalRow(player, period).At("type_show").Members().Select(static task => $"{task.Value}")
            : period.Name == AncientExpedition ? [.. s_expeditionTasks, "kill"] : s_expeditionTasks)
        .Select(task => Goal.Of(player.Tables, "score", task));

    private static long Score(Player player, Period period)
    {
        var tallyPeriodId = (period.Name == AncientExpedition ? period with { Name = Expedition } : period).Id;
        return GoalsOf(player, period).Sum(task => task.Points(player, tallyPeriodId));
    }

    private static long BestNpcScore(Player player, Period period) => 3 * Stages(player, period).Last().Target;

    private static IEnumerable<(long Target, JsonNode? Reward)> Stages(Player player, Period period) =>
        period.Name == Personal
            ? PersonalRow(player, period).At("target").Amounts()
                .Select(stage => (stage.Amount, PersonalRow(player, period).At("reward_" + stage.Id)))
            : ExpeditionStages(player, period).Members()
                .Select(static stage => (stage.Value.Long("target"), stage.Value.At("reward")));
}
