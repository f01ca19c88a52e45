namespace Movra.Game;

/// <summary>The league's rules, and the score of each stage.</summary>
[RequiresChild("InfoList", typeof(XList))]
public class UIGuildActivityRuleInfo : XLeagueUI
{
    public static void Show() => Open("GuildActivityRuleInfoUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Fill(xWidget<XList>("InfoList")!, [.. ConfigManager.GetConfig("union_integral").Branches()], static (line, stage) =>
        {
            SetText(line, "title1", stage.Key);
            SetText(line, "title2", stage.Row.GetString("integral"));
        });
    }
}
