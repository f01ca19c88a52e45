/*
 * Fills a row of buttons with the current team and shows the skills of the selected hero in five
 * slots. A tap on a hero goes through UpdateSkills, which binds the slots to that unit, and a tap
 * on a slot forces the skill. A double tap on a hero, or a tap on an empty button, goes through
 * Restart, which lets the player pick a hero and starts the combat again with the new team.
 */
namespace Movra.Game;

/// <summary>
/// Controls that are shown on top of the battle in which heroes demonstrate their skills. The player can tap a skill to
/// use it, and can change the team.
/// </summary>
[RequiresChild("Hero1Skills")]
public class UISkillPreviewCombat : XUI
{
    /// <summary>
    /// The position in this array is the slot number, so sk5 fills slot 0, which shows the fixed
    /// "attack" icon.
    /// </summary>
    private static readonly string[] s_skillKeys = ["sk5", "sk3", "sk1", "sk2", "sk4"];

    public UISkillPreviewCombat() => (uiType, m_clickThrough) = (UI_TYPE.FULL_SCREEN, true);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xButton("PauseBtn").SetListener(UIBattlePause.Show);
        var units = GlobalManager.instance.currentBattleState?.aPlayerFormation?.ToList() ?? [];
        var list = xWidget<XList>("SkillBtnList");
        var ids = units.ConvertAll(static unit => unit.GetPropController().GetString("id"));
        list.Clear();
        for (var i = 0; i < UIDupTeam.TEAM_HERO_COUNT_MAX; i++)
        {
            // Creates a button for each possible place in the team. With three units, the first
            // three buttons get a hero and the others add one.
            var button = list.AddElement(layout: true)!.Object.Need<XActiveSkillButtonNew>();
            if (units.ElementAtOrDefault(i) is not { } unit)
            {
                button.Clear();
                button.SetListener(() => Restart(pickedId => [.. ids, pickedId]));
                continue;
            }
            button.SetUnit(unit);
            button.SetListener(() => UpdateSkills(unit));
            // SetUnit named the button after its hero, so the comparison replaces just that id and
            // keeps the order of the team.
            button.SetDoubleClickListener(() =>
                Restart(pickedId => ids.ConvertAll(id => id == button.Object.Name ? pickedId : id)));
        }
        if (units is [var first, ..])
            UpdateSkills(first);
    }

    // Opens the pause screen instead of closing this one, because without this screen there would be no way out of the
    // battle.
    public override void OnEscape() => UIBattlePause.Show();

    public void UpdateSkills(SceneObject unit)
    {
        if (unit == null)
            return;
        var hero = ConfigManager.GetConfig("hero", unit.GetPropController().GetString("id")) ?? JsonTree.Empty;
        foreach (var (i, key) in s_skillKeys.Index())
        {
            var slot = xSubObject($"Hero1Skills/{i}");
            var id = hero.GetString(key);
            var skill = ConfigManager.GetConfig("skill", id) ?? JsonTree.Empty;
            var isUsable = skill.GetEnum<SKILL_TYPE>("skill_type") != SKILL_TYPE.STATE_SKILL;
            slot.GetWidget<Sprite>("Icon").SetSpriteName(i == 0 ? "attack" : skill.GetString("icon"));
            slot.GetWidget<Sprite>("Icon").SetGrey(!isUsable);
            slot.SetListener(() =>
            {
                // Checks the unit on the click, because it can die after the slots were filled.
                if (isUsable && !unit.IsNullOrDead())
                    unit.GetCombatController().ForceUseSkill(id);
            });
            slot.Need("Tip").SetListener(() => UITip.ShowZubHeroSkillTip(skill));
        }
    }

    private static void Restart(Func<string, List<string>> changeTeam) => UISelectHero.Show(choice =>
    {
        // Drops empty ids, so replacing a hero with an empty choice makes the team smaller: [a, b]
        // becomes [a].
        var team = changeTeam(choice.GetString("hero_id")).FindAll(static id => id != "");
        UIMgr.instance.CloseUI("SelectHeroUI");
        GlobalManager.main_actor!.GetSkillController().OnStartCombat(team, team);
    });
}
