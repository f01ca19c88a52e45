namespace Movra.Game;

/// <summary>The same ranking for callers that haven't loaded its data: the screen requests the data itself.</summary>
public class UIGuildContributionRank : UIAllianceActivityContribute
{
    public static void Show() => Open("GuildContributionRankUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Fetch();
    }
}
