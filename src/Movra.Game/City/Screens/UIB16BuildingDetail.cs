namespace Movra.Game;

/// <summary>Shows what each level of the altar gives.</summary>
public class UIB16BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength"),
    new("atk_B16", "atk_B16"),
    new("def_B16", "def_B16"),
    new("hp", "hp", Page: 2),
    new("spd_march", "spd_march", Page: 2))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("B16BuildingDetailUI", buildingType, build_lv, slotId, ScreenshotsManager.B16_OFFSET);

    protected override void OnStart()
    {
        base.OnStart();
        m_have_star_page = false;
    }

    /// <summary>Lists every level in the table, because the altar has no stars.</summary>
    protected override (int Star, int Count) GetStarAndCount(string tab, JsonTree table) => (0, table.Count);
}
