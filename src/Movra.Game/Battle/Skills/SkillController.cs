namespace Movra.Game;

/// <summary>Looks up heroes' skills and their values, and starts the battle that demonstrates them.</summary>
public partial class SkillController : XActorBehaviour
{
    private const int SkillSlotCount = 4;
    private const int PreviewPkType = 15;
    private const int PreviewSeconds = 10_000_000;

    /// <summary>
    /// Returns a skill with its level. For heroes this is the level of the skill, for other units the level of the
    /// unit.
    /// </summary>
    public static JsonTree GetSkillProp(JsonTree hero, string skill_id) => new()
    {
        prototype = ConfigManager.GetConfig("skill", skill_id),
        ["level"] = hero.GetString("type") == "hero"
            ? hero.GetSubJsonTree("skills", JsonTree.Empty).GetInt(skill_id)
            : hero.GetInt("level"),
        ["skill_id"] = skill_id,
    };

    public static List<JsonTree> GetSkillList(JsonTree hero, bool includeCommonAttack = false) =>
        [.. hero.GetSubJsonTree("skills", JsonTree.Empty).GetKeys().Select(id => GetSkillProp(hero, id))
            .Where(skill => includeCommonAttack || (SKILL_TYPE)skill.GetInt("skill_type") != SKILL_TYPE.GENERAL_SKILL)];

    /// <summary>Returns the value that an effect has at the skill's level.</summary>
    public static float GetSkillEffectValue(JsonTree skill, string effect_id) =>
        GetSkillEffectValue(skill.GetInt("level", 1), effect_id);

    public static float GetSkillEffectValue(int level, string effect_id) =>
        XEffect.GetAddValue(ConfigManager.GetConfig("effect", effect_id) ?? JsonTree.Empty, level);

    /// <summary>Returns null, because skills have no quality.</summary>
    public static JsonTree? GetSkillQualityConfig(int skill_level) => null;

    public static List<string> GetHeroSkillIds(string hero_id) =>
        [.. Slots.Select(slot =>
            GetHeroSkillIdByPos(ConfigManager.GetConfig("hero", hero_id) ?? JsonTree.Empty, slot))];

    /// <summary>
    /// Returns a hero's skill ids in the order in which screens list them, with the rage skill first.
    /// </summary>
    public static List<string> GetSkillsIDs(JsonTree hero) =>
        [.. new[] { 3, 1, 2, 4 }.Select(slot => GetHeroSkillIdByPos(hero, slot))];

    /// <summary>
    /// Returns the id of the skill in a slot; empty if there is none. <paramref name="hero"/> can be a row of the table
    /// "hero", or a hero of the player, which only refers to that row.
    /// </summary>
    public static string GetHeroSkillIdByPos(JsonTree hero, int slot) =>
        hero.GetString("sk" + slot, null)
            ?? ConfigManager.GetConfig("hero", hero.GetString("id"))?.GetString("sk" + slot) ?? "";

    /// <summary>Returns the slot of a skill, counted from 1; 0 for a skill that no hero has.</summary>
    public static int GetSkillInHeroPos(string skill_id) =>
        Rows("hero").Where(static row => row.GetString("type") == "hero")
            .Select(row => SlotOf(row, skill_id)).FirstOrDefault(static slot => slot > 0);

    /// <summary>Returns the player's hero who has a skill, or null.</summary>
    public JsonTree? GetHeroBySkillId(string skill_id) =>
        Object.GetHeroController().FirstOrDefault(hero => SlotOf(hero, skill_id) > 0);

    /// <summary>Starts a battle in which two teams of heroes demonstrate their skills.</summary>
    public void OnStartCombat(List<string> heroes, List<string> enemies)
    {
        var context = BattleContext.CreateBattleContext(
            CreateSide(), CreateSide(), PreviewPkType, "skillpreview", PreviewSeconds, null, 0, 0, "", "",
            ["side", "side"], null);
        GlobalManager.instance.StartBattle("Skill",
            JsonTree.Create("battle_context", context, "a_team", heroes, "b_team", enemies));

        static SceneObject CreateSide() => ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, new JsonTree());
    }

    private static IEnumerable<int> Slots => Enumerable.Range(1, SkillSlotCount);

    private static IEnumerable<JsonTree> Rows(string table) =>
        (ConfigManager.GetConfig(table) ?? JsonTree.Empty).Values.OfType<JsonTree>();

    private static int SlotOf(JsonTree hero, string skill_id) =>
        Slots.FirstOrDefault(slot => GetHeroSkillIdByPos(hero, slot) == skill_id);
}
