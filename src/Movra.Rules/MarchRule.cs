namespace Movra.Rules;

public static class MarchRule
{
    /// <param name="speed">The seconds for a unit of distance.</param>
    /// <param name="min">What even the shortest way takes.</param>
    public static int Seconds(int distance, int speed, float buff, int min) =>
        Math.Max((int)BuffRule.Lowered(distance * speed, buff), min);

    /// <summary>The soldiers of a march without heroes.</summary>
    public static int Soldiers(long castle, float lasting, float running) => (int)((1 + lasting + running) * castle);

    /// <summary>How much carts can be laden with, so that their limit arrives once the tax is paid.</summary>
    public static int Cartload(int limit, float tax) => (int)MathF.Round(limit / (1 - tax));
}
