namespace Movra.Game;

/// <summary>Shows what each level of a drill camp gives.</summary>
public class UIB24BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("buff_name_10_spd_train", "buff_name_10_spd_train"),
    new("extra_effect", "extra_effect", LevelTableFormat.Extra))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("B24BuildingDetailUI", buildingType, build_lv, slotId);
}
