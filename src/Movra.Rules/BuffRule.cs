namespace Movra.Rules;

public static class BuffRule
{
    /// <summary>Returns a cost or time reduced by a buff.</summary>
    public static float Reduce(float amount, float buff) => amount / (buff + 1);

    /// <summary>Returns an amount increased by a buff.</summary>
    public static float Increase(float amount, float buff) => amount * (1 + buff);

    /// <summary>
    /// Returns a cost or time reduced by a buff, as a whole number. Halves are rounded to the nearest even number.
    /// </summary>
    public static int ReduceAndRound(float amount, float buff = 0) => (int)MathF.Round(Reduce(amount, buff));

    /// <summary>Returns how many soldiers a barracks or hospital has room for.</summary>
    public static int Capacity(long limit, float buff) => (int)MathF.Round(Increase(limit, buff));
}
