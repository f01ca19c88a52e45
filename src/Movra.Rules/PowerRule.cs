namespace Movra.Rules;

/// <summary>How much a property counts for a hero's power: the columns of its row in "property_desc".</summary>
public readonly record struct PowerRule(int Formula, float Conversion, float Unit, float Factor)
{
    /// <summary>
    /// A property counts for itself (formula 0), or as a factor of the attack: as it is (1) or by its rate (2).
    /// </summary>
    /// <param name="attack">The attack by its own conversion.</param>
    public float Weigh(string property, float value, float attack, int level, RateRule rates) => Formula switch
    {
        0 when Unit != 0 => value * Conversion / Unit,
        1 => attack * value * Factor,
        2 => attack * (rates.Of(property, value, level) ?? 0) * Factor,
        _ => 0,
    };
}
