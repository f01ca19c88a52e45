namespace Movra.Game;

/// <summary>
/// Reads buffs from table rows, for example those of gems, mounts and costumes. Each entry of a row has a "target_f"
/// and its effects by name. A buff's name consists of both, as in "1_atk_a".
/// </summary>
public static class EffectRows
{
    public static IEnumerable<(string Buff, float Value)> EnumerateBuffs(params IEnumerable<JsonTree?> rows) =>
        from row in rows
        from entry in row.SubTrees()
        let effects = entry.Row.SubTree("effect")
        from name in effects.GetKeys()
        select ($"{entry.Row.GetInt("target_f")}_{name}", effects.GetFloat(name));

    /// <summary>Adds up each buff over all rows. A sum never falls below 0.</summary>
    public static JsonTree Sum(params IEnumerable<JsonTree?> rows)
    {
        var sum = new JsonTree();
        foreach (var (buff, value) in EnumerateBuffs(rows))
            sum[buff] = Math.Max(0, sum.GetFloat(buff) + value);
        return sum;
    }
}
