namespace Movra.Game;

/// <summary>Shows the rules of the league, and the score needed for each stage.</summary>
public class UIGuildActivityRuleInfo : XLeagueUI
{
    public static void Show() => Open("GuildActivityRuleInfoUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xWidget<XList>("InfoList").Refill([.. ConfigManager.GetConfig("union_integral").SubTrees()],
            static (line, stage) =>
            {
                line.SetText("title1", stage.Key);
                line.SetText("title2", stage.Row.GetInt("integral"));
            });
    }
}
