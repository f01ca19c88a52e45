/*
 * Lists five values for each church level on a single page, and decides whether to offer the star
 * tab each time the list is filled.
 */
namespace Movra.Game;

/// <summary>Shows what each level of the church gives.</summary>
public class UIB38BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("soul_limit", "soldier_soul_limit"),
    new("water_limit", "water_limit"),
    new("gather_spd", "gather_spd"),
    new("extra_effect", "extra_effect", LevelTableFormat.Extra))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenFocused("B38BuildingDetailUI", buildingType, build_lv, slotId);

    protected override void UpdateList(string tab)
    {
        // A table that ends at or before the last level without stars would give the star tab no
        // rows.
        xSubObject("Toggle/star").SetActive(Levels.Count > BuildingScreens.MaxLevelWithoutStars);
        base.UpdateList(tab);
    }
}
