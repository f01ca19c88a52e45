using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Calculates a hero's properties and power. Adds up values in single precision and in the same order as clients, so
/// that both get the same result.
/// </summary>
internal static class HeroPower
{
    /// <param name="hero">The hero's record.</param>
    public static int Calculate(GameTables tables, JsonNode hero)
    {
        var props = Properties(tables, hero);
        var propertyRows = tables["property_desc"];
        var convertedAttack =
            props.GetValueOrDefault("attack") * propertyRows.Single("attack.combat_power_conversion");
        var sum = 0f;
        var rates = new RateRule(constant => tables["formula"].Single(constant));
        foreach (var (name, value) in props)
        {
            var row = propertyRows[name];
            var rule = new PowerRule(
                row.Int("formula"), row.Single("combat_power_conversion"), row.Single("combat_power_unit"),
                row.Single("factor"));
            sum += rule.CalculatePower(name, value, convertedAttack, hero.Int("lv"), rates);
        }
        return (int)MathF.Round(sum);
    }

    /// <summary>
    /// Returns the hero's properties: the sum of his base values, what he has gained by levels, quality and stars, and
    /// the values of his equipment.
    /// </summary>
    public static OrderedDictionary<string, float> Properties(GameTables tables, JsonNode hero)
    {
        var row = tables["hero"][hero.Text("id")];
        var growth = HeroRule.CalculateGrowthFactor(tables["hero_exp"].Take(hero.Int("lv"))
            .Select(level => (level.Value.Single("lv_coefficient"), level.Value.Single("equal_coefficient"))));

        OrderedDictionary<string, float> props = [], equipment = [];
        Add(props, row.At("cp"), 1);
        var quality = Math.Clamp(hero.Int("quality"), 1, HeroRule.QualityCount);
        Add(props, row.At($"{HeroRule.GrowthColumn(quality)}.{hero.Int("star")}"), growth);
        foreach (var (_, piece) in hero.At("military").Members())
            Add(equipment, HeroEquipmentTable.RowOf(tables, piece).At("cp"), 1);
        foreach (var (name, value) in equipment)
            props[name] = props.GetValueOrDefault(name) + value;
        return props;
    }

    private static void Add(OrderedDictionary<string, float> props, JsonNode? values, float factor)
    {
        foreach (var (name, _) in values.Members())
            props[name] = Math.Max(0, props.GetValueOrDefault(name) + values.Single(name) * factor);
    }

    private static float Single(this JsonNode? node, string path) => (float)node.Double(path);
}
