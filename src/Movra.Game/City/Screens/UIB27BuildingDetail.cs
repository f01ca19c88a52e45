namespace Movra.Game;

/// <summary>Shows what each level of the hall of war gives.</summary>
public class UIB27BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("concentrate_limit", "concentrate_limit"))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("B27BuildingDetailUI", buildingType, build_lv, slotId, ScreenshotsManager.B27_OFFSET);

    protected override void OnStart()
    {
        base.OnStart();
        m_have_star_page = false;
    }
}
