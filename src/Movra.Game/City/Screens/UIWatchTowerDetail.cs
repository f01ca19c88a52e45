namespace Movra.Game;

/// <summary>The levels of the watchtower.</summary>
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

    /// <summary>It lists all the levels that it has.</summary>
    protected override (int Star, int Count) GetStarAndCount(string type, JsonTree table) => (0, table.Count);
}
