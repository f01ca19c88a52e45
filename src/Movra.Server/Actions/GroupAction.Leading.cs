/*
 * Handles the officers' titles, the takeover from an absent leader, and mergers. A merger takes
 * two leaders: applyMerge stores a proposal on the proposer's alliance, and then either the
 * proposer withdraws it with cancelMerge, or the other leader ends it with refuseMerge or
 * agreeMerger. These last three find it through RequireProposal, which depends on the direction:
 * "from" is the alliance that proposed.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

// Titles, replacing an absent leader, and mergers.
internal sealed partial class GroupAction
{
    private const string CannotMerge = "union_merge_closed";

    public void groupTitleView()
    {
        var alliance = RequireAlliance(AllianceRank.R1);
        foreach (var title in Tables["union_title"].Members().Select(row => int.Parse(row.Key)))
        {
            var holder = alliance.HolderOf(title);
            Reply.Set($"title_list.{title}", new JsonObject
            {
                ["uidk"] = holder?.Uidk ?? "", ["name"] = holder?.Name ?? "", ["e_t"] =
                    alliance.TitleLockedUntil(title),
            });
        }
    }

    public void setGroupTitle()
    {
        var alliance = RequireAlliance(AllianceRank.Leader);
        var officer = RequireLowerRank(PlayerByUidk(Form.Id("fuidk")));
        var title = Form.Int("title_id");
        // The title has to be vacant, even if the officer is eligible. To pass it on, the leader
        // first has to take it from its holder with cleanGroupTitle.
        if (officer.AllianceRank != AllianceRank.R4 || Tables["union_title"][$"{title}"] is null
            || alliance.HolderOf(title) is not null)
            throw new RefusalException(NotAllowed);
        // A vacant title can still be locked. Any time other than 0 counts as locked here, without
        // a comparison with Now.
        if (alliance.TitleLockedUntil(title) > 0)
            throw new RefusalException("nominate_tips2");
        alliance.SetTitle(officer.Id, title);
    }

    public void cleanGroupTitle()
    {
        var alliance = RequireAlliance(AllianceRank.Leader);
        var officer = RequireLowerRank(PlayerByUidk(Form.Id("fuidk")));
        // Compares the title in the request with the one that the officer holds now, so that an
        // outdated screen can't take a different title from him. Title 0 below means none.
        if (alliance.TitleOf(officer.Id) != Form.Int("title_id"))
            throw new RefusalException(NotAllowed);
        alliance.SetTitle(officer.Id, 0);
    }

    /// <summary>Releases the seat that is reserved for a former member.</summary>
    public void delRemainPosition()
    {
        // Seats are keyed by the numeric player ID, so the ID from the form is converted first.
        // Remove returns false if no seat is reserved for that player, and the request is refused.
        if (!RequireAllianceForChange(AllianceRank.Leader).ReservedSeats.Remove($"{Player.IdOf(Form.Id("fid"))}"))
            throw new RefusalException(NotAllowed);
    }

    /// <summary>Makes the player the leader in place of an absent one, for diamonds.</summary>
    public void leaderManager()
    {
        var alliance = RequireAlliance(AllianceRank.R1);
        if (!alliance.CanReplaceLeader || Player.AllianceRank == AllianceRank.Leader)
            throw new RefusalException("union_leader_present");
        Player.ChangeGoods("D", -Tables["kelda_rule"].Long("replace_cost"));
        alliance.SetRank(Player.Id, AllianceRank.Leader);
    }

    public void setMerge() =>
        RequireAllianceForChange(AllianceRank.Leader).Settings["merge_open"] = Form.Int("open", 0, 1);

    public void applyMergeView()
    {
        // Finds the other alliance first: after a merger, the player should learn that it no longer exists, and not
        // that his own rank is too low.
        var other = RequestedAlliance();
        var ownAlliance = RequireAlliance(AllianceRank.Leader);
        Reply.Merge(ownAlliance.Compare(other));
        // Present only if the player's alliance has already proposed a merger to this one.
        if (ownAlliance.ProposalTo(other) is { } proposal)
            Reply["apply_data"] = new JsonObject { ["uidk"] = proposal.Text("uidk"), ["gid"] = proposal.Text("gid") };
    }

    public void applyMerge()
    {
        var ownAlliance = RequireAlliance(AllianceRank.Leader);
        var other = RequestedAlliance();
        var leader = Player.IdOf(Form.Id("leader_uidk"));
        var nameSourceId = Form.Int("new_gid");
        // An alliance can have one outgoing proposal at a time, to whichever alliance.
        if (ownAlliance.Proposal is not null || !ownAlliance.CanMergeInto(other))
            throw new RefusalException(CannotMerge);
        // The client chooses the future leader and the alliance that gives its name independently,
        // but each must come from one of the two alliances.
        if ((leader != ownAlliance.LeaderId && leader != other.LeaderId)
            || (nameSourceId != ownAlliance.Id && nameSourceId != other.Id))
            throw RefusalException.Impossible();
        // Stores both choices relative to the proposer. For example, if alliance 12 proposes to 30
        // with its own leader and new_gid 30, the flags are true and false.
        ownAlliance.Propose(other, leader == ownAlliance.LeaderId, nameSourceId == ownAlliance.Id);
    }

    public void cancelMerge() =>
        RequireProposal(RequireAlliance(AllianceRank.Leader), RequestedAlliance()).DropProposal("cancel_time");

    public void refuseMerge() =>
        RequireProposal(to: RequireAlliance(AllianceRank.Leader), from: RequestedAlliance())
            .DropProposal("refuse_time");

    public void agreeMerger()
    {
        var ownAlliance = RequireAlliance(AllianceRank.Leader);
        var other = RequireProposal(RequestedAlliance(), ownAlliance);
        // Checks again, because either alliance may have changed since the proposal was made. The
        // proposer is the one that merges into the other, as in applyMerge.
        if (!other.CanMergeInto(ownAlliance))
            throw new RefusalException(CannotMerge);
        other.MergeWith(ownAlliance);
    }

    /// <summary>
    /// Returns the proposing alliance, so that callers can drop or carry out the proposal on it
    /// directly.
    /// </summary>
    private static Alliance RequireProposal(Alliance from, Alliance to) =>
        from.ProposalTo(to) is null ? throw new RefusalException("msg_cancel_03") : from;
}
