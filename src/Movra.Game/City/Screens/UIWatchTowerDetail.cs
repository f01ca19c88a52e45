namespace Movra.Game;

/// <summary>Shows what each level of the watchtower gives.</summary>
public class UIWatchTowerDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("extra_effect", "extra_effect", DetailFormat.Extra))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        OpenBeside("WatchTowerDetailUI", build_id, build_lv, idu, ScreenshotsManager.WATCH_TOWER_OFFSET);

    protected override void OnStart()
    {
        base.OnStart();
        m_have_star_page = false;
    }

    /// <summary>Lists every level in the table, because the watchtower has no stars.</summary>
    protected override (int Star, int Count) GetStarAndCount(string type, JsonTree table) => (0, table.Count);
}
