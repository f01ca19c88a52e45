namespace Movra.Server;

// The rankings of the ancient realm and of the kingdom's activities.
internal sealed partial class RankingAction
{
    private Honours Honours => new(Tx, Player.RequirePeriod(AncientRealm.Event));

    private int ParticipantKind => Form.Int("type", Leaderboard.ByLord, Leaderboard.ByKingdom);

    public void ancientHonorRank() => Reply.Merge(Honours.Board(Honours.Honour).Page(Player, ParticipantKind));

    public void ancientKillRank() => Reply.Merge(Honours.Board(Deed.Kill).Page(Player, ParticipantKind));

    public void ancientEventsRank() =>
        Reply.Merge(Honours.EventBoard(Form.Id("task_id")).Page(Player, Honours.GroupingOf(Form.Id("task_id"))));

    public void kingdomActivityView() =>
        ReplyWithRanking(KingdomActivities.BoardOf(Player, Form.Id("activityId")), "score");
}
