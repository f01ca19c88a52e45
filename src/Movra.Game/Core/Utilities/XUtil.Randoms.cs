namespace Movra.Game;

public static partial class XUtil
{
    public static void Shuffle<T>(IList<T> list)
    {
        for (var m = list.Count; m > 1; m--)
            Swap(list, GlobalManager.random.Next(m), m - 1);
    }

    public static List<T> Shuffled<T>(IEnumerable<T> elements)
    {
        List<T> list = [.. elements];
        Shuffle(list);
        return list;
    }

    /// <summary>
    /// Shuffles a list with the random numbers of battles, so that a replayed battle shuffles in the same way.
    /// </summary>
    public static void ShuffleDefinite<T>(IList<T> list)
    {
        for (var i = list.Count - 1; i > 0; i--)
            Swap(list, GlobalManager.combatRandom.GetRangedInt(0, i), i);
    }

    /// <summary>
    /// Picks different random integers from 0 to n - 1, in ascending order. Uses the random numbers of battles.
    /// </summary>
    public static int[] RandomSelectDefinite(int n, int count)
    {
        var picked = new int[count];
        var pickedCount = 0;
        // Draws a random number for every candidate, even if enough are picked already. The number of draws affects all
        // later random numbers of the battle.
        for (var i = 0; i < n; i++)
            if (GlobalManager.combatRandom.value <= (float)(count - pickedCount) / (n - i) && pickedCount < count)
                picked[pickedCount++] = i;
        return picked;
    }

    private static void Swap<T>(IList<T> list, int a, int b) => (list[a], list[b]) = (list[b], list[a]);
}
