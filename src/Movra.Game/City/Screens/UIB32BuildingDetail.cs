namespace Movra.Game;

/// <summary>Shows what each star of the star tower gives. The tower has no levels without stars.</summary>
public class UIB32BuildingDetail() : UIBuildingDetail(
    new("strength", "strength", LevelTableFormat.Integer),
    new("unlock", "lock", LevelTableFormat.Integer),
    new("effect", "extra_effect", LevelTableFormat.Extra))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("B32BuildingDetailUI", buildingType, build_lv, slotId, ScreenshotsManager.B32_OFFSET);

    protected override void OnStart()
    {
        base.OnStart();
        xSubObject("Toggle/level").SetActive(false);
    }

    protected override (int Star, int Count) GetStarAndCount(string tab, JsonTree table) =>
        (BuildingScreens.StarsAt(build_lv), table.Count / BuildingScreens.LevelsPerStar + 1);
}
