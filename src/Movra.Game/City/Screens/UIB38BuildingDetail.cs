namespace Movra.Game;

/// <summary>Shows what each level of the church gives.</summary>
public class UIB38BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("soul_limit", "soldier_soul_limit"),
    new("water_limit", "water_limit"),
    new("gather_spd", "gather_spd"),
    new("extra_effect", "extra_effect", DetailFormat.Extra))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        OpenFocused("B38BuildingDetailUI", build_id, build_lv, idu);

    protected override void UpdateList(string type)
    {
        xSubObject("Toggle/star").SetActive(Levels.Count > BuildingScreens.LastPlainLevel);
        base.UpdateList(type);
    }
}
