namespace Movra.Rules;

public static class BuildingRule
{
    /// <summary>
    /// The type of building without which no other building can be upgraded beyond <see cref="MaxLevelWithoutStars"/>.
    /// </summary>
    public const string StarTower = "B32";

    /// <summary>The highest level without stars. Upgrades beyond it earn a building stars.</summary>
    public const int MaxLevelWithoutStars = 30;

    private const int FirstStarLevel = 40;

    public const int LevelsPerStar = 10;

    /// <summary>Returns the level that a newly constructed building of a type has.</summary>
    public static int FirstLevel(string type) => type == StarTower ? FirstStarLevel : 1;

    /// <summary>
    /// Returns the row of "building_num" that limits the number of buildings of each type at a castle level.
    /// </summary>
    public static int LimitRow(int castleLevel) => Math.Min(castleLevel, MaxLevelWithoutStars);

    /// <summary>
    /// Whether a building earns a star by reaching a level. The player has to confirm such an upgrade.
    /// </summary>
    public static bool EarnsStar(string type, int level) =>
        level > MaxLevelWithoutStars && level % LevelsPerStar == 0 && level != FirstLevel(type);

    /// <param name="speed">The construction speed buff.</param>
    /// <param name="loginFactor">The factor that a temporary login bonus applies to costs and times; 1 without a
    /// bonus.</param>
    public static int CalculateConstructionSeconds(long time, float speed, float loginFactor) =>
        (int)MathF.Round(loginFactor * BuffRule.Reduce(time, speed));

    /// <param name="costReduction">The buff that reduces construction costs.</param>
    /// <param name="loginFactor">The factor that a temporary login bonus applies to costs and times; 1 without a
    /// bonus.</param>
    public static int Cost(long amount, float costReduction, float loginFactor) =>
        (int)(loginFactor * BuffRule.Reduce(amount, costReduction));

    /// <summary>Returns what an alliance pays for one of its buildings.</summary>
    /// <param name="discount">The discount on the alliance's next flag; 0 for other buildings.</param>
    public static int AllianceCost(long amount, float costReduction, float discount) =>
        (int)MathF.Ceiling(amount / (costReduction + 1 + discount));
}
