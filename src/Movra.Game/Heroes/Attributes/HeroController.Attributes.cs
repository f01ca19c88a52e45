namespace Movra.Game;

// Calculates the combat attributes of heroes in single precision and in a fixed order, so that the client, the server
// and battles get the same numbers.
public partial class HeroController
{
    private const int PassiveSkillType = 4;

    public static int QualityCount => HeroRule.QualityCount;

    /// <summary>
    /// Returns the growth of each attribute, without the factor for the hero's level. Returns null if the hero's row
    /// has no values for this quality and star.
    /// </summary>
    public static JsonTree? GetHeroGrowUp(string id, int quality, int star) =>
        quality >= 1 && quality <= QualityCount
            ? HeroOrCityHeroRow(id)?.GetSubJsonTree($"{HeroRule.GrowthColumn(quality)}.{star}")
            : throw new ArgumentOutOfRangeException(nameof(quality), quality, $"hero {id} has no such quality");

    public static JsonTree GetHeroBaseProp(JsonTree heroProp) =>
        GetHeroBaseProp(heroProp, heroProp.GetInt("lv", 1), heroProp.GetInt("star", 1), heroProp.GetInt("quality", 1));

    /// <summary>
    /// Returns a copy of the hero's data with the attributes that the hero has at the given level, star and quality,
    /// without equipment.
    /// </summary>
    public static JsonTree GetHeroBaseProp(JsonTree heroProp, int level, int star, int quality)
    {
        var id = heroProp.GetString("id");
        var hero = new JsonTree { prototype = HeroOrCityHeroRow(id) };
        hero.MergeOwn(heroProp);
        var (grow, gain) = (Sum(GetHeroGrowUp(id, quality, star)), Sum(GetHeroGrowUp(id, quality, star)));
        gain.EachMulNumber(GetGrowLevelFactor(level));
        hero["level"] = level;
        hero["n_cp"] = Sum(hero.prototype?.GetSubJsonTree("cp"), gain, heroProp.GetSubJsonTree("guard_hero_effect"));
        hero["n_cp_grow"] = grow;
        return hero;
    }

    public static JsonTree GetHeroAllEquipCp(JsonTree heroProp) =>
        Sum([.. heroProp.GetSubJsonTreeList("military").Select(static piece => ZubItemController.GetEquipCp(piece))]);

    public static JsonTree GetHeroProp(JsonTree heroBaseInfo) =>
        GetHeroProp(heroBaseInfo, heroBaseInfo.GetInt("lv", 1), heroBaseInfo.GetInt("star", 1),
            heroBaseInfo.GetInt("quality", 1));

    /// <summary>
    /// Returns a copy of the hero's data with the attributes that the hero has at the given level, star and quality,
    /// including equipment.
    /// </summary>
    public static JsonTree GetHeroProp(JsonTree heroProp, int level, int star, int quality)
    {
        var hero = GetHeroBaseProp(heroProp, level, star, quality);
        hero.GetSubJsonTree("n_cp")!.AddNumberic(GetHeroAllEquipCp(heroProp), true);
        return hero;
    }

    /// <summary>Returns a title's bonuses as two sets of attributes: fixed amounts, then percentages.</summary>
    public static List<JsonTree> GetTitleCpList(JsonTree? titleCp)
    {
        List<JsonTree> bonuses = [new(), new()];
        foreach (var (name, _) in titleCp ?? JsonTree.Empty)
            AddBonus(bonuses, name, titleCp!.GetFloat(name));
        return bonuses;
    }

    /// <summary>
    /// Returns the bonuses of a hero's passive skills as two sets of attributes: fixed amounts, then percentages. A
    /// skill's effects are found by the placeholders in its description: "{dmg_17}" stands for the effect "17".
    /// </summary>
    public static List<JsonTree> GetSkillCpList(JsonTree hero)
    {
        List<JsonTree> bonuses = [new(), new()];
        foreach (var skill in hero.GetSubJsonTreeList("skill"))
        {
            var row = ConfigManager.GetConfig("skill", skill.GetString("skill_id"));
            skill.prototype ??= row;
            if (!skill.GetBool("usable") || row?.GetInt("skill_type") != PassiveSkillType)
                continue;
            foreach (var segment in Localization.Get(skill.GetString("levelup_desc")).Split('{'))
            {
                var start = segment.IndexOf('_') + 1;
                var end = segment.IndexOf('}');
                if (start == 0 || end < start)
                    continue;
                var effectId = segment[start..end];
                var name = ConfigManager.GetConfig("effect", effectId)?.GetString("numeric_type") ?? "";
                if (PropertyFormatMgr.IsShowDetail(name)
                    && SkillController.GetSkillEffectValue(skill, effectId) is not 0 and var value)
                    AddBonus(bonuses, name, value);
            }
        }
        return bonuses;
    }

    /// <summary>
    /// Returns a hero's attributes including skills and title. If the hero already has complete attributes as "cp",
    /// returns a copy of those.
    /// </summary>
    public static JsonTree GetHeroCompleteNcp(JsonTree? hero, JsonTree? titleCp)
    {
        if (hero?.GetObject("cp", excludeProto: true) is JsonTree { IsEmpty: false } complete)
            return Sum(complete);
        if (hero?.GetSubJsonTree("n_cp") is not { IsEmpty: false } baseAttributes)
            return new JsonTree();
        var skills = GetSkillCpList(hero);
        var title = GetTitleCpList(titleCp);
        var increased = Sum(baseAttributes);
        increased.AddByPercent(Sum(title[1], skills[1]), true);
        return Sum(increased, title[0], skills[0], hero.GetSubJsonTree("n_cp_2"));
    }

    /// <summary>
    /// Returns the hero's "cp", the complete attributes. Adds an empty set to the hero if there is none.
    /// </summary>
    public static JsonTree GetCombatProps(JsonTree hero)
    {
        if (hero.GetSubJsonTree("cp") is not { } props)
            hero["cp"] = props = new JsonTree();
        return props;
    }

    /// <summary>
    /// Returns the attributes that a hero gains from the temple's battle skills. A skill's row lists the numbers of the
    /// heroes it affects.
    /// </summary>
    public static JsonTree GetBattleSkillCp(JsonTree hero, JsonTree? battleSkill)
    {
        var sum = new JsonTree();
        foreach (var (id, value) in battleSkill ?? JsonTree.Empty)
        {
            if (value is not JsonTree skill || ConfigManager.GetConfig("war_temple_skill", id) is not { } row
                || !row.GetIntList("effect_hero").Contains(NumberOf(hero)))
                continue;
            var effectId = row.GetString("effect_id");
            if (ConfigManager.GetConfig("effect", effectId)?.GetString("numeric_type") is { Length: > 0 } name)
                sum.AddFloat(name, SkillController.GetSkillEffectValue(skill, effectId), true);
        }
        return sum;
    }

    public JsonTree? GetCombatProps(string heroID) => GetHeroByID(heroID) is { } hero ? GetCombatProps(hero) : null;

    /// <summary>
    /// Returns the hero's growth with its current stars, divided by the growth with its initial stars.
    /// </summary>
    public float GetHeroStarCpGrow(JsonTree hero) =>
        GrowthRatio(GetHeroStar(hero.GetString("id")), RowOf(hero).GetInt("star"));

    public float GetHeroStarCpGrow(string heroID) =>
        GetHeroServerDataByID(heroID) is { } hero ? GetHeroStarCpGrow(hero) : 1;

    public float GetHeroNextStarCpGrow(JsonTree hero) => GrowthRatio(
        GetHeroStar(hero.GetString("id")) + 1,
        ConfigManager.GetConfig("object", hero.GetString("id"))?.GetInt("star") ?? 0);

    private static float GrowthRatio(int star, int initialStar) =>
        ConfigManager.GetConfig("hero_awake_grow", star) is { } row
            && ConfigManager.GetConfig("hero_awake_grow", initialStar) is { } initialRow
            ? row.GetFloat("grow") / initialRow.GetFloat("grow")
            : 1;

    private static JsonTree? HeroOrCityHeroRow(string id) =>
        ConfigManager.GetConfig("hero", id) ?? ConfigManager.GetConfig("city_hero", id);

    private static float GetGrowLevelFactor(int level) => HeroRule.CalculateGrowthFactor(
        Enumerable.Range(1, Math.Max(0, level)).Select(LevelRow)
            .Select(static row => (row.GetFloat("lv_coefficient"), row.GetFloat("equal_coefficient"))));

    /// <summary>
    /// Adds up sets of attributes. If a sum falls below 0, it is set to 0 before the next set is added.
    /// </summary>
    private static JsonTree Sum(params ReadOnlySpan<JsonTree?> sets)
    {
        var sum = new JsonTree();
        foreach (var set in sets)
            if (set is not null)
                sum.AddNumberic(set, true);
        return sum;
    }

    /// <summary>
    /// Adds a bonus to the fixed amounts if it is above 1, otherwise to the percentages. Ignores unknown attributes.
    /// </summary>
    private static void AddBonus(List<JsonTree> bonuses, string name, float value)
    {
        if (ConfigManager.GetConfig("property_desc", name) is { IsEmpty: false })
            bonuses[value > 1 ? 0 : 1].AddFloat(name, value, true);
    }
}
