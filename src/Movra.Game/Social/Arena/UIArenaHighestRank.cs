namespace Movra.Game;

/// <summary>Announces a new best rank.</summary>
public class UIArenaHighestRank : SocialScreen
{
    public static void Show(JsonTree info) => UIMgr.instance.ShowUI("ArenaHighestRankUI", info);

    protected override void Draw()
    {
        var (rank, before) = (Args.GetInt("rank"), Args.GetInt("history_rank"));
        Put("highest", before);
        Put("cur_rank", rank);
        Put("grow", before - rank);
        Reveal("up", rank < before);
        Reveal("mail_tip", Args.GetInt("arena_type") == 1);
    }
}
