namespace Movra.Game;

/// <summary>Announces a new best rank.</summary>
public class UIArenaHighestRank : SocialScreen
{
    public static void Show(JsonTree info) => UIMgr.instance.ShowUI("ArenaHighestRankUI", info);

    protected override void Draw()
    {
        var (rank, before) = (Args.GetInt("rank"), Args.GetInt("history_rank"));
        SetText("highest", before);
        SetText("cur_rank", rank);
        SetText("grow", before - rank);
        SetActive("up", rank < before);
        SetActive("mail_tip", Args.GetInt("arena_type") == 1);
    }
}
