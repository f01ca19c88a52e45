namespace Movra.Rules;

public static class BuffRule
{
    /// <summary>A cost or a time under a buff that lowers it.</summary>
    public static float Lowered(float amount, float buff) => amount / (buff + 1);

    /// <summary>Whole seconds of a time; halves go to the even one.</summary>
    public static int Seconds(float time, float buff = 0) => (int)MathF.Round(Lowered(time, buff));
}
