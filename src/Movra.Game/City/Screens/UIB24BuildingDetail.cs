namespace Movra.Game;

/// <summary>Shows what each level of a drill camp gives.</summary>
public class UIB24BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("buff_name_10_spd_train", "buff_name_10_spd_train"),
    new("extra_effect", "extra_effect", DetailFormat.Extra))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        OpenBeside("B24BuildingDetailUI", build_id, build_lv, idu);
}
