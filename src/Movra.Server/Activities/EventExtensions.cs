using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Helper methods that several events share.</summary>
internal static class EventExtensions
{
    /// <summary>
    /// Returns the data that the server keeps for a player during one period of an event. It is empty when a new period
    /// starts.
    /// </summary>
    public static JsonObject StateIn(this Player player, Period period)
    {
        var events = player.ServerData.GetOrAdd("events");
        if (events[period.Name].Long("run") != period.Number)
            events[period.Name] = new JsonObject { ["run"] = period.Number };
        return events.GetOrAdd(period.Name);
    }

    public static Period RequirePeriod(this Player player, string name) =>
        player.Tx.Calendar.Running(name, player) ?? throw new RefusalException("msg_event_end");

    /// <summary>Marks a reward as taken. Refuses if it was taken before or hasn't been earned.</summary>
    public static void MarkTaken(this JsonObject state, string path, bool isEarned, int mark = 1)
    {
        if (state.Int(path) != 0)
            throw new RefusalException("msg_code_712");
        state.Set(path, isEarned ? mark : throw RefusalException.Impossible());
    }

    /// <summary>
    /// Gives items without reporting them, because clients add them to the bag themselves. Returns them for the reply.
    /// </summary>
    public static JsonObject GainSilently(this Player player, JsonNode? items)
    {
        foreach (var (id, count) in items.Amounts())
            player.ChangeGoodsSilently(id, count);
        return items.Amounts().ToTree();
    }

    /// <summary>Counts purchases and returns their new total. Refuses purchases beyond the limit.</summary>
    public static long CountPurchase(
        this JsonObject state, string path, int count, long limit, string errorCode = "msg_code_324")
    {
        var bought = state.Long(path) + count;
        state.Set(path, bought <= limit ? bought : throw new RefusalException(errorCode));
        return bought;
    }

    /// <summary>Returns true on the first call of each day, when the state's daily counters have to be reset.</summary>
    public static bool TryStartDay(this JsonObject state, long now)
    {
        var lastDay = state.Long("day");
        state["day"] = Calendar.DayStart(now);
        return lastDay != Calendar.DayStart(now);
    }

    public static JsonObject MultiplyBy(this JsonNode? reward, long factor) =>
        reward.Amounts().Select(item => (item.Id, item.Amount * factor)).ToTree();

    /// <summary>Once a period is over, sends the player the rewards that he has earned but not claimed.</summary>
    public static void SendUnclaimed(this Player player, Period period, Func<IEnumerable<JsonNode?>> rewards)
    {
        if (player.IsNpc || player.Now < period.End || player.StateIn(period).Int("closed") == 1)
            return;
        player.StateIn(period)["closed"] = 1;
        if (Sum(rewards()) is { Count: > 0 } unclaimed)
            player.Award("letter_event_unclaimed", unclaimed, "@word_" + period.Name);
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

    /// <summary>Returns the key of a random row, weighted by the column "weight".</summary>
    public static string DrawKey(this Random random, IEnumerable<KeyValuePair<string, JsonNode?>> rows) =>
        random.Pick(rows, static row => row.Value.Long("weight")).Key;

    /// <summary>Gives a reward that doesn't have to be claimed, and sends a mail about it.</summary>
    public static void Award(this Player player, string mailKey, JsonNode? reward, params object[] words)
    {
        player.Gain(reward);
        Mailbox.Notify(player.Tx, player.Id, mailKey, reward, words);
    }

    /// <summary>Gives the reward for a rank, if one of the tiers includes that rank.</summary>
    /// <param name="nameKey">The text key of the event's name.</param>
    public static void AwardRank(
        this Player player, string nameKey, JsonNode? tiers, int rank, string mailKey = "letter_event_rank")
    {
        var tier = tiers.Members().Select(static row => row.Value)
            .FirstOrDefault(row => (rank - ReadBound(row, "min")) * (rank - ReadBound(row, "max")) <= 0);
        if (tier != null)
            player.Award(mailKey, tier["reward"], rank, "@" + nameKey);

        // Some tables name their bounds "rank_min" and "rank_max".
        static int ReadBound(JsonNode? row, string column) => row.Int((row?[column] is null ? "rank_" : "") + column);
    }

    /// <summary>Gives rewards to the players among the first 100 participants of a ranking. NPCs get none.</summary>
    /// <param name="nameKey">The text key of the ranking's name; null for the name of the event.</param>
    public static void AwardRanking(
        Transaction tx, string board, string periodId, JsonNode? tiers, string? nameKey = null, int kingdom = 0)
    {
        foreach (var standing in Rankings.Page(tx, RankingQuery.OfBoard(board, periodId).Within(kingdom), 0, 100)
            .Where(static standing => standing.ParticipantId < Lords.FirstNpcId))
            tx.FindPlayer(standing.ParticipantId)?.AwardRank(nameKey ?? "word_" + Period.Parse(periodId).Name, tiers,
                standing.Rank);
    }
}
