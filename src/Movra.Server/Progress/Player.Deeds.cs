using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Tallies of deeds: for life, for today and for each period of the calendar that runs.</summary>
internal sealed partial class Player
{
    public const string AllTime = "life";

    // Rewards may be taken some time after a period's end.
    private const long TalliesKept = 14 * Calendar.Day;

    private const string Measured = "", AllDeeds = "*";

    private readonly HashSet<string> _counted = [];

    /// <summary>The scope of today's tallies.</summary>
    public string Today => $"day#{_now / Calendar.Day}";

    /// <summary>Counts a deed. The rule that calls this needn't know which tasks care.</summary>
    public void CountDeed(string deed, long amount = 1, string target = "")
    {
        if (amount > 0)
            RecordDeed(deed, amount, target);
    }

    /// <summary>
    /// A deed was taken back, and counts as not done. One of another day brings no tally below nothing.
    /// </summary>
    public void UncountDeed(string deed, long amount, string target) => RecordDeed(deed, -amount, target);

    /// <param name="target">Empty for all.</param>
    /// <param name="scope"><see cref="AllTime"/>, <see cref="Today"/> or the id of a <see cref="Period"/>.</param>
    public long Tally(string deed, string target = "", string scope = AllTime) =>
        ServerData.Long(target.Length > 0 ? $"tally.{scope}.{deed}:{target}" : $"tally.{scope}.{deed}");

    private void RecordDeed(string deed, long amount, string target)
    {
        if (IsNpc && deed is not (Deed.Kill or Deed.WarWon or Deed.WarLost))
            return;
        // Seeded lords have no first request of a day.
        if (!ServerData.GetOrAdd("tally").ContainsKey(Today))
            ForgetOldTallies();
        Count(AllTime, long.MaxValue);
        Count(Today, Calendar.DayStart(_now) + 2 * Calendar.Day);
        foreach (var period in Tx.Calendar.AllRunning(this))
            Count(period.Id, period.End + TalliesKept);
        foreach (var feature in Feature.All)
            feature.OnDeed(this, deed, amount, target);
        _counted.Add(deed);

        void Count(string scope, long keptUntil)
        {
            var tallies = ServerData.GetOrAdd("tally." + scope);
            if (scope != AllTime)
                tallies["until"] = keptUntil;
            tallies[deed] = Math.Max(0, tallies.Long(deed) + amount);
            if (target.Length > 0)
                tallies[$"{deed}:{target}"] = Math.Max(0, tallies.Long($"{deed}:{target}") + amount);
        }
    }

    /// <summary>A goal that measures has come further: his client hears of it, as after a deed.</summary>
    public void MarkGoalsChanged() => _counted.Add(Measured);

    /// <summary>His client may have lost any of the counts.</summary>
    public void MarkAllCountsChanged() => _counted.Add(AllDeeds);

    /// <summary>
    /// Adds how far the goals are that count what was done since the last report, by their path in the client's store.
    /// </summary>
    public void ReportCounts(JsonObject reply)
    {
        if (_counted.Count == 0 || IsNpc)
            return;
        var counts = Feature.All
            .SelectMany(feature =>
                feature.ClientCounts(this, deed => _counted.Contains(deed) || _counted.Contains(AllDeeds))).ToTree();
        if (counts.Count > 0)
            reply["counts"] = counts;
        _counted.Clear();
    }

    private void ForgetOldTallies()
    {
        foreach (var (scope, _) in ServerData.GetOrAdd("tally")
            .Where(tallies => tallies.Key != AllTime && tallies.Value.Long("until") < _now).ToList())
            ServerData.Drop("tally." + scope);
    }
}
