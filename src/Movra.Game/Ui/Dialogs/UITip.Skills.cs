namespace Movra.Game;

// What is told about a hero's skill: what it does now and at its next level.
public partial class UITip
{
    public static string skillDesc(JsonTree skill, string desc) => TagParser.instance.ParseSkillDesc(skill, desc);

    private static void ShowHeroSkill(SceneObject panel, JsonTree skill)
    {
        var (id, level) = (skill.GetString("id"), skill.GetInt("level"));
        var row = ConfigManager.GetConfig("skill", id) ?? JsonTree.Empty;
        panel.GetWidget<Label>("label_title").Text = Localization.Get(skill.GetString("name"))
            + (level != 0 ? $"Lv.{level}" : "");
        panel.GetWidget<Label>("label_desc").Text = $"{Body}{Localization.Get(row.GetString("desc"))}[-]";
        var effect = EffectOf(skill, id, level, Localization.Get(row.GetString("levelup_desc")));
        panel.GetWidget<Label>("label_effect").Text = effect;
        panel.Need("line2").SetActive(effect.Length > 0);
    }

    private static string EffectOf(JsonTree skill, string id, int level, string desc)
    {
        var controller = GlobalManager.main_actor!.GetSkillController();
        if (!controller.SkillIsActive(id))
        {
            return level == 0
                ? ""
                : $"{AtLevel(skill, level, desc)}\n\n{NeededHeroLevel(SkillController.GetSkillLvUnLockNeedHeroLv(id, level))}";
        }
        var current = AtLevel(skill, level, desc);
        var heroLevel = SkillController.GetSkillLvUnLockNeedHeroLv(id, level + 1);
        if (heroLevel <= 0 || !skill.GetBool("show_next_lv_desc", true))
            return current;
        var next = skill.Clone();
        next["level"] = level + 1;
        return $"{current}\n\n{AtLevel(next, level + 1, desc)}\n{NeededHeroLevel(heroLevel)}";
    }

    private static string AtLevel(JsonTree skill, int level, string desc) =>
        $"[B19201]{string.Format(CultureInfo.InvariantCulture, Localization.Get("Hero_Skill_Effect"), level)}:\n"
            + $"{Body}{skillDesc(skill, desc)}[-]";

    private static string NeededHeroLevel(int level) =>
        $"[C83B3B]({Localization.NameValue(Localization.Get("word_HG"), level)})[-]";
}
