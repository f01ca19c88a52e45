namespace Movra.Game;

/// <summary>
/// Reads the buffs of equipment, gems, suits, mounts and clothes from table rows. A buff's name is the entry's
/// "target_f" and the effect's name, such as "1_atk_a".
/// </summary>
public static class EffectRows
{
    public static IEnumerable<(string Buff, float Value)> EnumerateBuffs(params IEnumerable<JsonTree?> rows) =>
        from row in rows
        from entry in row.SubTrees()
        let effects = entry.Row.SubTree("effect")
        from name in effects.GetKeys()
        select ($"{entry.Row.GetInt("target_f")}_{name}", effects.GetFloat(name));

    /// <summary>Returns the buffs of all rows, with the values of equal buffs added up.</summary>
    public static JsonTree Sum(params IEnumerable<JsonTree?> rows)
    {
        var sum = new JsonTree();
        foreach (var (buff, value) in EnumerateBuffs(rows))
            sum[buff] = Math.Max(0, sum.GetFloat(buff) + value);
        return sum;
    }
}
