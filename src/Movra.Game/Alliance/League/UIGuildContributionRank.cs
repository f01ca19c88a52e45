namespace Movra.Game;

/// <summary>Ranks the members by league score. Unlike its base class, it requests the ranking itself.</summary>
public class UIGuildContributionRank : UIAllianceActivityContribute
{
    public static void Show() => Open("GuildContributionRankUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Fetch();
    }
}
