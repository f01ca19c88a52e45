/*
 * Splits five columns over two pages and reads the four numeric ones as integers. The last
 * column's cells are named "effect", but their text is the translation of the level's
 * "extra_effect".
 */
namespace Movra.Game;

/// <summary>Shows what each level of the castle gives.</summary>
public class UIB1BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength", LevelTableFormat.Integer),
    new("soldier_limit", "soldier_limit", LevelTableFormat.Integer),
    new("hero_limit", "hero_limit", LevelTableFormat.Integer),
    new("array_limit", "array_limit", LevelTableFormat.Integer, Page: 2),
    new("effect", "extra_effect", LevelTableFormat.Extra, Page: 2))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenFocused("B1BuildingDetailUI", buildingType, build_lv, slotId);
}
