namespace Movra.Rules;

/// <summary>
/// How much a property contributes to a hero's power. The values are columns of the property's row in "property_desc".
/// </summary>
public readonly record struct PowerRule(int Formula, float Conversion, float Unit, float Factor)
{
    /// <summary>
    /// Returns the power that a property contributes. Formula 0 uses the property's value, formula 1 multiplies the
    /// attack by this value, and formula 2 multiplies the attack by the property's rate.
    /// </summary>
    /// <param name="attack">The hero's attack, multiplied by its own "combat_power_conversion".</param>
    public float CalculatePower(string property, float value, float attack, int level, RateRule rates) => Formula switch
    {
        0 when Unit != 0 => value * Conversion / Unit,
        1 => attack * value * Factor,
        2 => attack * (rates.CalculateRate(property, value, level) ?? 0) * Factor,
        _ => 0,
    };
}
