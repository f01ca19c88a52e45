namespace Movra.Game;

/// <summary>Shows what each level of the watchtower gives.</summary>
public class UIWatchTowerDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("extra_effect", "extra_effect", LevelTableFormat.Extra))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("WatchTowerDetailUI", buildingType, build_lv, slotId, ScreenshotsManager.WATCH_TOWER_OFFSET);

    protected override void OnStart()
    {
        base.OnStart();
        m_have_star_page = false;
    }

    /// <summary>Lists every level in the table, because the watchtower has no stars.</summary>
    protected override (int Star, int Count) GetStarAndCount(string tab, JsonTree table) => (0, table.Count);
}
