/*
 * Lists the levels of one technology from the configuration table and marks the line of the level
 * the alliance has now.
 */
namespace Movra.Game;

/// <summary>Shows the effect of each level of an alliance technology.</summary>
public class UIStrongestUnionTechItemDetail : XUnionUI
{
    protected override bool IsForMembers => true;

    public static void Show(string techId) => Open("StrongestUnionTechItemDetailUI", "techId", techId);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var id = e.ps.GetString("techId");
        var levels = UnionTechUtil.GetTechList(id) ?? JsonTree.Empty;
        xLabel("effectTitle").SetTextKey(levels.GetString("1.name_key"));
        // The row "0" stands for a technology without any level yet and gets no line, so at level
        // 0 no line is marked. An unknown technology gives an empty list.
        xWidget<XList>("list").Refill([.. levels.SubTrees().Where(static level => level.Key != "0")], (line, level) =>
        {
            line.SetActive("bg", level.Key == $"{Union.GetTechLvById(id)}");
            line.SetText("Level", level.Key);
            line.SetText("Effect", UnionTexts.Format(
                level.Row.GetString("tips_key"), UnionTechUtil.FormatBuffKeyString(level.Row, 1),
                UnionTechUtil.FormatBuffValueString(level.Row, 1)));
        });
    }
}
