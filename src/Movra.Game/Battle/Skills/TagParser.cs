using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>Replaces the placeholders for numbers in the descriptions of skills.</summary>
public sealed partial class TagParser
{
    private const string ValuePrefix = "dmg_";

    public static TagParser instance { get; } = new();

    /// <summary>
    /// Inserts the values that a skill's effects have at the skill's level into its description. "{dmg_17}" stands for
    /// the value of effect 17.
    /// </summary>
    public string ParseSkillDesc(JsonTree skill, string desc) => Placeholder().Replace(desc, match =>
    {
        var placeholder = match.Groups[1].Value;
        if (!placeholder.Contains(ValuePrefix, StringComparison.Ordinal))
            return "";
        var id = placeholder.Replace(ValuePrefix, "", StringComparison.Ordinal);
        var effect = ConfigManager.GetConfig("effect", id) ?? JsonTree.Empty;
        var isPercentage = (UNIT)effect.GetInt("unit") == UNIT.PERCENT || effect.GetFloat("base_value_added") < 1;
        return PropertyFormatMgr.FormatPropValue(SkillController.GetSkillEffectValue(skill, id),
            isPercentage ? "percent" : "int");
    });

    [GeneratedRegex(@"[{%](\w+)[%}]")]
    private static partial Regex Placeholder();
}
