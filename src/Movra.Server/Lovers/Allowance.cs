using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A limited number of uses, such as searches, that recovers with time. Clients calculate it from the stored count and
/// the start of the current recovery period.
/// </summary>
/// <param name="rule">The row of "lord_power" with the limits and the recovery time.</param>
internal readonly struct Allowance(JsonObject record, string count, string start, JsonNode? rule, long now)
{
    public int Cap => rule.Int("power_restore");

    public int Left =>
        record.Int(count) >= Cap ? record.Int(count) : (int)Math.Min(Cap, record.Int(count) + ElapsedPeriods);

    private long ElapsedPeriods => Math.Max(0, now - record.Long(start)) / rule.Long("time");

    /// <summary>Adds or takes uses. The time that has passed in the current recovery period isn't lost.</summary>
    public void Change(int diff)
    {
        var left = Left;
        if (left + diff < 0)
            throw new RefusalException("lover_none_left");
        if (diff > 0 && left + diff > rule.Int("power_max"))
            throw new RefusalException("lover_too_many");
        record[start] = left >= Cap ? now : record.Long(start) + ElapsedPeriods * rule.Long("time");
        record[count] = left + diff;
    }
}
