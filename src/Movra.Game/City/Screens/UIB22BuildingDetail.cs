/*
 * Lists strength and forging time for each level through the base class's table, without a star
 * page.
 */
namespace Movra.Game;

/// <summary>Shows what each level of the forge gives.</summary>
public class UIB22BuildingDetail() : UIBuildingDetail(
    new("strength", "strength"),
    new("forging_time", "forging_time"))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("B22BuildingDetailUI", buildingType, build_lv, slotId);

    protected override void OnStart()
    {
        base.OnStart();
        m_have_star_page = false;
    }

    protected override void UpdateList(string tab)
    {
        try
        {
            base.UpdateList(tab);
        }
        catch (Exception e)
        {
            // The exception is logged and goes no further, so the screen stays usable by its
            // caller; rows added before it remain in the list.
            GlobalManager.LogException(e, null, true, false);
        }
    }
}
