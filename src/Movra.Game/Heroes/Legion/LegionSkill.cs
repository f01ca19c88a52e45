namespace Movra.Game;

/// <summary>A skill that strengthens the troops a hero leads. The hero's quality and stars unlock it.</summary>
/// <param name="Hero">The hero's row.</param>
/// <param name="Index">The number of the skill's column in that row, such as 7 for "sk7".</param>
public readonly record struct LegionSkill(JsonTree Hero, int Index)
{
    public string Name => Localization.Get(Row.GetString("skill_name"));

    public string Description => Localization.Get(Row.GetString("desc_name"));

    public int RequiredQuality => Unlock.GetInt("need_quality");

    public int RequiredStar => Unlock.GetInt("need_star");

    /// <summary>The values of the skill's effects as texts with their signs.</summary>
    public IEnumerable<string> Values
    {
        get
        {
            var effects = Row.GetSubJsonTree("effect") ?? JsonTree.Empty;
            var target = Row.GetInt("target_f");
            return effects.GetKeys().Select(key =>
                (effects.GetFloat(key) > 0 ? "+" : "")
                    + PropertyFormatMgr.FormatPropValue($"{target}_{key}", effects.GetFloat(key)));
        }
    }

    private JsonTree Row => ConfigManager.GetConfig("skill_legion", Hero.GetString("sk" + Index)) ?? JsonTree.Empty;

    private JsonTree Unlock => ConfigManager.GetConfig("skill_hero_unlock", "sk" + Index) ?? JsonTree.Empty;

    /// <summary>Returns the five legion skills that belong to a quality.</summary>
    public static List<LegionSkill> GetHeroLegionSkills(JsonTree hero, int quality) =>
        [.. Enumerable.Range(HeroController.GetLegionSkillsStartIndex(quality), 5)
            .Select(index => new LegionSkill(hero, index))];

    public bool IsUnlocked(int quality, int star) => (quality, star).CompareTo((RequiredQuality, RequiredStar)) >= 0;

    /// <summary>Returns a line for each effect of the skill, in the colours of an unlocked skill.</summary>
    public string ActiveLines(string indent = "") =>
        FormatEffects($"{indent}[FE8023]{Description}[-] [36A756]", "[-]\n");

    /// <summary>Returns a line for each effect of the skill, with the quality and star that unlock the skill.</summary>
    public string LockedLines(string indent = "") =>
        FormatEffects($"{indent}[636363]{Description} ", "[-] [FF0000]" + string.Format(
            CultureInfo.InvariantCulture, Localization.Get("panelLe_activation"),
            XColorTable.HeroQualityToBBCode(RequiredQuality) + HeroController
                .QualityToName(RequiredQuality, false), RequiredStar
                + "[FF0000]")
            + "[-][-][-]\n");

    private string FormatEffects(string prefix, string suffix) =>
        string.Concat(Values.Select(value => prefix + value + suffix));
}
