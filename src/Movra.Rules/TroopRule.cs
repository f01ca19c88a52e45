namespace Movra.Rules;

/// <summary>Soldiers and traps: what one costs and takes is in their rows.</summary>
public static class TroopRule
{
    public static float TrainingTime(long seconds, long count, float buff) => BuffRule.Lowered(seconds * count, buff);

    /// <summary>The seconds that items have to cover: rounded up, but not for an error of the division.</summary>
    public static int ItemSeconds(float trainingTime) => (int)Math.Ceiling((decimal)trainingTime);

    public static int BatchLimit(long limit, float buff) => (int)MathF.Round((1 + buff) * limit);

    /// <summary>A share of the price of so many, to heal or to mend them.</summary>
    public static float MendingCost(long price, float rate, long count) => price * rate * count;

    public static float MendingTime(long seconds, float rate, long count) => seconds * count * rate;
}
