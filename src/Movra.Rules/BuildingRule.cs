namespace Movra.Rules;

public static class BuildingRule
{
    /// <summary>Without it no building rises above <see cref="LastPlainLevel"/>.</summary>
    public const string StarTower = "B32";

    /// <summary>Beyond it a building earns stars.</summary>
    public const int LastPlainLevel = 30;

    private const int FirstStarLevel = 40;

    public const int LevelsPerStar = 10;

    /// <summary>The level at which a type of building is built.</summary>
    public static int FirstLevel(string type) => type == StarTower ? FirstStarLevel : 1;

    /// <summary>The row of "building_num" that tells how many buildings of each type a castle allows.</summary>
    public static int LimitRow(int castle) => Math.Min(castle, LastPlainLevel);

    /// <summary>Whether a building earns a star with a level, which the player confirms.</summary>
    public static bool IsStar(string type, int level) =>
        level > LastPlainLevel && level % LevelsPerStar == 0 && level != FirstLevel(type);

    /// <param name="speed">The buff of construction.</param>
    /// <param name="share">What the gift of the login leaves of costs and times; 1 without it.</param>
    public static int Seconds(long time, float speed, float share) =>
        (int)MathF.Round(share * BuffRule.Lowered(time, speed));

    /// <param name="saving">The buff of what construction costs.</param>
    /// <param name="share">As for <see cref="Seconds"/>.</param>
    public static int Cost(long amount, float saving, float share) => (int)(share * BuffRule.Lowered(amount, saving));

    /// <summary>What a building of an alliance costs it.</summary>
    /// <param name="discount">That of the next flag.</param>
    public static int AllianceCost(long amount, float saving, float discount) =>
        (int)MathF.Ceiling(amount / (saving + 1 + discount));
}
