namespace Movra.Game;

/// <summary>Shows what each level of the forge gives.</summary>
public class UIB22BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("forging_time", "forging_time"))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        OpenBeside("B22BuildingDetailUI", build_id, build_lv, idu);

    protected override void OnStart()
    {
        base.OnStart();
        m_have_star_page = false;
    }

    protected override void UpdateList(string type)
    {
        try
        {
            base.UpdateList(type);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e, null, true, false);
        }
    }
}
