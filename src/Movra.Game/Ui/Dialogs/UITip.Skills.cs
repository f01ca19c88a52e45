/*
 * Fills the panel of the kind "zubHeroSkill" when FillPanel calls ShowHeroSkill. The skill tree
 * that the opener passed supplies id, level and name, while the "skill" config row with that id
 * supplies the keys of the description texts. FormatEffects then decides which levels to describe
 * and which hero level to ask for, and FormatEffectAtLevel renders one level through skillDesc.
 */
namespace Movra.Game;

// Tips about the skills of heroes: the effect at the current level and at the next one.
public partial class UITip
{
    public static string skillDesc(JsonTree skill, string desc) => TagParser.instance.ParseSkillDesc(skill, desc);

    private static void ShowHeroSkill(SceneObject panel, JsonTree skill)
    {
        var (id, level) = (skill.GetString("id"), skill.GetInt("level"));
        var row = ConfigManager.GetConfig("skill", id) ?? JsonTree.Empty;
        panel.GetWidget<Label>("label_title").Text = Localization.Get(skill.GetString("name"))
            + (level != 0 ? $"Lv.{level}" : "");
        panel.GetWidget<Label>("label_desc").Text = $"{BodyColor}{Localization.Get(row.GetString("desc"))}[-]";
        var effect = FormatEffects(skill, id, level, Localization.Get(row.GetString("levelup_desc")));
        panel.GetWidget<Label>("label_effect").Text = effect;
        panel.Need("line2").SetActive(effect.Length > 0);
    }

    private static string FormatEffects(JsonTree skill, string id, int level, string desc)
    {
        // Level 0 yields an empty text, so ShowHeroSkill also hides "line2".
        if (level == 0)
            return "";
        // A locked skill gets the hero level needed for its own level, not for the next one.
        if (!skill.GetBool("unlocked") && !GlobalManager.main_actor!.GetSkillController().SkillIsActive(id))
            return $"{FormatEffectAtLevel(skill, level, desc)}\n\n"
                + FormatNeededHeroLevel(SkillController.GetSkillLvUnLockNeedHeroLv(id, level));
        var currentEffect = FormatEffectAtLevel(skill, level, desc);
        var heroLevel = SkillController.GetSkillLvUnLockNeedHeroLv(id, level + 1);
        if (heroLevel <= 0 || !skill.GetBool("show_next_lv_desc", true))
            return currentEffect;
        // A skill at level 3 is described again at level 4 from a clone, so the caller's tree
        // keeps level 3.
        var nextLevelSkill = skill.Clone();
        nextLevelSkill["level"] = level + 1;
        return $"{currentEffect}\n\n{FormatEffectAtLevel(nextLevelSkill, level + 1, desc)}\n"
            + FormatNeededHeroLevel(heroLevel);
    }

    private static string FormatEffectAtLevel(JsonTree skill, int level, string desc) =>
        $"[B19201]{string.Format(CultureInfo.InvariantCulture, Localization.Get("Hero_Skill_Effect"), level)}:\n"
            + $"{BodyColor}{skillDesc(skill, desc)}[-]";

    private static string FormatNeededHeroLevel(int level) =>
        $"[C83B3B]({Localization.NameValue(Localization.Get("word_HG"), level)})[-]";
}
