namespace Movra.Game;

// Hints and tasks point at the button that they mean.
public partial class UIHero
{
    /// <summary>Up to here new players are shown how to level.</summary>
    private const int GuidedLevels = 10;

    private static readonly string[] s_besideArrows = ["LevelUI", "HeroUI", "FlowListUI"];

    private void FollowGuides()
    {
        var hint = WeakGuideManager._guideHero;
        if (m_heroIsLock || hint.GetString("heroId") != m_hero_id)
        {
            ShowUpgradeArrow(false);
            CheckTask();
            return;
        }
        if (hint.GetString("type") != "Upgrade")
            return;
        ShowArrow("UpgradeBtn", Text("levelup_tips1"));
        hint["type"] = "";
        // The first time, one click goes as far as the player can pay.
        var once = Lord.uid + "_isNeedUp10Lv";
        if (Heroes.HeroCanUpLV(m_hero, false) && PlayerPrefsManager.GetInt(once) == 0)
        {
            force_up_lv = Math.Min(GuidedLevels, Heroes.CheckHeroCanUpMaxLv(m_hero_id));
            PlayerPrefsManager.SetInt(once, 1);
        }
    }

    private void CheckTask()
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
        if (m_hero.GetInt("lv") <= GuidedLevels && Asks("up_lv"))
            ShowArrow("UpgradeBtn", Text("levelup_tips1"));
        else if (force)
            ShowArrow("UpgradeBtn", "");
    }

    private void ShowArrow(string button, string text)
    {
        if (FindChild(button) is { ActiveInHierarchy: true } target
            && !UIMgr.instance.CheckUIOpenExceptList(s_besideArrows, 0))
            ArrowManager.ShowArrowAtObj(target, ArrowDirection.BUTTOM, text, 0, null);
    }
}
