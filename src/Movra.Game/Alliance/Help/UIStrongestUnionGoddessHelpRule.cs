/*
 * Joins the fixed lines "goddess_tips1" to "goddess_tips5" with one indented line for each level
 * in the table "union_goddess". Each level fills "goddess_tips6" with its key, help_num and
 * time_reduce; without the table, the fixed lines remain.
 */
namespace Movra.Game;

/// <summary>Explains how alliance members can help each other.</summary>
public class UIStrongestUnionGoddessHelpRule : XUnionUI
{
    private const int FixedLines = 5;

    public static void Show() => Open("StrongestUnionGoddessHelpRuleUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var levels = ConfigManager.GetConfig("union_goddess") ?? JsonTree.Empty;
        SetText("desc",
            string.Join('\n', Enumerable.Range(1, FixedLines).Select(static line => Text($"goddess_tips{line}"))
            .Concat(levels.GetKeys().Select(level =>
                "  " + UnionTexts.Format(
                    "goddess_tips6", level, levels.GetInt(level + ".help_num"),
                    levels.GetInt(level + ".time_reduce"))))));
    }
}
