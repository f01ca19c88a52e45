/*
 * Lists each warehouse level with its "limit_res" raised by the player's CY_CELLAR buff, so the
 * number shown can differ from the configured one.
 */
namespace Movra.Game;

/// <summary>Shows what each level of the warehouse gives.</summary>
public class UIB20BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("limit_res", "limit_res", LevelTableFormat.Buffed) { BuffKey = BuffKeys.CY_CELLAR },
    new("extra_effect", "extra_effect", LevelTableFormat.Extra))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenFocused("B20BuildingDetailUI", buildingType, build_lv, slotId);
}
