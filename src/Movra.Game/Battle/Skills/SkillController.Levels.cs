namespace Movra.Game;

// Skills rise with their hero's level.
public partial class SkillController
{
    /// <summary>
    /// The places whose skills are learnt or raised at a hero level, each with its "pos" and its new "lv".
    /// </summary>
    public static List<JsonTree> GetHeroLvCanUnLockSkillPos(int hero_lv) =>
        [.. Places.Where(place => RaisedTo(hero_lv, place) != 0)
            .Select(place => JsonTree.Create("pos", place, "lv", RaisedTo(hero_lv, place)))];

    /// <summary>The hero level that brings the skill in a place to a level; 0 when none does.</summary>
    public static int GetSkillLvUnLockNeedHeroLv(int pos, int skill_lv) =>
        Rows("hero_exp").FirstOrDefault(row => skill_lv != 0 && row.GetInt("unlock_lv_sk" + pos) == skill_lv)
            ?.GetInt("hero_lv") ?? 0;

    public static int GetSkillLvUnLockNeedHeroLv(string skill_id, int skill_lv) =>
        GetSkillLvUnLockNeedHeroLv(GetSkillInHeroPos(skill_id), skill_lv);

    /// <summary>The level that the skill in a place has at a hero level; 0 before it is learnt.</summary>
    public static int getSkillUnlockLvByPos(int hero_lv, int pos)
    {
        for (var level = hero_lv; level > 0; level--)
            if (RaisedTo(level, pos) is > 0 and var reached)
                return reached;
        return 0;
    }

    public static int getSkillUnlockLvById(string hero_id, int hero_lv, string skill_id) =>
        getSkillUnlockLvByPos(hero_lv, GetHeroSkillIds(hero_id).IndexOf(skill_id) + 1);

    public static bool SkillIsUnLock(int hero_lv, string skill_id) =>
        hero_lv >= GetSkillLvUnLockNeedHeroLv(skill_id, 1);

    /// <summary>Whether the player has the skill's hero, at a level at which the hero knows it.</summary>
    public bool SkillIsUnLock(string skill_id) =>
        GetHeroBySkillId(skill_id) is { } hero && SkillIsUnLock(hero.GetInt("lv"), skill_id);

    public bool SkillIsActive(string skill_id) => SkillIsUnLock(skill_id);

    /// <summary>
    /// The skills that a hero learns or raises at a level, each with "id", its new "lv" and its "pos".
    /// </summary>
    public List<JsonTree> GetHeroLvCanUnLockSkillIdLvs(JsonTree hero, int lv)
    {
        var skills = GetHeroLvCanUnLockSkillPos(lv);
        foreach (var skill in skills)
            skill["id"] = GetHeroSkillIdByPos(hero, skill.GetInt("pos"));
        return skills;
    }

    /// <summary>Adds the skills that a level brings to a change set.</summary>
    public void SetUpdateSkillLevelToJsonTree(string heroIdu, int hero_lv, JsonTree jt)
    {
        if (Object.GetHeroController().GetHeroServerDataByID(heroIdu) is not { } hero)
            return;
        foreach (var skill in GetHeroLvCanUnLockSkillIdLvs(hero, hero_lv))
            jt[$"heroView.had.{heroIdu}.skills.{skill.GetString("id")}"] = skill.GetInt("lv");
    }

    /// <summary>Gives a hero the skills that his present level brings.</summary>
    public void UpdateSkillLevel(string heroIdu)
    {
        if (Object.GetHeroController().GetHeroServerDataByID(heroIdu) is not { } hero)
            return;
        var changes = new JsonTree();
        SetUpdateSkillLevelToJsonTree(heroIdu, hero.GetInt("lv"), changes);
        Object.GetPropController().UpdatePropertySet(changes);
    }

    private static int RaisedTo(int hero_lv, int pos) =>
        ConfigManager.GetConfig("hero_exp", "herolv_" + hero_lv)?.GetInt("unlock_lv_sk" + pos) ?? 0;
}
