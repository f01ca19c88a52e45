namespace Movra.Game;

/// <summary>
/// Sorts lists in battles. Equal items keep their order, so that a repeated battle gives the same result.
/// </summary>
public static class StableSorting
{
    /// <summary>Uses insertion sort, which is only fast for short lists.</summary>
    public static void StableSort<T>(this List<T> list, Comparison<T> compare)
    {
        for (var i = 1; i < list.Count; i++)
        {
            var item = list[i];
            var index = i;
            for (; index > 0 && compare(list[index - 1], item) > 0; index--)
                list[index] = list[index - 1];
            list[index] = item;
        }
    }
}
