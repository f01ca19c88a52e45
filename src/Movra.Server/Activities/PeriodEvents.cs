using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The events in "daily_activity": the lucky wheel, and events in which players repeat one kind of deed to reach goals.
/// Some have a store or a ranking.
/// </summary>
internal sealed class PeriodEvents : Feature
{
    public const string WheelId = "10", BoardName = "period";

    private const string Prefix = "daily_activity_", SpinDeed = "spin";

    public static bool IsPeriodEvent(Period period) => period.Name.StartsWith(Prefix, StringComparison.Ordinal);

    public static Period PeriodOf(Player player, string id) => player.RequirePeriod(Prefix + id);

    public static RankingQuery BoardOf(Player player, string id) => Rankings.GetCurrentBoard(
        player.Tx, BoardName, player.Tx.Calendar.Latest(Prefix + id) ?? throw RefusalException.Impossible(),
        RowOf(player, id).Long("best"));

    public static JsonObject View(Player player)
    {
        var (periods, playerStates) = (new JsonArray(), new JsonArray());
        foreach (var (id, period) in RunningPeriods(player))
        {
            var row = player.Tables["daily_activity"].CopyOf(id);
            (row["activity_id"], row["open_status"], row["kid"]) = (id, 1, player.Place.Kingdom);
            row["period"] = new JsonObject { ["start_time"] = period.Start, ["end_time"] = period.End };
            periods.Add(row);
            playerStates.Add(new JsonObject
            {
                ["activityId"] = id, ["index_arr"] = DescribeGoals(player, id, period, "hasNum"),
                ["lastNum"] = row.Long("spins") - Progress(player, id, period),
            });
        }
        return new JsonObject { ["periodActivityData"] = periods, ["userActivityData"] = playerStates };
    }

    public static void Claim(Player player, string id, int index)
    {
        var period = PeriodOf(player, id);
        var goal = RowOf(player, id).At($"level.{index}") ?? throw RefusalException.Impossible();
        player.StateIn(period).MarkTaken($"taken.{index}", Progress(player, id, period) >= goal.Long("goalnum"));
        player.Gain(goal["reward"]);
    }

    public static JsonObject GetStore(Player player, string id) => new()
    {
        ["store_item"] = "AC",
        ["list"] = player.Tables["activity_store"].DeepClone(),
        ["hadBuyNum"] = new JsonObject { ["buy_num"] = StoreState(player, id).CopyOf("bought") },
    };

    public static void Buy(Player player, string id, string index, int count)
    {
        var offer = player.Tables["activity_store"][index] ?? throw RefusalException.Impossible();
        StoreState(player, id).CountPurchase("bought." + index, count, offer.Long("limit"));
        player.ChangeGoods(offer.Text("consume_item_id"), -offer.Long("consume_item_num") * count);
        player.ChangeGoods(offer.Text("item_id"), offer.Long("item_num") * count);
    }

    /// <summary>
    /// Spins the wheel. The first spin in a period is free and the second is cheaper, unless the player spins several
    /// times at once.
    /// </summary>
    public static void SpinWheel(Player player, int count, JsonObject reply)
    {
        var spins = Progress(player, WheelId, PeriodOf(player, WheelId));
        var rules = player.Tables["kelda_rule"];
        var spinsLeft = RowOf(player, WheelId).Long("spins") - spins - count;
        reply["lastNum"] = spinsLeft >= 0 ? spinsLeft : throw new RefusalException("time_rest_insuffit");
        player.ChangeGoods("D",
            -(count > 1 || spins > 1 ? count * rules.Long("turntable_cost") : spins * rules.Long("second_cost")));
        for (var i = 0; i < count; i++)
        {
            var slot = player.Tx.Random.DrawKey(player.Tables["turntable"]);
            reply.Set("IDs." + slot, reply.Int("IDs." + slot) + 1);
            player.Gain(player.Tables["turntable"].At(slot + ".reward"));
        }
        player.CountDeed(SpinDeed, count);
    }

    public override void AddLoginData(Player player, JsonObject data) => data["dailyActivity"] = View(player);

    public override void CatchUp(Player player)
    {
        foreach (var (id, row) in player.Tables["daily_activity"])
            if (player.Tx.Calendar.Latest(Prefix + id) is { } period)
                player.SendUnclaimed(period, () => from goal in row.At("level").Members()
                    where player.StateIn(period).Int("taken." + goal.Key) == 0
                        && Progress(player, id, period) >= goal.Value.Long("goalnum")
                    select goal.Value!["reward"]);
    }

    public override IEnumerable<long> EndTimes(Player player) =>
        RunningPeriods(player).Select(static open => open.Period.End);

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        foreach (var (id, period) in RunningPeriods(player)
            .Where(open => Goal.Of(player.Tables, "period", open.Id).Matches(deed, target)))
        {
            player.Tx.Pushes.ToPlayer(player.Id, AckDailyActivityData,
                new JsonObject { ["list"] = DescribeGoals(player, id, period, "hasnum") });
            if (RowOf(player, id).Int("rank_open") == 1)
                Rankings.SubmitScore(player, BoardName, period, Progress(player, id, period),
                    RowOf(player, id).Long("best"),
                    nameof(AwardPeriodEvent));
        }
    }

    [Scheduled]
    private static void AwardPeriodEvent(Transaction tx, string periodId) => EventExtensions.AwardRanking(
        tx, BoardName, periodId, tx.Tables["daily_activity_rank"][Period.Parse(periodId).Name[Prefix.Length..]]);

    private static JsonNode? RowOf(Player player, string id) => player.Tables["daily_activity"][id];

    private static JsonObject StoreState(Player player, string id) =>
        RowOf(player, id).Int("store_open") == 1
        ? player.StateIn(PeriodOf(player, id)) : throw RefusalException.Impossible();

    private static IEnumerable<(string Id, Period Period)> RunningPeriods(Player player) =>
        player.Tx.Calendar.AllRunning().Where(IsPeriodEvent)
            .Select(static period => (period.Name[Prefix.Length..], period));

    private static long Progress(Player player, string id, Period period) =>
        Goal.Of(player.Tables, "period", id).Progress(player, period.Id);

    /// <param name="progressKey">The key of the progress: "hasNum" in replies, "hasnum" in socket messages.</param>
    private static JsonArray DescribeGoals(Player player, string id, Period period, string progressKey) =>
        [.. RowOf(player, id).At("level").Members().Select(goal =>
    {
        var progress = Progress(player, id, period);
        var status = player.StateIn(period).Int("taken." + goal.Key);
        return new JsonObject
        {
            ["activityId"] = int.Parse(id), ["index"] = goal.Value.Int("index"), [progressKey] = progress,
            ["status"] = status, ["can"] = status == 0 && progress >= goal.Value.Long("goalnum") ? 1 : 0,
        };
    })];
}
