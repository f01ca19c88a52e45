using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A count that comes back with time: clients work it out from the stored count and the start of the running period.
/// </summary>
/// <param name="rule">Its row of "lord_power".</param>
internal readonly struct Allowance(JsonObject record, string count, string start, JsonNode? rule, long now)
{
    public int Cap => rule.Int("power_restore");

    public int Left => record.Int(count) >= Cap ? record.Int(count) : (int)Math.Min(Cap, record.Int(count) + Periods);

    private long Periods => Math.Max(0, now - record.Long(start)) / rule.Long("time");

    /// <summary>What has passed of the running period is kept.</summary>
    public void Change(int diff)
    {
        var left = Left;
        if (left + diff < 0)
            throw new RefusalException("lover_none_left");
        if (diff > 0 && left + diff > rule.Int("power_max"))
            throw new RefusalException("lover_too_many");
        record[start] = left >= Cap ? now : record.Long(start) + Periods * rule.Long("time");
        record[count] = left + diff;
    }
}
