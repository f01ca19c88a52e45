/*
 * Puts the wall's two numeric columns on the first page and leaves the second to the extra effect,
 * whose sentences need more width.
 */
namespace Movra.Game;

/// <summary>Shows what each level of the wall gives.</summary>
public class UIB2BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength", LevelTableFormat.Integer),
    new("trap_num", "trap_num", LevelTableFormat.Integer),
    new("extra_effect", "extra_effect", LevelTableFormat.Extra, Page: 2))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("B2BuildingDetailUI", buildingType, build_lv, slotId, ScreenshotsManager.WALL_OFFSET);
}
