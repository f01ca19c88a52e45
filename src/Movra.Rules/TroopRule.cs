namespace Movra.Rules;

/// <summary>Soldiers and traps: what one costs and takes is in their rows.</summary>
public static class TroopRule
{
    private const int Minute = 60;

    /// <param name="each">What one costs with its buff, not rounded.</param>
    public static int Cost(float each, long count) => (int)MathF.Round(each * count);

    public static float TrainingTime(long seconds, long count, float buff) => BuffRule.Lowered(seconds * count, buff);

    /// <summary>The seconds that items have to cover: rounded up, but not for an error of the division.</summary>
    public static int ItemSeconds(float trainingTime) => (int)Math.Ceiling((decimal)trainingTime);

    /// <summary>Covers a training with items, the first ones first.</summary>
    /// <param name="items">How many there are of each, and the seconds that one covers.</param>
    /// <param name="small">The seconds of the small item in which what the last one is too much comes back.</param>
    /// <returns>
    /// How many of each are used, as far as it takes; then what comes back, in small items and in minutes, which may be
    /// -1; and the seconds that aren't covered.
    /// </returns>
    public static (List<int> Used, int Small, int Minutes, long Left) Cover(
        long seconds, IEnumerable<(long Owned, long Seconds)> items, long small)
    {
        var used = new List<int>();
        foreach (var (owned, each) in items)
        {
            used.Add((int)Math.Min(owned, (seconds + each - 1) / each));
            seconds -= used[^1] * each;
            if (seconds < 1)
                break;
        }
        return seconds < 0
            ? (used, (int)(-seconds / small), (int)(-seconds % small / Minute - 1), 0)
            : (used, 0, 0, seconds);
    }

    /// <summary>A share of the price of so many, to heal or to mend them.</summary>
    public static float MendingCost(long price, float rate, long count) => price * rate * count;

    public static float MendingTime(long seconds, float rate, long count) => seconds * count * rate;
}
