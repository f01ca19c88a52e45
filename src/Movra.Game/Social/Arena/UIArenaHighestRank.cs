namespace Movra.Game;

/// <summary>Announces that the player has reached a new best rank in the arena.</summary>
public class UIArenaHighestRank : SocialScreen
{
    public static void Show(JsonTree ranks) => UIMgr.instance.ShowUI("ArenaHighestRankUI", ranks);

    protected override void Draw()
    {
        var (rank, previousRank) = (Args.GetInt("rank"), Args.GetInt("history_rank"));
        SetText("highest", previousRank);
        SetText("cur_rank", rank);
        SetText("grow", previousRank - rank);
        SetActive("up", rank < previousRank);
        SetActive("mail_tip", Args.GetInt("arena_type") == 1);
    }
}
