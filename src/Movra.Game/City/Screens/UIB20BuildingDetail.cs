namespace Movra.Game;

/// <summary>Shows what each level of the warehouse gives.</summary>
public class UIB20BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("limit_res", "limit_res"),
    new("extra_effect", "extra_effect", DetailFormat.Extra))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        OpenFocused("B20BuildingDetailUI", build_id, build_lv, idu);
}
