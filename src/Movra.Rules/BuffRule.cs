namespace Movra.Rules;

public static class BuffRule
{
    /// <summary>A cost or a time under a buff that lowers it.</summary>
    public static float Lowered(float amount, float buff) => amount / (buff + 1);

    /// <summary>An amount under a buff that raises it.</summary>
    public static float Raised(float amount, float buff) => amount * (1 + buff);

    /// <summary>A lowered cost or time as a whole number; halves go to the even one.</summary>
    public static int Rounded(float amount, float buff = 0) => (int)MathF.Round(Lowered(amount, buff));

    /// <summary>How many soldiers there is room for, in a barracks or in a hospital.</summary>
    public static int Room(long limit, float buff) => (int)MathF.Round(Raised(limit, buff));
}
