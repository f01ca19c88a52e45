namespace Movra.Game;

/// <summary>The levels of the altar.</summary>
public class UIB16BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength"),
    new("atk_B16", "atk_B16"),
    new("def_B16", "def_B16"),
    new("hp", "hp", Page: 2),
    new("spd_march", "spd_march", Page: 2))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        Place("B16BuildingDetailUI", build_id, build_lv, idu, ScreenshotsManager.B16_OFFSET);
}
