namespace Movra.Game;

/// <summary>Shows what each level of a hospital gives.</summary>
public class UIB17BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("contain_ws_num", "contain_ws_num", DetailFormat.Buffed) { Buff = BuffKeys.CONTAIN_WS_S },
    new("extra_effect", "extra_effect", DetailFormat.Extra))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        OpenBeside("B17BuildingDetailUI", build_id, build_lv, idu);
}
