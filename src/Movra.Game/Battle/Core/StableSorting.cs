namespace Movra.Game;

/// <summary>Sorting for battles: equals keep their order, so that a battle run again takes the same course.</summary>
public static class StableSorting
{
    /// <summary>For short lists.</summary>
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
