namespace Movra.Server;

/// <summary>Random choices, and a hash that serves as a repeatable random number.</summary>
internal static class RandomExtensions
{
    /// <summary>Returns a number of 0 or more that looks random but depends only on the given numbers.</summary>
    public static long Hash(params ReadOnlySpan<long> numbers)
    {
        var hash = 0x9E3779B97F4A7C15;
        foreach (var number in numbers)
        {
            hash = (hash ^ (ulong)number) * 0xBF58476D1CE4E5B9;
            hash = (hash ^ (hash >> 29)) * 0x94D049BB133111EB;
            hash ^= hash >> 32;
        }
        return (long)(hash >> 1);
    }

    public static T Pick<T>(this Random random, IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    /// <summary>Returns the given number of different elements in random order, or all if there are fewer.</summary>
    public static List<T> Draw<T>(this Random random, IEnumerable<T> choices, int count)
    {
        var all = choices.ToArray();
        random.Shuffle(all);
        return [.. all.Take(count)];
    }

    public static T Pick<T>(this Random random, IEnumerable<T> choices, Func<T, long> weight)
    {
        var all = choices.ToList();
        var remaining = random.NextInt64(all.Sum(weight));
        return all.First(choice => (remaining -= weight(choice)) < 0);
    }
}
