/*
 * Keeps one hero id in m_hero_id and redraws the dialog from it. Draw takes the id from the
 * "heroId" argument, while ChangeHero swaps it for a neighbour in the "m_heroIds" argument. Both
 * then call UpdateUI, which shows the figure and title and passes the hero's skills to ShowSkill,
 * whose tap handlers play clips on that same figure.
 */
namespace Movra.Game;

/// <summary>Shows a hero's figure and skills. Tapping a skill makes the figure perform it.</summary>
[RequiresChild("HeroInfo", typeof(Widget))]
public class UIHeroExhibition : HeroDialog
{
    private string m_hero_id = "";

    private XModelPreviewer Figure => xWidget<XModelPreviewer>("heroMode");

    public static void Show(string heroId, List<string>? m_heroIds) =>
        UIMgr.instance.ShowUI("HeroExhibitionUI", JsonTree.Create("heroId", heroId, "m_heroIds", m_heroIds));

    public void ChangeHero(int step)
    {
        m_hero_id = HeroPager.ChangeHero(Args.GetStringList("m_heroIds"), m_hero_id, step);
        UpdateUI();
    }

    public void UpdateUI()
    {
        var row = Row("hero", m_hero_id);
        // Without server data the hero counts as level 0.
        var level = Heroes.GetHeroServerDataByID(m_hero_id)?.GetInt("lv") ?? 0;
        (Figure.isCanRotate, Figure.prefixAnimName) = (false, "Win");
        ShowFigure(row);
        SetText("title", Text(row.GetString("name")));
        // Index counts from 0 but the slots count from 1, so the first skill goes to "HeroInfo/1".
        foreach (var (index, id) in SkillController.GetSkillsIDs(row).Index())
            ShowSkill(xSubObject($"HeroInfo/{index + 1}"), Row("skill", id),
                SkillController.getSkillUnlockLvById(m_hero_id, level, id));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("preHeroBtn", () => ChangeHero(-1));
        OnTap("nextHeroBtn", () => ChangeHero(1));
    }

    protected override void Draw()
    {
        m_hero_id = Args.GetString("heroId");
        UpdateUI();
    }

    private void ShowSkill(SceneObject slot, JsonTree skill, int level)
    {
        var icon = slot.GetWidget<XTextureWithMask>("Icon");
        icon.SetTextureBySpriteName(skill.GetString("icon"));
        icon.SetGray(level < 1);
        slot.SetText("Lbl", level);
        slot.SetActive("Text", level > 0);
        slot.SetListener(() =>
        {
            // The level is written to a copy, so that the skill's row stays unchanged.
            var shown = skill.Clone();
            shown["level"] = level;
            UITip.ShowZubHeroSkillTip(shown);
            if (skill.GetString("execute_action_id") is { Length: > 0 } clip)
                Figure.PlayAnimation(clip);
        });
    }
}
