namespace Movra.Game;

/// <summary>
/// Ranks the members by league score. This screen opens at once and then loads the ranking; the base class loads it
/// first.
/// </summary>
public class UIGuildContributionRank : UIAllianceActivityContribute
{
    public static void Show() => Open("GuildContributionRankUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        RequestRanking();
    }
}
