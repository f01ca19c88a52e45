namespace Movra.Game;

/// <summary>What a star gives the troops that a hero leads.</summary>
/// <param name="Hero">His row.</param>
/// <param name="Place">The number of the skill's column in that row.</param>
public readonly record struct LegionSkill(JsonTree Hero, int Place)
{
    public string Name => Localization.Get(Row.GetString("skill_name"));

    public string Description => Localization.Get(Row.GetString("desc_name"));

    public int NeedQuality => Unlock.GetInt("need_quality");

    public int NeedStar => Unlock.GetInt("need_star");

    /// <summary>Its effects as they are written, with their signs.</summary>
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

    private JsonTree Row => ConfigManager.GetConfig("skill_legion", Hero.GetString("sk" + Place)) ?? JsonTree.Empty;

    private JsonTree Unlock => ConfigManager.GetConfig("skill_hero_unlock", "sk" + Place) ?? JsonTree.Empty;

    /// <summary>The five skills of a quality.</summary>
    public static List<LegionSkill> GetHeroLegionSkills(JsonTree hero, int quality) =>
        [.. Enumerable.Range(HeroController.GetLegionSkillsStartIndex(quality), 5)
            .Select(place => new LegionSkill(hero, place))];

    public bool IsReached(int quality, int star) => (quality, star).CompareTo((NeedQuality, NeedStar)) >= 0;

    /// <summary>A line for each effect, as in force.</summary>
    public string ActiveLines(string indent = "") => Lines($"{indent}[FE8023]{Description}[-] [36A756]", "[-]\n");

    /// <summary>A line for each effect, with what it still takes.</summary>
    public string LockedLines(string indent = "") =>
        Lines($"{indent}[636363]{Description} ", "[-] [FF0000]" + string.Format(
            CultureInfo.InvariantCulture, Localization.Get("panelLe_activation"),
            XColorTable.HeroQualityToBBCode(NeedQuality) + HeroController.QualityToName(NeedQuality, false), NeedStar
                + "[FF0000]")
            + "[-][-][-]\n");

    private string Lines(string before, string after) => string.Concat(Values.Select(value => before + value + after));
}
