namespace Movra.Game;

/// <summary>Reads the tables of the lord's features; what is absent is empty.</summary>
public static class LordTables
{
    public static JsonTree Table(string name) => ConfigManager.GetConfig(name) ?? JsonTree.Empty;

    public static JsonTree Row(string table, string? key) =>
        (string.IsNullOrEmpty(key) ? null : ConfigManager.GetConfig(table, key)) ?? JsonTree.Empty;

    public static JsonTree Branch(this JsonTree? tree, string path) => tree?.GetSubJsonTree(path) ?? JsonTree.Empty;

    /// <summary>The members that are trees, in their order.</summary>
    public static IEnumerable<(string Key, JsonTree Row)> Branches(this JsonTree? tree)
    {
        foreach (var (key, value) in tree ?? JsonTree.Empty)
            if (value is JsonTree row)
                yield return (key, row);
    }

    /// <summary>Each effect of rows of entries as a buff, named by what it applies to.</summary>
    public static IEnumerable<(string Buff, float Value)> Effects(params IEnumerable<JsonTree?> rows) =>
        from row in rows
        from entry in row.Branches()
        let effects = entry.Row.Branch("effect")
        from name in effects.GetKeys()
        select ($"{entry.Row.GetInt("target_f")}_{name}", effects.GetFloat(name));

    /// <summary>The same, added up by buff.</summary>
    public static JsonTree SumOfEffects(params IEnumerable<JsonTree?> rows)
    {
        var sum = new JsonTree();
        foreach (var (buff, value) in Effects(rows))
            sum[buff] = Math.Max(0, sum.GetFloat(buff) + value);
        return sum;
    }

    public static string Format(string key, params object?[] values) =>
        string.Format(CultureInfo.InvariantCulture, Localization.Get(key), values);

    public static string NameOfItem(string id) => Localization.Get(Row("item", id).GetString("name"));
}
