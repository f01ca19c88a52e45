namespace Movra.Game;

/// <summary>The members' scores for callers that have none at hand: it asks for them itself.</summary>
public class UIGuildContributionRank : UIAllianceActivityContribute
{
    public static void Show() => Open("GuildContributionRankUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Fetch();
    }
}
