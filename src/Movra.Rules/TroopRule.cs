namespace Movra.Rules;

/// <summary>
/// The costs and times for soldiers and traps. Table rows contain the values for a single soldier or trap.
/// </summary>
public static class TroopRule
{
    private const int Minute = 60;

    /// <param name="costPerUnit">The cost of a single soldier or trap after buffs, not rounded.</param>
    public static int Cost(float costPerUnit, long count) => (int)MathF.Round(costPerUnit * count);

    public static float TrainingTime(long seconds, long count, float buff) => BuffRule.Reduce(seconds * count, buff);

    /// <summary>
    /// Returns the time that speed-up items have to cover, rounded up. The conversion to decimal first removes tiny
    /// rounding errors.
    /// </summary>
    public static int RoundUpSeconds(float trainingTime) => (int)Math.Ceiling((decimal)trainingTime);

    /// <summary>Chooses items that cover a training time. The first items are used first.</summary>
    /// <param name="items">For each kind of item, the number that the player owns and the seconds that one item
    /// covers.</param>
    /// <param name="smallItemSeconds">The seconds of the small item that is used to refund excess time.</param>
    /// <returns>The number of items used of each kind, up to the last kind needed; the refund for excess time, as
    /// small items and the remaining minutes minus one (callers treat -1 as 0); and the seconds that aren't
    /// covered.</returns>
    public static (List<int> Used, int SmallItems, int Minutes, long SecondsLeft) ChooseItems(
        long seconds, IEnumerable<(long Owned, long Seconds)> items, long smallItemSeconds)
    {
        var used = new List<int>();
        foreach (var (owned, secondsPerItem) in items)
        {
            used.Add((int)Math.Min(owned, (seconds + secondsPerItem - 1) / secondsPerItem));
            seconds -= used[^1] * secondsPerItem;
            if (seconds < 1)
                break;
        }
        return seconds < 0
            ? (used, (int)(-seconds / smallItemSeconds), (int)(-seconds % smallItemSeconds / Minute - 1), 0)
            : (used, 0, 0, seconds);
    }

    /// <summary>Returns the cost of healing soldiers or repairing traps, which is a share of their price.</summary>
    public static float HealingCost(long price, float rate, long count) => price * rate * count;

    public static float HealingTime(long seconds, float rate, long count) => seconds * count * rate;
}
