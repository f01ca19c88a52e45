namespace Movra.Server;

/// <summary>Votes against the leader of the player's alliance.</summary>
internal sealed class ImpeachAction : GameAction
{
    private const string NotAllowed = "msg_code_208";

    private Alliance Own => Player.Alliance ?? throw new RefusalException(NotAllowed);

    public void view() => Reply.Merge(Own.ImpeachView(Player));

    public void publish()
    {
        if (Player.Rank is not (Rank.R3 or Rank.R4))
            throw new RefusalException(NotAllowed);
        if (Own.Vote is not null)
            throw new RefusalException("union_vote_runs");
        if (!Own.CanImpeach)
            throw new RefusalException("union_leader_present");
        Own.Impeach(Player.Id);
    }

    public void vote()
    {
        if (Own.Vote is null || Own.VoteOf(Player.Id) != 0)
            throw new RefusalException("union_vote_over");
        Own.Cast(Player.Id, isFor: Form.Int("type", 1, 2) == 1);
        Own.TellChangeBy(Player.Id);
    }
}
