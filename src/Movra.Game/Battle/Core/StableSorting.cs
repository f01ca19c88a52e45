namespace Movra.Game;

/// <summary>
/// Sorts lists in battles. Equal items keep their order, so that a repeated battle takes the same course.
/// </summary>
public static class StableSorting
{
    /// <summary>Sorts by insertion, which is only fast for short lists.</summary>
    public static void StableSort<T>(this List<T> list, Comparison<T> compare)
    {
        for (var i = 1; i < list.Count; i++)
        {
            var item = list[i];
            var at = i;
            for (; at > 0 && compare(list[at - 1], item) > 0; at--)
                list[at] = list[at - 1];
            list[at] = item;
        }
    }
}
