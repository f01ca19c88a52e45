namespace Movra.Rules;

public static class HeroRule
{
    private static readonly string[] s_growth =
        ["grow_up", "rare_grow_up", "epic_grow_up", "legend_grow_up", "super_grow_up", "supreme_grow_up"];

    public static int QualityCount => s_growth.Length;

    /// <summary>
    /// Returns the column with the property values that a hero of this quality gains, to be multiplied by <see
    /// cref="CalculateGrowthFactor"/>.
    /// </summary>
    public static string GrowthColumn(int quality) => s_growth[quality - 1];

    /// <summary>Returns the factor for the property values that a hero has gained with his levels.</summary>
    /// <param name="levels">The columns "lv_coefficient" and "equal_coefficient" of all levels that the hero has
    /// reached.</param>
    public static float CalculateGrowthFactor(IEnumerable<(float Own, float Equal)> levels)
    {
        var sum = 0f;
        foreach (var (own, equal) in levels)
            sum += own * (equal + 1);
        return sum;
    }
}
