namespace Movra.Game;

// The levels of skills, which rise with the level of their hero.
public partial class SkillController
{
    /// <summary>
    /// Returns the skill slots that a hero unlocks or upgrades when he reaches the given level, each with its "pos" and
    /// its new "lv".
    /// </summary>
    public static List<JsonTree> GetHeroLvCanUnLockSkillPos(int hero_lv) =>
        [.. Slots.Where(slot => UnlockedLevelAt(hero_lv, slot) != 0)
            .Select(slot => JsonTree.Create("pos", slot, "lv", UnlockedLevelAt(hero_lv, slot)))];

    /// <summary>
    /// Returns the hero level at which the skill in a slot reaches the given skill level; 0 if no hero level unlocks
    /// it.
    /// </summary>
    public static int GetSkillLvUnLockNeedHeroLv(int slot, int skill_lv) =>
        Rows("hero_exp").FirstOrDefault(row => skill_lv != 0 && row.GetInt("unlock_lv_sk" + slot) == skill_lv)
            ?.GetInt("hero_lv") ?? 0;

    public static int GetSkillLvUnLockNeedHeroLv(string skill_id, int skill_lv) =>
        GetSkillLvUnLockNeedHeroLv(GetSkillInHeroPos(skill_id), skill_lv);

    /// <summary>
    /// Returns the level of the skill in a slot for a hero of the given level; 0 while the skill is locked.
    /// </summary>
    public static int getSkillUnlockLvByPos(int hero_lv, int slot)
    {
        for (var level = hero_lv; level > 0; level--)
            if (UnlockedLevelAt(level, slot) is > 0 and var reached)
                return reached;
        return 0;
    }

    public static int getSkillUnlockLvById(string hero_id, int hero_lv, string skill_id) =>
        getSkillUnlockLvByPos(hero_lv, GetHeroSkillIds(hero_id).IndexOf(skill_id) + 1);

    public static bool SkillIsUnLock(int hero_lv, string skill_id) =>
        hero_lv >= GetSkillLvUnLockNeedHeroLv(skill_id, 1);

    /// <summary>
    /// Whether the player has the hero with this skill, and the hero's level is high enough to unlock it.
    /// </summary>
    public bool SkillIsUnLock(string skill_id) =>
        GetHeroBySkillId(skill_id) is { } hero && SkillIsUnLock(hero.GetInt("lv"), skill_id);

    public bool SkillIsActive(string skill_id) => SkillIsUnLock(skill_id);

    /// <summary>
    /// Returns the skills that a hero unlocks or upgrades when he reaches the given level, each with its "id", its new
    /// "lv" and its "pos".
    /// </summary>
    public List<JsonTree> GetHeroLvCanUnLockSkillIdLvs(JsonTree hero, int lv)
    {
        var skills = GetHeroLvCanUnLockSkillPos(lv);
        foreach (var skill in skills)
            skill["id"] = GetHeroSkillIdByPos(hero, skill.GetInt("pos"));
        return skills;
    }

    /// <summary>
    /// Adds the new levels of the skills that a hero unlocks or upgrades at <paramref name="hero_lv"/> to the property
    /// changes in <paramref name="changes"/>.
    /// </summary>
    public void SetUpdateSkillLevelToJsonTree(string heroIdu, int hero_lv, JsonTree changes)
    {
        if (Object.GetHeroController().GetHeroServerDataByID(heroIdu) is not { } hero)
            return;
        foreach (var skill in GetHeroLvCanUnLockSkillIdLvs(hero, hero_lv))
            changes[$"heroView.had.{heroIdu}.skills.{skill.GetString("id")}"] = skill.GetInt("lv");
    }

    /// <summary>Unlocks or upgrades the skills that a hero gets at his current level.</summary>
    public void UpdateSkillLevel(string heroIdu)
    {
        if (Object.GetHeroController().GetHeroServerDataByID(heroIdu) is not { } hero)
            return;
        var changes = new JsonTree();
        SetUpdateSkillLevelToJsonTree(heroIdu, hero.GetInt("lv"), changes);
        Object.GetPropController().UpdatePropertySet(changes);
    }

    private static int UnlockedLevelAt(int hero_lv, int slot) =>
        ConfigManager.GetConfig("hero_exp", "herolv_" + hero_lv)?.GetInt("unlock_lv_sk" + slot) ?? 0;
}
