namespace Movra.Game;

/// <summary>Shows what each level of the wall gives.</summary>
public class UIB2BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength", DetailFormat.Integer),
    new("trap_num", "trap_num", DetailFormat.Integer),
    new("extra_effect", "extra_effect", DetailFormat.Extra, Page: 2))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("B2BuildingDetailUI", buildingType, build_lv, slotId, ScreenshotsManager.WALL_OFFSET);
}
