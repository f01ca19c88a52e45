namespace Movra.Game;

public sealed partial class GlobalManager
{
    /// <summary>Seeds the battles' generator from the clock.</summary>
    /// <returns>The seed, for the battle's record.</returns>
    public static uint InitCombatRandomSeed() => combatRandom.InitSeed();

    public static void SetCombatRandomSeed(uint seed) => combatRandom.SetSeed(seed);

    /// <summary>A whole number from a to the greater of both; each end comes half as often as those between.</summary>
    public static int GetRandomRangeInt(int a, int b) =>
        (int)MathF.Round(random.NextSingle() * (Math.Max(a, b) - a) + a);

    public static float GetRandomRange(float a, float b) => (b - a) * random.NextSingle() + a;
}
