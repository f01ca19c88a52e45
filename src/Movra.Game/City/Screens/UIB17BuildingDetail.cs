/*
 * Lists each hospital level's strength, its capacity raised by the player's CONTAIN_WS_S buff and
 * its translated extra effect, using the base class's table code.
 */
namespace Movra.Game;

/// <summary>Shows what each level of a hospital gives.</summary>
public class UIB17BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("contain_ws_num", "contain_ws_num", LevelTableFormat.Buffed) { BuffKey = BuffKeys.CONTAIN_WS_S },
    new("extra_effect", "extra_effect", LevelTableFormat.Extra))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("B17BuildingDetailUI", buildingType, build_lv, slotId);
}
