using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The personal event and the expedition: deeds bring points, each stage is paid as it is reached, the ranking at the
/// end.
/// </summary>
internal sealed class ScoreEvents : Feature
{
    public const string Personal = "PERSONAL_ACTIVITY", Expedition = "EXPEDITION";

    private const string OnlyRow = "1";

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
        return Rankings.Board(player.Turn, Expedition, run.Id, Best(player, run));
    }

    /// <summary>An open page follows its player's score.</summary>
    public override IEnumerable<(string Path, long Count)> Counts(Player player, Predicate<string> isAsked) =>
        from view in ((string, string)[])[(Personal, "personActivityView.scores"),
            (Expedition, "expeditionActivityView.score")]
        let run = player.Turn.Calendar.Running(view.Item1)
        where run != null && Tasks(player, run.Value).Any(task => isAsked(task.Deed))
        select (view.Item2, Score(player, run.Value));

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        foreach (var name in (string[])[Personal, Expedition])
        {
            if (player.IsSeeded || player.Turn.Calendar.Running(name) is not { } run
                || !Tasks(player, run).Any(task => task.Counts(deed, target))
                || player.FinishedLevel(Player.Castle) < player.Tables["activity_calendar"].Int(
                    name + ".unLockBuildLv"))
                continue;
            var score = Score(player, run);
            var state = player.StateIn(run);
            Rankings.Enter(player, name, run, score, Best(player, run),
                name == Personal ? nameof(AwardPersonal) : nameof(AwardExpedition));
            foreach (var stage in Stages(player, run).Skip(state.Int("paid")).TakeWhile(stage => stage.Target <= score))
            {
                state["paid"] = state.Int("paid") + 1;
                player.Award("letter_event_stage", stage.Reward, state.Int("paid"));
                if (name == Expedition)
                    player.Did(Honours.Honour, ExpeditionStages(player).Number($"{state.Int("paid")}.personal_score"));
            }
        }
    }

    [Due]
    private static void AwardPersonal(Turn turn, string run) => Prizes.AwardBoard(
        turn, Personal, run,
        turn.Tables["personal_activity_rank"][$"{Section(turn.Tables, Period.Parse(run).Number)}"]);

    [Due]
    private static void AwardExpedition(Turn turn, string run) => Prizes.AwardBoard(
        turn, Expedition, run,
        lord => turn.Tables[AncientRealm.Holds(lord) ? "ancient_expedition_rank" : "hero_expedition_rank"]);

    private static Period LastExpedition(Player player) =>
        player.Turn.Calendar.Latest(Expedition) ?? throw new Refusal("activity_notStart");

    private static JsonNode? ExpeditionStages(Player player) =>
        player.Tables[AncientRealm.Holds(player) ? "ancient_expedition_reward" : "hero_expedition_reward"][OnlyRow];

    private static long Section(GameTables tables, long round) =>
        (round - 1) % tables["personal_activity_reward"].Count + 1;

    private static JsonNode? Round(Player player, Period run) =>
        player.Tables["personal_activity_reward"].At($"{Section(player.Tables, run.Number)}.{OnlyRow}");

    private static IEnumerable<Goal> Tasks(Player player, Period run) =>
        (run.Name == Personal ? Round(player, run).At("type_show").Members().Select(static task => $"{task.Value}")
            : AncientRealm.Holds(player) ? [.. s_expeditionTasks, "kill"] : s_expeditionTasks)
        .Select(task => Goal.Of(player.Tables, "score", task));

    private static long Score(Player player, Period run) => Tasks(player, run).Sum(task => task.Points(player, run.Id));

    private static long Best(Player player, Period run) => 3 * Stages(player, run).Last().Target;

    private static IEnumerable<(long Target, JsonNode? Reward)> Stages(Player player, Period run) =>
        run.Name == Personal
            ? Round(player, run).At("target").Amounts()
                .Select(stage => (stage.Amount, Round(player, run).At("reward_" + stage.Id)))
            : ExpeditionStages(player).Members()
                .Select(static stage => (stage.Value.Number("target"), stage.Value.At("reward")));
}
