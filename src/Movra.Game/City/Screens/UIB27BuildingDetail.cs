namespace Movra.Game;

/// <summary>Shows what each level of the hall of war gives.</summary>
public class UIB27BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("concentrate_limit", "concentrate_limit"))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        OpenBeside("B27BuildingDetailUI", build_id, build_lv, idu, ScreenshotsManager.B27_OFFSET);

    protected override void OnStart()
    {
        base.OnStart();
        m_have_star_page = false;
    }
}
