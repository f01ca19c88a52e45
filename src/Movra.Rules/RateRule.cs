namespace Movra.Rules;

/// <summary>
/// Converts a hero's points in a property to a rate. The more points there are, the less each further one adds.
/// </summary>
/// <param name="formula">Returns a constant from the table "formula".</param>
public sealed class RateRule(Func<string, float> formula)
{
    private const float MaxHaste = 0.9f;

    public float Miss(float points) => Curve(points, formula("miss_factor_1")) * formula("miss_factor_3");

    public float Critical(float points) =>
        Curve(points, formula("critical_attack_factor_1")) * formula("critical_attack_factor_3");

    public float BloodAbsorb(float points) =>
        Curve(points, formula("blood_absorb_factor_1")) * formula("blood_absorb_factor_3");

    public float HealOutput(float points) => Curve(points, formula("heal_factor_1")) * formula("heal_factor_3");

    public float RageRecover(float points) => Curve(points, formula("rage_auto_recover_factor_1"));

    /// <summary>
    /// Returns the share of full health that each recovery restores. Higher levels need more points for the same
    /// share.
    /// </summary>
    public float HpRecover(float points, int level) => formula("hp_auto_recover_factor_3") * Curve(points,
        formula("hp_auto_recover_factor_1")
            + formula("hp_auto_recover_factor_2") * MathF.Pow(level, formula("hp_auto_recover_factor_4")));

    public float Haste(float points) =>
        Math.Clamp(Curve(points, formula("attack_speed_factor_1")) * formula("attack_speed_factor_2"), 0, MaxHaste);

    /// <summary>
    /// Returns the rate of a property, or null if the property has none. A property that counters another one uses the
    /// other's formula.
    /// </summary>
    public float? CalculateRate(string property, float points, int level) => property switch
    {
        "attack_speed" => Haste(points),
        "miss" or "hit" => Miss(points),
        "critical_attack" or "re_crit" => Critical(points),
        "blood_absorb" or "re_blood" => BloodAbsorb(points),
        "heal_output" => HealOutput(points),
        "rage_recover_value" => RageRecover(points),
        "hp_recover_value" => HpRecover(points, level),
        _ => null,
    };

    private static float Curve(float points, float halfPoint) => points == 0 ? 0 : points / (halfPoint + points);
}
