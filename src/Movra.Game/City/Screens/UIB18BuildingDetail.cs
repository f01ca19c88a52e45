/*
 * Declares seven columns over two pages, four on the first and three on the second, and leaves
 * filling the table to the inherited code. That code hides a column that has no text at any level.
 */
namespace Movra.Game;

/// <summary>Shows what each level of the embassy gives.</summary>
public class UIB18BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength"),
    new("can_help_num", "can_help_num"),
    new("help_radio", "help_radio"),
    new("friendly_forces_limit", "friendly_forces_limit"),
    new("transport_limit", "transport_limit", Page: 2),
    new("tax_rate", "tax_rate", Page: 2),
    new("extra_effect", "extra_effect", LevelTableFormat.Extra, Page: 2))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("B18BuildingDetailUI", buildingType, build_lv, slotId, ScreenshotsManager.B18_OFFSET);

    protected override void OnStart()
    {
        base.OnStart();
        // Set after the base call, so that this value stands whatever the base start does.
        m_have_star_page = false;
    }
}
