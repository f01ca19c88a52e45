using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The kingdom's festival, which consists of several activities. Each activity has a ranking and a row in the table
/// "kingdom_activity", which names the deed to count and has goals with rewards.
/// </summary>
internal sealed class KingdomActivities : Feature
{
    public const string Event = "OPEN_DAY";

    private const string Table = "kingdom_activity";

    public static JsonObject View(Player lord) =>
        lord.Tx.Calendar.Running(Event) is not { } period ? [] : new JsonObject
    {
        ["period"] = lord.Tables[Table].ToJsonObject(static row => row.Key, row =>
        {
            var activity = row.Value!.DeepClone();
            (activity["activity_id"], activity["open_status"], activity["begin_time"], activity["end_time"]) =
                (row.Key, 1, period.Start, period.End);
            return activity;
        }),
        ["userActivityData"] = lord.Tables[Table].ToJsonObject(
            static row => row.Key, row => new JsonObject { ["index_arr"] = Goals(lord, period, row.Key, "hasNum") }),
    };

    public static void Claim(Player lord, string id, string index)
    {
        var period = lord.RequirePeriod(Event);
        var goal = lord.Tables[Table].Tree($"{id}.level.{index}");
        lord.StateIn(period)
            .MarkTaken($"taken.{id}.{index}", goal != null && Progress(lord, period, id) >= goal.Long("goalnum"));
        lord.Gain(goal!["reward"]);
    }

    public static RankingQuery BoardOf(Player lord, string id) => lord.Tables[Table].ContainsKey(id)
        ? Rankings.GetCurrentBoard(lord.Tx, Event + id, lord.RequirePeriod(Event), BestNpcScore(lord, id))
        : throw RefusalException.Impossible();

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (View(player) is { Count: > 0 } view)
            data["kingdomActivity"] = view;
    }

    public override void CatchUp(Player player)
    {
        if (player.Tx.Calendar.Latest(Event) is { } period)
            player.SendUnclaimed(period, () => from row in player.Tables[Table]
                from goal in row.Value.At("level").Members()
                where player.StateIn(period).Int($"taken.{row.Key}.{goal.Key}") == 0
                    && Progress(player, period, row.Key) >= goal.Value.Long("goalnum")
                select goal.Value!["reward"]);
    }

    public override IEnumerable<long> EndTimes(Player player) => [player.Tx.Calendar.Running(Event)?.End ?? 0];

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (player.IsNpc
            || player.Tables[Table].FirstOrDefault(row => row.Value.Text("deed") == deed).Key is not { } id
            || player.Tx.Calendar.Running(Event) is not { } period)
            return;
        Rankings.SubmitScore(player, Event + id, period, Progress(player, period, id), BestNpcScore(player, id),
            nameof(AwardFestival));
        player.Tx.Pushes.ToPlayer(
            player.Id, AckKingdomActivityData, new JsonObject { ["list"] = Goals(player, period, id, "hasnum") });
    }

    private static long Progress(Player lord, Period period, string id) =>
        lord.GetTally(lord.Tables[Table].Text(id + ".deed"), "", period.Id);

    private static long BestNpcScore(Player lord, string id) =>
        2 * lord.Tables[Table].At(id + ".level").Members().Last().Value.Long("goalnum");

    /// <param name="progressField">The name of the field that contains the progress: "hasNum" in the player's data,
    /// "hasnum" in the socket message.</param>
    private static JsonArray Goals(Player lord, Period period, string id, string progressField) =>
    [
        .. from goal in lord.Tables[Table].At(id + ".level").Members()
           let taken = lord.StateIn(period).Int($"taken.{id}.{goal.Key}")
           let current = Progress(lord, period, id)
           select new JsonObject
           {
               ["activityId"] = int.Parse(id), ["index"] = int.Parse(goal.Key), [progressField] = current,
               ["status"] = taken,
               ["can"] = taken == 0 && current >= goal.Value.Long("goalnum") ? 1 : 0,
           },
    ];

    [Scheduled]
    private static void AwardFestival(Transaction tx, string periodId)
    {
        foreach (var (id, row) in tx.Tables[Table])
            EventExtensions.AwardRanking(
                tx, Event + id, periodId, tx.Tables["kingdom_activity_rank"][id], row.Text("name_key"));
    }
}
