namespace Movra.Game;

// Shows arrows at the buttons that the current hint or task asks the player to tap.
public partial class UIHero
{
    /// <summary>Up to this hero level, an arrow recommends the upgrade button even without a task.</summary>
    private const int MaxGuidedLevel = 10;

    private static readonly string[] s_screensAllowedWithArrow = ["LevelUI", "HeroUI", "FlowListUI"];

    private void ShowHintArrow()
    {
        var hint = WeakGuideManager._guideHero;
        if (m_heroIsLock || hint.GetString("heroId") != m_hero_id)
        {
            ShowUpgradeArrow(false);
            ShowTaskArrow();
            return;
        }
        if (hint.GetString("type") != "Upgrade")
            return;
        ShowArrow("UpgradeBtn", Text("levelup_tips1"));
        hint["type"] = "";
        // When this arrow appears for the first time, the next click buys several levels at once: as many as the player
        // can afford, up to level 10.
        var shownKey = Lord.uid + "_isNeedUp10Lv";
        if (Heroes.HeroCanUpLV(m_hero, false) && PlayerPrefsManager.GetInt(shownKey) == 0)
        {
            force_up_lv = Math.Min(MaxGuidedLevel, Heroes.CheckHeroCanUpMaxLv(m_hero_id));
            PlayerPrefsManager.SetInt(shownKey, 1);
        }
    }

    private void ShowTaskArrow()
    {
        if (m_heroIsLock || TaskManager.instance.waitTask is not { fn: TaskObj.Running } task
            || task.target != "" && task.target != m_hero_id)
            return;
        if (task.type == EquipTask && Heroes.CanInlayAtOnce(m_hero))
            ShowArrow("WearEquipBtn", "");
        else if (task.type == LevelTask && Heroes.HeroCanUpLV(m_hero, false))
            ShowUpgradeArrow(true);
    }

    private void ShowUpgradeArrow(bool force)
    {
        if (m_hero.GetInt("lv") <= MaxGuidedLevel && HasRedPoint("up_lv"))
            ShowArrow("UpgradeBtn", Text("levelup_tips1"));
        else if (force)
            ShowArrow("UpgradeBtn", "");
    }

    private void ShowArrow(string button, string text)
    {
        if (FindChild(button) is { ActiveInHierarchy: true } target
            && !UIMgr.instance.CheckUIOpenExceptList(s_screensAllowedWithArrow, 0))
            ArrowManager.ShowArrowAtObj(target, ArrowDirection.BUTTOM, text, 0, null);
    }
}
