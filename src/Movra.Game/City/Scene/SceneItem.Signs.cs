namespace Movra.Game;

// What stands written at a slot.
public partial class SceneItem
{
    private const int LastPlainLevel = 30;

    private void ShowSigns()
    {
        if (ui_target is not { } signs)
            return;
        var isBuilt = m_build_id != Empty;
        ShowLevelTip(signs.Find("level_tip")!, isBuilt);
        signs.Find("ground/plot")!.SetActive(!isBuilt && IsOpen());
        // Only what the castle's next level opens has a lock: one on every wood would bury the land.
        var padlock = signs.Find("ground/block_lock")!;
        padlock.SetActive(!isBuilt && NeededCastle == m_zubCityCtrl.castleLevel + 1);
        padlock.GetWidget<Label>("lock_lv")!.Text = NeededCastle.ToString(CultureInfo.InvariantCulture);
        signs.Find("build_progress")!.GetComponent<XTimeUpgressProgressBar>()!
            .SetBuildingProgressInfo(m_zubCityCtrl, Object.Name, m_build_id);
    }

    private void ShowLevelTip(SceneObject tip, bool isBuilt)
    {
        tip.SetActive(isBuilt);
        if (!isBuilt)
            return;
        tip.GetWidget<Label>("name")!.Text = Localization.Get("build_name_" + m_build_id);
        tip.GetWidget<Label>("level")!.Text = LevelText();
        tip.Find("level_up")!.SetActive(CanRise());
    }

    /// <summary>Whether nothing but goods is needed for the next level.</summary>
    private bool CanRise() => !m_zubCityCtrl.BuildOnUpgrade(m_build_idu)
        && ZubCityController.GetBuildingCfg(m_build_id, m_build_lv + 1) is { } next
        && m_zubCityCtrl.CheckLordLvCondition(next, out _) && m_zubCityCtrl.CheckBuildCondition(next, out _);

    /// <summary>The level; beyond the plain ones the number of stars.</summary>
    private string LevelText()
    {
        var tips = m_data?.GetInt("tips") ?? 0;
        var shown = m_build_lv <= LastPlainLevel ? m_build_lv : tips >= 1 ? (tips - 40) / 10 : (m_build_lv - LastPlainLevel) / 10;
        return shown.ToString(CultureInfo.InvariantCulture);
    }
}
