namespace Movra.Game;

/// <summary>The levels of fields and houses.</summary>
public class UIResourcesBuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength", DetailForm.Integer),
    new("p_speed", "p_speed", DetailForm.Integer),
    new("h_limit", "h_limit", DetailForm.Integer),
    new("extra_effect", "extra_effect", DetailForm.Extra, 2))
{
    public static void Show(string build_id, int build_lv, string idu) => Place("ResourcesBuildingDetailUI", build_id, build_lv, idu);
}
