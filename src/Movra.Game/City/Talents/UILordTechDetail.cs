/*
 * Fills a list with one row per talent level, taken from the configuration rows of the type and
 * talent id passed to Show.
 */
namespace Movra.Game;

/// <summary>Lists the effect of each level of a talent.</summary>
public class UILordTechDetail : TalentScreen
{
    public static void Show(string type, string genius_id) =>
        UIMgr.instance.ShowUI("LordTechDetailUI", JsonTree.Create("type", type, "genius_id", genius_id));

    protected override void Draw()
    {
        var rows = GetLevelRows(Args.GetString("type"), Args.GetString("genius_id"));
        SetText("title", Text(rows.GetString("0.name_key")));
        SetText("EffectTitle", Text(rows.GetString("0.name_key")));
        // Row 0 belongs to the talent before it is learnt and only supplies the title, so the list
        // starts at level 1.
        xWidget<XList>("list").Fill(rows.SubTrees().Where(static level => level.Key != "0"), static (row, level) =>
        {
            row.SetText("level", level.Key);
            row.SetText("effect", TechRules.FormatPercent(GetEffectValues(level.Row).LastOrDefault()));
        });
    }
}
