/*
 * Fills one section of the building list: a heading with a count, a note, the rows and a rules
 * button. ShowUI does all of it in one pass, from a building type and the rows that the caller
 * passes in. Being in the ancient realm changes the heading, count and rules for flags, and turns
 * off the check for a missing fort.
 */
namespace Movra.Game;

/// <summary>Lists the alliance's buildings of one type.</summary>
public sealed class XUnionBuildingItem : XUIBehaviour
{
    private static ZubUnionController Union => GlobalManager.main_actor!.GetUnionController();

    public void ShowUI(MAP_TP type, List<JsonTree> data)
    {
        var isAncient = GlobalManager.SELF_IN_ANCIENT;
        // An empty list also counts as lacking a fort. With three forts of which none has
        // "builded" equal to 1, the note appears and only the first row is listed.
        var lacksFort = type == MAP_TP.GUILD_BASE && !isAncient && !data.Exists(entry => entry.GetInt("builded") == 1);
        Object.SetText("heading", type switch
        {
            MAP_TP.GUILD_BASE =>
                FormatTitle("word_forteresse_clan", Union.GetUnionBuildingByType(type).Count, data.Count),
            MAP_TP.RES => FormatTitle("word_resource_centre", Union.GetUnionBuildingByType(type).Count, data.Count),
            MAP_TP.GUILD_FLAG => FormatTitle(
                isAncient ? "flag_expedition" : "word_flag_clan",
                Union.GetUnionBuildingData().GetInt(isAncient ? "ancientFlag" : "totalFlag"),
                Union.GetCanBuildUnionFlagMaxNums()),
            _ => Localization.Get("word_clan_mine") + (data.Count > 0 ? $" ({data.Count})" : ""),
        });
        Object.SetActive("note", lacksFort || data.Count == 0);
        xWidget<XList>("list").Fill(
            lacksFort ? data.Take(1) : data, (cell, entry) => cell.Need<XUnionBuildingCell>().ShowUI(type, entry));
        xSubObject("btn_des").SetListener(() =>
        {
            if (type == MAP_TP.GUILD_FLAG && isAncient)
                UIRule.Show(RULE_TYPE.COMMON, Localization.Get("desc_flag_ancient"), "word_ruleDescription");
            else
                SiteRecord.ShowRules(type);
        });
    }

    private static string FormatTitle(string key, int count, int max) => $"{Localization.Get(key)} ({count}/{max})";
}
