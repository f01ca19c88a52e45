/*
 * Compares the hero's power now with that at one level higher; the new skill levels come from the
 * caller. OnShow fills the dialog and keeps the cost, so that ShowCost can draw it again later.
 * Nothing is levelled up here: confirming only closes the dialog and runs the caller's callback.
 */
namespace Movra.Game;

/// <summary>
/// Asks the player to confirm a level-up that also raises skills, and shows the new power and skills.
/// </summary>
public class UIHeroUpLvTip : HeroScreen
{
    private HeroLevelCost m_cost;

    /// <param name="skills">The skills, each with its "id" and its new level "lv".</param>
    /// <param name="cb">Called when the player confirms.</param>
    public static void Show(string hero_id, List<JsonTree> skills, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI("HeroUpLvTipUI", JsonTree.Create("hero_id", hero_id, "skill_list", skills, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (Heroes.GetHeroByID(e.ps.GetString("hero_id")) is not { } hero)
            return;
        xWidget<XList>("skillList").Refill(e.ps.GetSubJsonTreeList("skill_list"), (row, skill) =>
        {
            var id = skill.GetString("id");
            // An inactive skill counts as level 0, an active one without a stored level as 1.
            var currentLevel = Player.GetSkillController().SkillIsActive(id) ? hero.GetInt("skills." + id, 1) : 0;
            row.GetWidget<XZubViewBox>("CurSkill").SetHeroSkill(SkillRow(id), currentLevel, false);
            row.GetWidget<XZubViewBox>("NextSkill").SetHeroSkill(SkillRow(id), skill.GetInt("lv"), false);
        });

        var level = hero.GetInt("lv");
        SetText("curPower", $"{HeroController.GetHeroSword(hero):N0}");
        // Changes the tree that the current power was read from, so that must come first. From
        // level 10, the next power is calculated with 11, but the cost below still starts from 10.
        hero["lv"] = level + 1;
        SetText("nextPower", $"{HeroController.GetHeroSword(HeroController.GetHeroProp(hero)):N0}");
        m_cost = HeroController.GetHeroNextLvUpCondition(level);
        ShowCost();
        var onConfirm = e.ps.GetUIEventCallback("cb");
        xButton("enter").SetListener(() =>
        {
            CloseUI();
            onConfirm?.Invoke(JsonTree.Empty);
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(ShowCost, XHeroCostStrip.Paths);
    }

    /// <summary>
    /// A skill without a configured row gets one that holds only its id.
    /// </summary>
    private static JsonTree SkillRow(string id) =>
        ConfigManager.GetConfig("skill", id)?.Clone() ?? JsonTree.Create("id", id);

    private void ShowCost() => xWidget<XHeroCostStrip>("conditionG").ShowCost(m_cost);
}
