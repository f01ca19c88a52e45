namespace Movra.Game;

public sealed partial class GlobalManager
{
    /// <summary>Initialises the random numbers of battles with a seed from the clock.</summary>
    /// <returns>The seed, which is needed to replay the battle.</returns>
    public static uint InitCombatRandomSeed() => combatRandom.InitSeed();

    public static void SetCombatRandomSeed(uint seed) => combatRandom.SetSeed(seed);

    /// <summary>
    /// Returns a random integer from a to b, or always a if b is smaller. Because of rounding, a and b themselves are
    /// half as likely as the numbers between them.
    /// </summary>
    public static int GetRandomRangeInt(int a, int b) =>
        (int)MathF.Round(random.NextSingle() * (Math.Max(a, b) - a) + a);

    public static float GetRandomRange(float a, float b) => (b - a) * random.NextSingle() + a;
}
