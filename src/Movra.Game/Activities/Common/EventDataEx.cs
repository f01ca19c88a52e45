namespace Movra.Game;

internal static class EventDataEx
{
    public static List<ID_Count> Goods(this JsonTree tree, string path) => JsonTree.ToID_CountArray(tree.SubTree(path));

    /// <summary>Returns the items of a table row's reward. The row lists them in numbered groups.</summary>
    public static List<ID_Count> GroupedGoods(this JsonTree row) =>
        [.. row.SubTree("reward").SubTrees().OrderBy(static group => group.Key.AsNumber())
            .SelectMany(static group => JsonTree.ToID_CountArray(group.Row))];

    /// <summary>Parses a key as a number. Returns 0 if the key isn't a number.</summary>
    public static int AsNumber(this string key) =>
        int.TryParse(key, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>
    /// Returns a table's number as a decimal, so that calculations with it have no binary rounding errors.
    /// </summary>
    public static decimal GetDecimal(this JsonTree row, string column) => (decimal)row.GetFloat(column);
}
