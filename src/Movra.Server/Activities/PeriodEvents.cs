using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The rows of "daily_activity": goals that count one deed, with a store or a ranking, and the lucky wheel.
/// </summary>
internal sealed class PeriodEvents : Feature
{
    public const string Wheel = "10", Board = "period";

    private const string Prefix = "daily_activity_", Spin = "spin";

    public static bool Is(Period run) => run.Name.StartsWith(Prefix, StringComparison.Ordinal);

    public static Period RunOf(Player player, string id) => player.InEvent(Prefix + id);

    public static Ranking BoardOf(Player player, string id) => Rankings.Board(
        player.Turn, Board, (player.Turn.Calendar.Latest(Prefix + id) ?? throw Refusal.Impossible()).Id,
        RowOf(player, id).Number("best"));

    public static JsonObject View(Player player)
    {
        var (periods, players) = (new JsonArray(), new JsonArray());
        foreach (var (id, run) in Running(player))
        {
            var row = player.Tables["daily_activity"].CopyOf(id);
            (row["activity_id"], row["open_status"], row["kid"]) = (id, 1, player.Place.Kingdom);
            row["period"] = new JsonObject { ["start_time"] = run.Start, ["end_time"] = run.End };
            periods.Add(row);
            players.Add(new JsonObject
            {
                ["activityId"] = id, ["index_arr"] = Goals(player, id, run, "hasNum"),
                ["lastNum"] = row.Number("spins") - Progress(player, id, run),
            });
        }
        return new JsonObject { ["periodActivityData"] = periods, ["userActivityData"] = players };
    }

    public static void Claim(Player player, string id, int index)
    {
        var run = RunOf(player, id);
        var goal = RowOf(player, id).At($"level.{index}") ?? throw Refusal.Impossible();
        player.StateIn(run).TakeOnce($"taken.{index}", Progress(player, id, run) >= goal.Number("goalnum"));
        player.Gain(goal["reward"]);
    }

    public static JsonObject Store(Player player, string id) => new()
    {
        ["store_item"] = "AC",
        ["list"] = player.Tables["activity_store"].DeepClone(),
        ["hadBuyNum"] = new JsonObject { ["buy_num"] = StoreState(player, id).CopyOf("bought") },
    };

    public static void Buy(Player player, string id, string index, int count)
    {
        var offer = player.Tables["activity_store"][index] ?? throw Refusal.Impossible();
        StoreState(player, id).CountPurchase("bought." + index, count, offer.Number("limit"));
        player.Change(offer.Text("consume_item_id"), -offer.Number("consume_item_num") * count);
        player.Change(offer.Text("item_id"), offer.Number("item_num") * count);
    }

    /// <summary>A single spin is free the first time and cheaper the second.</summary>
    public static void SpinWheel(Player player, int count, JsonObject reply)
    {
        var spins = Progress(player, Wheel, RunOf(player, Wheel));
        var rules = player.Tables["kelda_rule"];
        var left = RowOf(player, Wheel).Number("spins") - spins - count;
        reply["lastNum"] = left >= 0 ? left : throw new Refusal("time_rest_insuffit");
        player.Change("D",
            -(count > 1 || spins > 1 ? count * rules.Number("turntable_cost") : spins * rules.Number("second_cost")));
        for (var i = 0; i < count; i++)
        {
            var slot = player.Turn.Dice.DrawKey(player.Tables["turntable"]);
            reply.Set("IDs." + slot, reply.Int("IDs." + slot) + 1);
            player.Gain(player.Tables["turntable"].At(slot + ".reward"));
        }
        player.Did(Spin, count);
    }

    public override void AddLoginData(Player player, JsonObject data) => data["dailyActivity"] = View(player);

    public override void CatchUp(Player player)
    {
        foreach (var (id, row) in player.Tables["daily_activity"])
            if (player.Turn.Calendar.Latest(Prefix + id) is { } run)
                player.SendUnclaimed(run, () => from goal in row.At("level").Members()
                    where player.StateIn(run).Int("taken." + goal.Key) == 0
                        && Progress(player, id, run) >= goal.Value.Number("goalnum")
                    select goal.Value!["reward"]);
    }

    public override IEnumerable<long> Ends(Player player) => Running(player).Select(static open => open.Run.End);

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        foreach (var (id, run) in Running(player)
            .Where(open => Goal.Of(player.Tables, "period", open.Id).Counts(deed, target)))
        {
            player.Turn.Pushes.ToPlayer(player.Id, AckDailyActivityData,
                new JsonObject { ["list"] = Goals(player, id, run, "hasnum") });
            if (RowOf(player, id).Int("rank_open") == 1)
                Rankings.Enter(player, Board, run, Progress(player, id, run), RowOf(player, id).Number("best"),
                    nameof(AwardPeriodEvent));
        }
    }

    [Due]
    private static void AwardPeriodEvent(Turn turn, string run) => Prizes.AwardBoard(
        turn, Board, run, turn.Tables["daily_activity_rank"][Period.Parse(run).Name[Prefix.Length..]]);

    private static JsonNode? RowOf(Player player, string id) => player.Tables["daily_activity"][id];

    private static JsonObject StoreState(Player player, string id) =>
        RowOf(player, id).Int("store_open") == 1 ? player.StateIn(RunOf(player, id)) : throw Refusal.Impossible();

    private static IEnumerable<(string Id, Period Run)> Running(Player player) =>
        player.Turn.Calendar.AllRunning().Where(Is).Select(static run => (run.Name[Prefix.Length..], run));

    private static long Progress(Player player, string id, Period run) =>
        Goal.Of(player.Tables, "period", id).Progress(player, run.Id);

    /// <param name="count">The key of the progress, which is spelled differently on the socket.</param>
    private static JsonArray Goals(Player player, string id, Period run, string count) =>
        [.. RowOf(player, id).At("level").Members().Select(goal =>
    {
        var progress = Progress(player, id, run);
        var status = player.StateIn(run).Int("taken." + goal.Key);
        return new JsonObject
        {
            ["activityId"] = int.Parse(id), ["index"] = goal.Value.Int("index"), [count] = progress,
            ["status"] = status, ["can"] = status == 0 && progress >= goal.Value.Number("goalnum") ? 1 : 0,
        };
    })];
}
