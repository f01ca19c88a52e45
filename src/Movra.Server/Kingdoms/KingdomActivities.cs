using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>The kingdom's festival: for each row of "kingdom_activity" a deed, goals to claim and a ranking.</summary>
internal sealed class KingdomActivities : Feature
{
    public const string Event = "OPEN_DAY";

    private const string Table = "kingdom_activity";

    public static JsonObject View(Player lord) => lord.Turn.Calendar.Running(Event) is not { } run ? [] : new JsonObject
    {
        ["period"] = lord.Tables[Table].Keyed(static row => row.Key, row =>
        {
            var period = row.Value!.DeepClone();
            (period["activity_id"], period["open_status"], period["begin_time"], period["end_time"]) =
                (row.Key, 1, run.Start, run.End);
            return period;
        }),
        ["userActivityData"] = lord.Tables[Table].Keyed(
            static row => row.Key, row => new JsonObject { ["index_arr"] = Goals(lord, run, row.Key, "hasNum") }),
    };

    public static void Claim(Player lord, string id, string index)
    {
        var run = lord.InEvent(Event);
        var goal = lord.Tables[Table].Tree($"{id}.level.{index}");
        lord.StateIn(run)
            .TakeOnce($"taken.{id}.{index}", goal != null && Progress(lord, run, id) >= goal.Number("goalnum"));
        lord.Gain(goal!["reward"]);
    }

    public static Ranking BoardOf(Player lord, string id) => lord.Tables[Table].ContainsKey(id)
        ? Rankings.Board(lord.Turn, Event + id, lord.InEvent(Event).Id, Best(lord, id))
        : throw Refusal.Impossible();

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (View(player) is { Count: > 0 } view)
            data["kingdomActivity"] = view;
    }

    public override void CatchUp(Player player)
    {
        if (player.Turn.Calendar.Latest(Event) is { } run)
            player.SendUnclaimed(run, () => from row in player.Tables[Table]
                from goal in row.Value.At("level").Members()
                where player.StateIn(run).Int($"taken.{row.Key}.{goal.Key}") == 0
                    && Progress(player, run, row.Key) >= goal.Value.Number("goalnum")
                select goal.Value!["reward"]);
    }

    public override IEnumerable<long> Ends(Player player) => [player.Turn.Calendar.Running(Event)?.End ?? 0];

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (player.IsSeeded
            || player.Tables[Table].FirstOrDefault(row => row.Value.Text("deed") == deed).Key is not { } id
            || player.Turn.Calendar.Running(Event) is not { } run)
            return;
        Rankings.Enter(player, Event + id, run, Progress(player, run, id), Best(player, id), nameof(AwardFestival));
        player.Turn.Pushes.ToPlayer(
            player.Id, AckKingdomActivityData, new JsonObject { ["list"] = Goals(player, run, id, "hasnum") });
    }

    private static long Progress(Player lord, Period run, string id) =>
        lord.Tally(lord.Tables[Table].Text(id + ".deed"), "", run.Id);

    private static long Best(Player lord, string id) =>
        2 * lord.Tables[Table].At(id + ".level").Members().Last().Value.Number("goalnum");

    /// <param name="progress">Its name: the store and the message spell it differently.</param>
    private static JsonArray Goals(Player lord, Period run, string id, string progress) =>
    [
        .. from goal in lord.Tables[Table].At(id + ".level").Members()
           let taken = lord.StateIn(run).Int($"taken.{id}.{goal.Key}")
           let have = Progress(lord, run, id)
           select new JsonObject
           {
               ["activityId"] = int.Parse(id), ["index"] = int.Parse(goal.Key), [progress] = have, ["status"] = taken,
               ["can"] = taken == 0 && have >= goal.Value.Number("goalnum") ? 1 : 0,
           },
    ];

    [Due]
    private static void AwardFestival(Turn turn, string run)
    {
        foreach (var (id, row) in turn.Tables[Table])
            Prizes.AwardBoard(
                turn, Event + id, run, turn.Tables["kingdom_activity_rank"][id], row.Text("name_key"));
    }
}
