namespace Movra.Game;

/// <summary>Shows what each level of the castle gives.</summary>
public class UIB1BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength", DetailFormat.Integer),
    new("soldier_limit", "soldier_limit", DetailFormat.Integer),
    new("hero_limit", "hero_limit", DetailFormat.Integer),
    new("array_limit", "array_limit", DetailFormat.Integer, Page: 2),
    new("effect", "extra_effect", DetailFormat.Extra, Page: 2))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenFocused("B1BuildingDetailUI", buildingType, build_lv, slotId);
}
