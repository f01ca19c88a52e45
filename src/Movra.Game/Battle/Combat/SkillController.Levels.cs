namespace Movra.Game;

// Skills rise with their hero's level.
public partial class SkillController
{
    /// <summary>The skills that a hero learns or raises at a level, each with "id", its new "lv" and its "pos".</summary>
    public List<JsonTree> GetHeroLvCanUnLockSkillIdLvs(JsonTree hero, int lv)
    {
        var level = ConfigManager.GetConfig("hero_exp", "herolv_" + lv) ?? JsonTree.Empty;
        var row = ConfigManager.GetConfig("hero", hero.GetString("id")) ?? JsonTree.Empty;
        return [.. Enumerable.Range(1, HeroSkills).Where(place => level.GetInt("unlock_lv_sk" + place) != 0)
            .Select(place => JsonTree.Create("id", row.GetString("sk" + place), "lv", level.GetInt("unlock_lv_sk" + place), "pos", place))];
    }

    /// <summary>Adds the skills that a level brings to a change set.</summary>
    public void SetUpdateSkillLevelToJsonTree(string heroIdu, int hero_lv, JsonTree jt)
    {
        if (Object.GetHeroController()!.GetHeroServerDataByID(heroIdu) is not { } hero)
            return;
        foreach (var skill in GetHeroLvCanUnLockSkillIdLvs(hero, hero_lv))
            jt[$"heroView.had.{heroIdu}.skills.{skill.GetString("id")}"] = skill.GetInt("lv");
    }
}
