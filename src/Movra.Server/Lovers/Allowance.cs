using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A limited number of uses, such as searches, that recovers with time. Server and clients calculate the remaining uses
/// from the stored count and the time at which recovery started.
/// </summary>
/// <param name="record">The data that contains the stored count and start time under the given keys.</param>
/// <param name="rule">The row of "lord_power" with the limits and the recovery time.</param>
internal readonly struct Allowance(JsonObject record, string countKey, string startKey, JsonNode? rule, long now)
{
    /// <summary>The number of uses at which recovery stops. Items can add more.</summary>
    public int Cap => rule.Int("power_restore");

    public int Left =>
        record.Int(countKey) >= Cap ? record.Int(countKey) : (int)Math.Min(Cap, record.Int(countKey) + ElapsedPeriods);

    private long ElapsedPeriods => Math.Max(0, now - record.Long(startKey)) / rule.Long("time");

    /// <summary>
    /// Adds or takes uses. The time that has already passed towards the next recovered use still counts.
    /// </summary>
    public void Change(int diff)
    {
        var left = Left;
        if (left + diff < 0)
            throw new RefusalException("lover_none_left");
        if (diff > 0 && left + diff > rule.Int("power_max"))
            throw new RefusalException("lover_too_many");
        record[startKey] = left >= Cap ? now : record.Long(startKey) + ElapsedPeriods * rule.Long("time");
        record[countKey] = left + diff;
    }
}
