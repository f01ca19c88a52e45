namespace Movra.Rules;

/// <summary>How gems, and materials for the lord's equipment, are combined into better ones.</summary>
public static class CombineRule
{
    /// <summary>How many items of one level combine into one of the next level.</summary>
    public const int ItemsPerLevel = 4;

    /// <summary>Returns how many items are needed for one item that is the given number of levels higher.</summary>
    public static int ItemsNeeded(int levels) => (int)Math.Pow(ItemsPerLevel, levels);
}
