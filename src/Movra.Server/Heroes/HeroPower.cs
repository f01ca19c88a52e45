using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Calculates a hero's properties and power, in single precision and in the same order as clients.</summary>
internal static class HeroPower
{
    /// <param name="hero">The hero's record.</param>
    public static int Calculate(GameTables tables, JsonNode hero)
    {
        var props = Properties(tables, hero);
        var rules = tables["property_desc"];
        var attack = props.GetValueOrDefault("attack") * rules.Single("attack.combat_power_conversion");
        var sum = 0f;
        var rates = new RateRule(constant => tables["formula"].Single(constant));
        foreach (var (name, value) in props)
        {
            var rule = rules[name];
            var weight = new PowerRule(
                rule.Int("formula"), rule.Single("combat_power_conversion"), rule.Single("combat_power_unit"),
                rule.Single("factor"));
            sum += weight.CalculatePower(name, value, attack, hero.Int("lv"), rates);
        }
        return (int)MathF.Round(sum);
    }

    /// <summary>
    /// Returns the hero's properties: his own values, their growth with his level, and his equipment.
    /// </summary>
    public static OrderedDictionary<string, float> Properties(GameTables tables, JsonNode hero)
    {
        var row = tables["hero"][hero.Text("id")];
        var growth = HeroRule.Growth(tables["hero_exp"].Take(hero.Int("lv"))
            .Select(level => (level.Value.Single("lv_coefficient"), level.Value.Single("equal_coefficient"))));

        OrderedDictionary<string, float> props = [], worn = [];
        Add(props, row.At("cp"), 1);
        Add(props,
            row.At(
                $"{HeroRule.GrowthColumn(Math.Clamp(hero.Int("quality"), 1, HeroRule.Qualities))}.{hero.Int("star")}"),
                    growth);
        foreach (var (_, piece) in hero.At("military").Members())
            Add(worn, Piece.RowOf(tables, piece).At("cp"), 1);
        foreach (var (name, value) in worn)
            props[name] = props.GetValueOrDefault(name) + value;
        return props;
    }

    private static void Add(OrderedDictionary<string, float> props, JsonNode? set, float factor)
    {
        foreach (var (name, _) in set.Members())
            props[name] = Math.Max(0, props.GetValueOrDefault(name) + set.Single(name) * factor);
    }

    private static float Single(this JsonNode? node, string path) => (float)node.Double(path);
}
