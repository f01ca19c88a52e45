namespace Movra.Server;

/// <summary>Handles votes on removing the leader of the player's alliance.</summary>
internal sealed class ImpeachAction : GameAction
{
    private const string NotAllowed = "msg_code_208";

    private Alliance OwnAlliance => Player.Alliance ?? throw new RefusalException(NotAllowed);

    public void view() => Reply.Merge(OwnAlliance.ImpeachView(Player));

    /// <summary>Starts a vote.</summary>
    public void publish()
    {
        if (Player.AllianceRank is not (AllianceRank.R3 or AllianceRank.R4))
            throw new RefusalException(NotAllowed);
        if (OwnAlliance.Vote is not null)
            throw new RefusalException("union_vote_runs");
        if (!OwnAlliance.CanImpeach)
            throw new RefusalException("union_leader_present");
        OwnAlliance.Impeach(Player.Id);
    }

    public void vote()
    {
        if (OwnAlliance.Vote is null || OwnAlliance.VoteOf(Player.Id) != 0)
            throw new RefusalException("union_vote_over");
        OwnAlliance.CastVote(Player.Id, isFor: Form.Int("type", 1, 2) == 1);
        OwnAlliance.NotifyChangeBy(Player.Id);
    }
}
