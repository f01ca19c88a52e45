namespace Movra.Rules;

public static class MarchRule
{
    /// <param name="secondsPerUnit">The seconds per unit of distance.</param>
    /// <param name="minSeconds">The minimum duration in seconds.</param>
    public static int CalculateTravelSeconds(int distance, int secondsPerUnit, float buff, int minSeconds) =>
        Math.Max((int)BuffRule.Reduce(distance * secondsPerUnit, buff), minSeconds);

    /// <summary>Returns the maximum number of soldiers in a march without heroes.</summary>
    public static int MaxSoldiers(long castleLimit, float permanentBuff, float timedBuff) =>
        (int)((1 + permanentBuff + timedBuff) * castleLimit);

    /// <summary>
    /// Returns the maximum load of a transport before tax. Its limit applies to what remains after tax.
    /// </summary>
    public static int MaxTransportLoad(int limit, float tax) => (int)MathF.Round(limit / (1 - tax));
}
