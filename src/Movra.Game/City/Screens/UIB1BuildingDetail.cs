namespace Movra.Game;

/// <summary>The levels of the castle.</summary>
public class UIB1BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength", DetailForm.Integer),
    new("soldier_limit", "soldier_limit", DetailForm.Integer),
    new("hero_limit", "hero_limit", DetailForm.Integer),
    new("array_limit", "array_limit", DetailForm.Integer, Page: 2),
    new("effect", "extra_effect", DetailForm.Extra, Page: 2))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        Focus("B1BuildingDetailUI", build_id, build_lv, idu);
}
