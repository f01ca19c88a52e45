using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>Replaces the placeholders for numbers in the descriptions of skills.</summary>
public sealed partial class TagParser
{
    private const string ValueMark = "dmg_";

    public static TagParser instance { get; } = new();

    /// <summary>
    /// Inserts the values of a skill's effects at its level into its description. "{dmg_17}" stands for the value of
    /// effect 17.
    /// </summary>
    public string ParseSkillDesc(JsonTree skill, string desc) => ValuePlace().Replace(desc, match =>
    {
        var word = match.Groups[1].Value;
        if (!word.Contains(ValueMark, StringComparison.Ordinal))
            return "";
        var id = word.Replace(ValueMark, "", StringComparison.Ordinal);
        var effect = ConfigManager.GetConfig("effect", id) ?? JsonTree.Empty;
        var isShare = (UNIT)effect.GetInt("unit") == UNIT.PERCENT || effect.GetFloat("base_value_added") < 1;
        return PropertyFormatMgr.FormatPropValue(SkillController.GetSkillEffectValue(skill, id),
            isShare ? "percent" : "int");
    });

    [GeneratedRegex(@"[{%](\w+)[%}]")]
    private static partial Regex ValuePlace();
}
