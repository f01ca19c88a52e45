namespace Movra.Game;

internal static class EventRecords
{
    public static List<ID_Count> Goods(this JsonTree tree, string path) => JsonTree.ToID_CountArray(tree.SubTree(path));

    /// <summary>The items of a reward that comes in groups.</summary>
    public static List<ID_Count> GroupedGoods(this JsonTree row) =>
        [.. row.SubTree("reward").SubTrees().OrderBy(static group => group.Key.AsNumber())
            .SelectMany(static group => JsonTree.ToID_CountArray(group.Row))];

    /// <summary>0 for a key that is no number.</summary>
    public static int AsNumber(this string key) =>
        int.TryParse(key, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>A table's number as it was written, for sums that must not be off by a rounding.</summary>
    public static decimal Exact(this JsonTree row, string column) => (decimal)row.GetFloat(column);
}
