namespace Movra.Rules;

public static class MarchRule
{
    /// <param name="speed">The seconds per unit of distance.</param>
    /// <param name="min">The minimum duration in seconds.</param>
    public static int Seconds(int distance, int speed, float buff, int min) =>
        Math.Max((int)BuffRule.Reduce(distance * speed, buff), min);

    /// <summary>Returns the maximum number of soldiers in a march without heroes.</summary>
    public static int MaxSoldiers(long castleLimit, float permanentBuff, float timedBuff) =>
        (int)((1 + permanentBuff + timedBuff) * castleLimit);

    /// <summary>Returns how much a transport can load so that its limit arrives after tax.</summary>
    public static int MaxTransportLoad(int limit, float tax) => (int)MathF.Round(limit / (1 - tax));
}
