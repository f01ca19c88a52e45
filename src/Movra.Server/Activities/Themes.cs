using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The theme activity. Each type in "theme_activity" is a list of tasks, a store or a game. After the period, there is
/// one more day for claiming rewards and for shopping.
/// </summary>
internal sealed class Themes : Feature
{
    public const string Event = "THEME";

    private const string ThemeId = "harvest", Coin = "HARVEST_TOKEN", ParkStore = "26", WelfareType = "30";

    public static long ClaimEndOf(Period period) => period.End + Calendar.SecondsPerDay;

    /// <summary>Returns the period whose rewards can be claimed now. Refuses if there is none.</summary>
    public static Period RequireClaimablePeriod(Player player) =>
        FindClaimablePeriod(player) ?? throw new RefusalException("msg_event_end");

    public static bool IsClaimable(Player player) => FindClaimablePeriod(player) is not null;

    /// <summary>Returns the state that the server keeps for one of the games.</summary>
    public static JsonObject StateOf(Player player, string game) =>
        player.StateIn(RequireClaimablePeriod(player)).GetOrAdd(game);

    /// <summary>
    /// Whether a type of activity is active now. Its row has the first day ("from") and the number of days ("days").
    /// </summary>
    public static bool IsActive(Player player, string type) =>
        FindClaimablePeriod(player) is { } period && ActiveDaysOf(player, type, period).Contains(player.Now);

    public static JsonObject View(Player player)
    {
        if (FindClaimablePeriod(player) is not { } period)
            return new JsonObject { ["theme_id"] = "" };
        var types = player.Tables["theme_activity"].DeepClone().AsObject();
        foreach (var (type, data) in types)
            (data!["type"], data["num"]) = (type, Progress(player, type, period));
        types.Merge(player.StateIn(period).CopyOf("types"));
        types.Set(ParkStore + ".consume_item_num", player.GetOwnedAmount(types.Text(ParkStore + ".consume_item_id")));
        types.Set(WelfareType + ".start_time", ActiveDaysOf(player, WelfareType, period).Start);
        types.Set(WelfareType + ".end_time", ActiveDaysOf(player, WelfareType, period).End);
        types.Set(Jigsaw.ThemeType + ".info", Jigsaw.View(player));
        types.Set("27.info", DicePark.View(player));
        types.Set("28.info", LuckyDice.UpdateCounters(player));
        types.Set("29.view", PairMatch.View(player));
        return new JsonObject
        {
            ["theme_id"] = ThemeId, ["start_time"] = period.Start, ["end_time"] = period.End,
            ["reward_time"] = ClaimEndOf(period),
            ["theme_item_id"] = Coin, ["theme_item_num"] = player.GetOwnedAmount(Coin), ["theme_data"] = types,
        };
    }

    public static void Claim(Player player, string type, string index)
    {
        var period = RequireClaimablePeriod(player);
        var task = RowOf(player, type, index, "condition");
        player.StateIn(period).MarkTaken($"types.{type}.task.{index}.fn",
            Progress(player, type, period) >= task.Long("condition"), mark: 2);
        player.Gain(task["reward"]);
    }

    /// <summary>Buys from a store, or buys a special offer for diamonds.</summary>
    public static void Buy(Player player, string type, string index, int count)
    {
        var offer = RowOf(player, type, index, "limit");
        player.StateIn(RequireClaimablePeriod(player))
            .CountPurchase($"types.{type}.task.{index}.buy_num", count, offer.Long("limit"));
        // Clients subtract the price in coins themselves, so only the new total is reported.
        if (offer.Long("consume_item." + Coin) is > 0 and var price)
            player.TakeAndReportTotal(Coin, price * count);
        else
            new Bill(player, player.Tables)
                .Add(offer["consume_item"] ?? new JsonObject { ["D"] = offer.Long("D_discount") }, count).Pay();
        player.Gain((offer["sell_item"] ?? offer["item"]).MultiplyBy(count));
    }

    public override void AddLoginData(Player player, JsonObject data) => data["themeActivity"] = View(player);

    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        FindClaimablePeriod(player) is not { } period
        ? [] : player.Tables["theme_activity"].Select(static type => type.Key)
            .Where(type => Goal.Of(player.Tables, "theme", type).Deed is { Length: > 0 } deed && isAsked(deed))
            .Select(type => ($"themeActivity.theme_data.{type}.num", Progress(player, type, period)));

    public override void CatchUp(Player player)
    {
        if (player.Tx.Calendar.Latest(Event) is { } period)
            player.SendUnclaimed(period with { End = ClaimEndOf(period) }, () => Unclaimed(player, period));
    }

    public override IEnumerable<long> EndTimes(Player player) =>
        [FindClaimablePeriod(player) is { } period ? ClaimEndOf(period) : 0];

    public override void StartDay(Player player)
    {
        if (IsActive(player, WelfareType))
            player.Award("letter_theme_welfare", player.Tables["theme_activity"].At(WelfareType + ".reward"));
    }

    private static IEnumerable<JsonNode?> Unclaimed(Player player, Period period)
    {
        var state = player.StateIn(period);
        var tasks = from type in player.Tables["theme_activity"]
            let progress = Progress(player, type.Key, period)
            from task in type.Value.At("task").Members()
            where task.Value.Long("condition") is > 0 and var condition && progress >= condition
                && state.Int($"types.{type.Key}.task.{task.Key}.fn") == 0
            select task.Value!["reward"];
        return tasks.Concat(DicePark.UnclaimedChests(player.Tables, state.GetOrAdd(DicePark.StateKey)))
            .Concat(LuckyDice.PrizesWon(state.GetOrAdd(LuckyDice.StateKey)));
    }

    private static Period? FindClaimablePeriod(Player player) =>
        player.Tx.Calendar.Latest(Event) is { } period && player.Now < ClaimEndOf(period) ? period : null;

    private static Period ActiveDaysOf(Player player, string type, Period period)
    {
        var row = player.Tables["theme_activity"][type];
        var start = period.Start + row.Long("from") * Calendar.SecondsPerDay;
        return period with { Start = start, End = start + row.Long("days") * Calendar.SecondsPerDay };
    }

    private static long Progress(Player player, string type, Period period) =>
        Goal.Of(player.Tables, "theme", type).Progress(player, period.Id);

    private static JsonObject RowOf(Player player, string type, string index, string column) =>
        player.Tables["theme_activity"].Tree($"{type}.task.{index}") is { } row && row.ContainsKey(column) ? row
            : throw RefusalException.Impossible();
}
