using System.Text.Json.Nodes;

namespace Movra.Server;

// Deeds: counts what the player does, in total, for each day and for each running event.
internal sealed partial class Player
{
    public const string AllTime = "life";

    // Keeps an event's tallies after its end, because players can still claim its rewards.
    private const long TallyLifetime = 14 * Calendar.SecondsPerDay;

    // Entries of _changedDeeds that stand for all goals with a measure, and for all deeds.
    private const string MeasuredGoals = "", AllDeeds = "*";

    private readonly HashSet<string> _changedDeeds = [];

    /// <summary>The scope of today's tallies.</summary>
    public string Today => $"day#{_now / Calendar.SecondsPerDay}";

    /// <summary>Counts a deed for all tasks and events. The caller needn't know which of them count it.</summary>
    public void CountDeed(string deed, long amount = 1, string target = "")
    {
        if (amount > 0)
            RecordDeed(deed, amount, target);
    }

    /// <summary>
    /// Subtracts a deed that was undone. No tally drops below 0, for example if the deed was done on an earlier day.
    /// </summary>
    public void UncountDeed(string deed, long amount, string target) => RecordDeed(deed, -amount, target);

    /// <param name="target">Empty for all targets.</param>
    /// <param name="scope"><see cref="AllTime"/>, <see cref="Today"/> or the id of a <see cref="Period"/>.</param>
    public long GetTally(string deed, string target = "", string scope = AllTime) =>
        ServerData.Long(target.Length > 0 ? $"tally.{scope}.{deed}:{target}" : $"tally.{scope}.{deed}");

    private void RecordDeed(string deed, long amount, string target)
    {
        if (IsNpc && deed is not (Deed.Kill or Deed.WarWon or Deed.WarLost))
            return;
        // Deletes old tallies at the first deed of a day. This isn't done at the first request, because NPCs send none.
        if (!ServerData.GetOrAdd("tally").ContainsKey(Today))
            ForgetOldTallies();
        Count(AllTime, long.MaxValue);
        Count(Today, Calendar.DayStart(_now) + 2 * Calendar.SecondsPerDay);
        foreach (var period in Tx.Calendar.AllRunning(this))
            Count(period.Id, period.End + TallyLifetime);
        foreach (var feature in Feature.All)
            feature.OnDeed(this, deed, amount, target);
        _changedDeeds.Add(deed);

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

    /// <summary>
    /// Marks goals that measure the player's state as changed, so that the next reply reports their progress.
    /// </summary>
    public void MarkGoalsChanged() => _changedDeeds.Add(MeasuredGoals);

    /// <summary>Marks all counts as changed, because the client may have missed any of them.</summary>
    public void MarkAllCountsChanged() => _changedDeeds.Add(AllDeeds);

    /// <summary>
    /// Adds "counts" to a reply: the progress of goals that have changed since the last report, by their paths in the
    /// client's property store.
    /// </summary>
    public void ReportCounts(JsonObject reply)
    {
        if (_changedDeeds.Count == 0 || IsNpc)
            return;
        var counts = Feature.All
            .SelectMany(feature =>
                feature.ClientCounts(this, deed => _changedDeeds.Contains(deed) || _changedDeeds.Contains(AllDeeds)))
                .ToTree();
        if (counts.Count > 0)
            reply["counts"] = counts;
        _changedDeeds.Clear();
    }

    private void ForgetOldTallies()
    {
        foreach (var (scope, _) in ServerData.GetOrAdd("tally")
            .Where(tallies => tallies.Key != AllTime && tallies.Value.Long("until") < _now).ToList())
            ServerData.Drop("tally." + scope);
    }
}
