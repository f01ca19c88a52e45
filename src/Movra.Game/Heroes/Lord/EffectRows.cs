namespace Movra.Game;

/// <summary>
/// Rows of tables that are entries of effects, each with what it applies to. Buffs are named by both.
/// </summary>
public static class EffectRows
{
    public static IEnumerable<(string Buff, float Value)> Each(params IEnumerable<JsonTree?> rows) =>
        from row in rows
        from entry in row.SubTrees()
        let effects = entry.Row.SubTree("effect")
        from name in effects.GetKeys()
        select ($"{entry.Row.GetInt("target_f")}_{name}", effects.GetFloat(name));

    /// <summary>The same, added up by buff.</summary>
    public static JsonTree Sum(params IEnumerable<JsonTree?> rows)
    {
        var sum = new JsonTree();
        foreach (var (buff, value) in Each(rows))
            sum[buff] = Math.Max(0, sum.GetFloat(buff) + value);
        return sum;
    }
}
