namespace Movra.Game;

// A hero's combat properties. All of it is single precision in a fixed order: the server and battles have to come to
// the same numbers.
public partial class HeroController
{
    private const int StateSkill = 4;

    public static int GrowingQualities => HeroRule.Qualities;

    /// <summary>What a hero gains by each unit of the level factor; null where the table has nothing.</summary>
    public static JsonTree? GetHeroGrowUp(string id, int quality, int star) =>
        quality >= 1 && quality <= GrowingQualities
            ? UnitRowOf(id)?.GetSubJsonTree($"{HeroRule.GrowthColumn(quality)}.{star}")
            : throw new ArgumentOutOfRangeException(nameof(quality), quality, $"hero {id} has no such quality");

    public static JsonTree GetHeroBaseProp(JsonTree heroProp) =>
        GetHeroBaseProp(heroProp, heroProp.GetInt("lv", 1), heroProp.GetInt("star", 1), heroProp.GetInt("quality", 1));

    /// <summary>A computed hero without his equipment.</summary>
    public static JsonTree GetHeroBaseProp(JsonTree heroProp, int level, int star, int quality)
    {
        var id = heroProp.GetString("id");
        var hero = new JsonTree { prototype = UnitRowOf(id) };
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

    /// <summary>A computed hero as he would be at a level, star and quality.</summary>
    public static JsonTree GetHeroProp(JsonTree heroProp, int level, int star, int quality)
    {
        var hero = GetHeroBaseProp(heroProp, level, star, quality);
        hero.GetSubJsonTree("n_cp")!.AddNumberic(GetHeroAllEquipCp(heroProp), true);
        return hero;
    }

    /// <summary>A title's bonuses as two sets: amounts and shares.</summary>
    public static List<JsonTree> GetTitleCpList(JsonTree? titleCp)
    {
        List<JsonTree> bonuses = [new(), new()];
        foreach (var (name, _) in titleCp ?? JsonTree.Empty)
            AddBonus(bonuses, name, titleCp!.GetFloat(name));
        return bonuses;
    }

    /// <summary>
    /// What a hero's lasting skills add, as two sets: amounts and shares. Their descriptions name the effects:
    /// "{dmg_17}".
    /// </summary>
    public static List<JsonTree> GetSkillCpList(JsonTree hero)
    {
        List<JsonTree> bonuses = [new(), new()];
        foreach (var skill in hero.GetSubJsonTreeList("skill"))
        {
            var row = ConfigManager.GetConfig("skill", skill.GetString("skill_id"));
            skill.prototype ??= row;
            if (!skill.GetBool("usable") || row?.GetInt("skill_type") != StateSkill)
                continue;
            foreach (var piece in Localization.Get(skill.GetString("levelup_desc")).Split('{'))
            {
                var start = piece.IndexOf('_') + 1;
                var end = piece.IndexOf('}');
                if (start == 0 || end < start)
                    continue;
                var effect = piece[start..end];
                var name = ConfigManager.GetConfig("effect", effect)?.GetString("numeric_type") ?? "";
                if (PropertyFormatMgr.IsShowDetail(name)
                    && SkillController.GetSkillEffectValue(skill, effect) is not 0 and var value)
                    AddBonus(bonuses, name, value);
            }
        }
        return bonuses;
    }

    /// <summary>
    /// A hero's properties with his skills and a title. Those that he brings as his own "cp" are complete already.
    /// </summary>
    public static JsonTree GetHeroCompleteNcp(JsonTree? hero, JsonTree? titleCp)
    {
        if (hero?.GetObject("cp", excludeProto: true) is JsonTree { IsEmpty: false } complete)
            return Sum(complete);
        if (hero?.GetSubJsonTree("n_cp") is not { IsEmpty: false } naked)
            return new JsonTree();
        var skills = GetSkillCpList(hero);
        var title = GetTitleCpList(titleCp);
        var raised = Sum(naked);
        raised.AddByPercent(Sum(title[1], skills[1]), true);
        return Sum(raised, title[0], skills[0], hero.GetSubJsonTree("n_cp_2"));
    }

    /// <summary>A hero's own "cp", which is made where he has none.</summary>
    public static JsonTree GetCombatProps(JsonTree hero)
    {
        if (hero.GetSubJsonTree("cp") is not { } props)
            hero["cp"] = props = new JsonTree();
        return props;
    }

    /// <summary>What the battle skills of the temple add to a hero. Their rows list heroes by number.</summary>
    public static JsonTree GetBattleSkillCp(JsonTree hero, JsonTree? battleSkill)
    {
        var sum = new JsonTree();
        foreach (var (id, value) in battleSkill ?? JsonTree.Empty)
        {
            if (value is not JsonTree skill || ConfigManager.GetConfig("war_temple_skill", id) is not { } row
                || !row.GetIntList("effect_hero").Contains(NumberOf(hero)))
                continue;
            var effect = row.GetString("effect_id");
            if (ConfigManager.GetConfig("effect", effect)?.GetString("numeric_type") is { Length: > 0 } name)
                sum.AddFloat(name, SkillController.GetSkillEffectValue(skill, effect), true);
        }
        return sum;
    }

    public JsonTree? GetCombatProps(string heroID) => GetHeroByID(heroID) is { } hero ? GetCombatProps(hero) : null;

    /// <summary>How much faster a hero grows with his stars than with those that he came with.</summary>
    public float GetHeroStarCpGrow(JsonTree hero) =>
        StarRatio(GetHeroStar(hero.GetString("id")), RowOf(hero).GetInt("star"));

    public float GetHeroStarCpGrow(string heroID) =>
        GetHeroServerDataByID(heroID) is { } hero ? GetHeroStarCpGrow(hero) : 1;

    public float GetHeroNextStarCpGrow(JsonTree hero) => StarRatio(
        GetHeroStar(hero.GetString("id")) + 1,
        ConfigManager.GetConfig("object", hero.GetString("id"))?.GetInt("star") ?? 0);

    private static float StarRatio(int star, int first) =>
        ConfigManager.GetConfig("hero_awake_grow", star) is { } row
            && ConfigManager.GetConfig("hero_awake_grow", first) is { } start
            ? row.GetFloat("grow") / start.GetFloat("grow")
            : 1;

    private static JsonTree? UnitRowOf(string id) =>
        ConfigManager.GetConfig("hero", id) ?? ConfigManager.GetConfig("city_hero", id);

    private static float GetGrowLevelFactor(int level) => HeroRule.Growth(
        Enumerable.Range(1, Math.Max(0, level)).Select(LevelRow)
            .Select(static row => (row.GetFloat("lv_coefficient"), row.GetFloat("equal_coefficient"))));

    /// <summary>Adds sets of properties up in turn; none falls below 0 on the way.</summary>
    private static JsonTree Sum(params ReadOnlySpan<JsonTree?> sets)
    {
        var sum = new JsonTree();
        foreach (var set in sets)
            if (set is not null)
                sum.AddNumberic(set, true);
        return sum;
    }

    /// <summary>A bonus above 1 is an amount, any other a share.</summary>
    private static void AddBonus(List<JsonTree> bonuses, string name, float value)
    {
        if (ConfigManager.GetConfig("property_desc", name) is { IsEmpty: false })
            bonuses[value > 1 ? 0 : 1].AddFloat(name, value, true);
    }
}
