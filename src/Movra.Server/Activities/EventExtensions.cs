using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What the events' rules share.</summary>
internal static class EventExtensions
{
    /// <summary>What the server keeps about a player's run of an event; a new run begins with nothing.</summary>
    public static JsonObject StateIn(this Player player, Period period)
    {
        var events = player.ServerData.GetOrAdd("events");
        if (events[period.Name].Long("run") != period.Number)
            events[period.Name] = new JsonObject { ["run"] = period.Number };
        return events.GetOrAdd(period.Name);
    }

    public static Period RequirePeriod(this Player player, string name) =>
        player.Tx.Calendar.Running(name, player) ?? throw new RefusalException("msg_event_end");

    /// <summary>Marks a reward as taken, and refuses one that is taken or isn't earned.</summary>
    public static void TakeOnce(this JsonObject state, string path, bool isEarned, int mark = 1)
    {
        if (state.Int(path) != 0)
            throw new RefusalException("msg_code_712");
        state.Set(path, isEarned ? mark : throw RefusalException.Impossible());
    }

    /// <summary>Gives items that the client puts into its bag by itself, and returns them for the reply.</summary>
    public static JsonObject GainSilently(this Player player, JsonNode? items)
    {
        foreach (var (id, count) in items.Amounts())
            player.ChangeSilently(id, count);
        return items.Amounts().ToTree();
    }

    /// <summary>Counts purchases, and refuses those beyond a limit. The answer is how many there are now.</summary>
    public static long CountPurchase(
        this JsonObject state, string path, int count, long limit, string refusal = "msg_code_324")
    {
        var bought = state.Long(path) + count;
        state.Set(path, bought <= limit ? bought : throw new RefusalException(refusal));
        return bought;
    }

    /// <summary>True for the first call of a day with a state: what is counted by the day begins anew then.</summary>
    public static bool IsNewDay(this JsonObject state, long now)
    {
        var last = state.Long("day");
        state["day"] = Calendar.DayStart(now);
        return last != Calendar.DayStart(now);
    }

    public static JsonObject Times(this JsonNode? reward, long factor) =>
        reward.Amounts().Select(item => (item.Id, item.Amount * factor)).ToTree();

    /// <summary>Once a run is over, a player is sent what he has earned in it and not claimed.</summary>
    public static void SendUnclaimed(this Player player, Period period, Func<IEnumerable<JsonNode?>> rewards)
    {
        if (player.IsNpc || player.Now < period.End || player.StateIn(period).Int("closed") == 1)
            return;
        player.StateIn(period)["closed"] = 1;
        if (Sum(rewards()) is { Count: > 0 } left)
            player.Award("letter_event_unclaimed", left, "@word_" + period.Name);
    }

    public static JsonObject Sum(IEnumerable<JsonNode?> rewards) =>
        rewards.SelectMany(static reward => reward.Amounts())
            .GroupBy(static item => item.Id, static item => item.Amount)
            .Select(static item => (item.Key, item.Sum())).ToTree();

    public static JsonArray ToJsonArray<T>(this IEnumerable<T> values) =>
        [.. values.Select(static value => JsonValue.Create(value))];

    public static JsonObject CopyOf(this JsonNode? node, string path) => node.Tree(path)?.DeepClone().AsObject() ?? [];

    public static JsonObject ToJsonObject<T>(this IEnumerable<T> items, Func<T, string> key, Func<T, JsonNode?> value) =>
        new(items.Select(item => KeyValuePair.Create(key(item), value(item))));

    /// <summary>The key of a row, by the rows' column "weight".</summary>
    public static string DrawKey(this Random random, IEnumerable<KeyValuePair<string, JsonNode?>> rows) =>
        random.Pick(rows, static row => row.Value.Long("weight")).Key;

    /// <summary>Gives a reward that needs no claiming, with a letter.</summary>
    public static void Award(this Player player, string letter, JsonNode? reward, params object[] words)
    {
        player.Gain(reward);
        Mailbox.Notify(player.Tx, player.Id, letter, reward, words);
    }

    /// <summary>Gives what a place wins in a table of tiers, if anything.</summary>
    /// <param name="name">The key of the event's name.</param>
    public static void AwardPlace(this Player player, string name, JsonNode? tiers, int rank)
    {
        var tier = tiers.Members().Select(static row => row.Value)
            .FirstOrDefault(row => (rank - Bound(row, "min")) * (rank - Bound(row, "max")) <= 0);
        if (tier != null)
            player.Award("letter_event_rank", tier["reward"], rank, "@" + name);

        // Some tables name their bounds "rank_min" and "rank_max".
        static int Bound(JsonNode? row, string name) => row.Int((row?[name] is null ? "rank_" : "") + name);
    }

    /// <summary>Pays the players on the board of a run that is over.</summary>
    /// <param name="name">As for <see cref="AwardPlace"/>, where a run has several boards.</param>
    public static void AwardBoard(
        Transaction tx, string board, string run, JsonNode? tiers, string? name = null, int kingdom = 0)
    {
        foreach (var place in Rankings.Page(tx, RankingQuery.OfBoard(board, run).Within(kingdom), 0, 100)
            .Where(static place => place.ParticipantId < Lords.FirstNpcId))
            tx.FindPlayer(place.ParticipantId)?.AwardPlace(name ?? "word_" + Period.Parse(run).Name, tiers, place.Rank);
    }
}
