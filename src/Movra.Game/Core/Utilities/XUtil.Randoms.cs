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

    /// <summary>Shuffles with the battle's generator, so that a battle that is run again shuffles alike.</summary>
    public static void ShuffleDefinite<T>(IList<T> list)
    {
        for (var i = list.Count - 1; i > 0; i--)
            Swap(list, GlobalManager.combatRandom.GetRangedInt(0, i), i);
    }

    /// <summary>Picks different numbers below n, in ascending order, with the battle's generator.</summary>
    public static int[] RandomSelectDefinite(int n, int count)
    {
        var picked = new int[count];
        var taken = 0;
        // One draw for each number, whether or not it can still be picked: the draws that follow depend on it.
        for (var i = 0; i < n; i++)
            if (GlobalManager.combatRandom.value <= (float)(count - taken) / (n - i) && taken < count)
                picked[taken++] = i;
        return picked;
    }

    private static void Swap<T>(IList<T> list, int a, int b) => (list[a], list[b]) = (list[b], list[a]);
}
