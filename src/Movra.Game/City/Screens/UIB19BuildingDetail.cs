/*
 * Spreads nine columns over three pages of four, three and two, which the inherited table code
 * fills one page at a time. A column without text at any level is dropped, so LastPage falls to 2
 * if both columns of page 3 are empty.
 */
namespace Movra.Game;

/// <summary>Shows what each level of the institute gives.</summary>
public class UIB19BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength"),
    new("can_help_num", "can_help_num"),
    new("help_radio", "help_radio"),
    new("friendly_forces_limit", "friendly_forces_limit"),
    new("transport_limit", "transport_limit", Page: 2),
    new("tax_rate", "tax_rate", Page: 2),
    new("spd_technology", "spd_technology", Page: 2),
    new("concentrate_limit", "concentrate_limit", Page: 3),
    new("extra_effect", "extra_effect", LevelTableFormat.Extra, Page: 3))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenFocused("B19BuildingDetailUI", buildingType, build_lv, slotId);
}
