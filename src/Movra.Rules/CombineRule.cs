namespace Movra.Rules;

/// <summary>Gems, and the materials of the lord's equipment, make greater ones.</summary>
public static class CombineRule
{
    /// <summary>So many of one step are one of the next.</summary>
    public const int PerStep = 4;

    /// <summary>How many make one that is so many steps higher.</summary>
    public static int Worth(int steps) => (int)Math.Pow(PerStep, steps);
}
