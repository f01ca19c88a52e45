using System.Text.Json.Nodes;

namespace Movra.Server;

// Titles, replacing an absent leader, and mergers.
internal sealed partial class GroupAction
{
    private const string CannotMerge = "union_merge_closed";

    public void groupTitleView()
    {
        var alliance = RequireAlliance(Rank.R1);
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
        var alliance = RequireAlliance(Rank.Leader);
        var officer = RequireLowerRank(PlayerByUidk(Form.Id("fuidk")));
        var title = Form.Int("title_id");
        if (officer.Rank != Rank.R4 || Tables["union_title"][$"{title}"] is null
            || alliance.HolderOf(title) is not null)
            throw new RefusalException(NotAllowed);
        if (alliance.TitleLockedUntil(title) > 0)
            throw new RefusalException("nominate_tips2");
        alliance.SetTitle(officer.Id, title);
    }

    public void cleanGroupTitle()
    {
        var alliance = RequireAlliance(Rank.Leader);
        var officer = RequireLowerRank(PlayerByUidk(Form.Id("fuidk")));
        if (alliance.TitleOf(officer.Id) != Form.Int("title_id"))
            throw new RefusalException(NotAllowed);
        alliance.SetTitle(officer.Id, 0);
    }

    public void delRemainPosition()
    {
        if (!RequireAllianceForChange(Rank.Leader).ReservedSeats.Remove($"{Player.IdOf(Form.Id("fid"))}"))
            throw new RefusalException(NotAllowed);
    }

    public void leaderManager()
    {
        var alliance = RequireAlliance(Rank.R1);
        if (!alliance.CanReplaceLeader || Player.Rank == Rank.Leader)
            throw new RefusalException("union_leader_present");
        Player.Change("D", -Tables["kelda_rule"].Long("replace_cost"));
        alliance.SetRank(Player.Id, Rank.Leader);
    }

    public void setMerge() => RequireAllianceForChange(Rank.Leader).Settings["merge_open"] = Form.Int("open", 0, 1);

    public void applyMergeView()
    {
        // Looks for the other alliance first. If it is gone after a merger, the player may have lost his rank too, but
        // the refusal should say that the alliance is gone.
        var other = RequestedAlliance();
        var own = RequireAlliance(Rank.Leader);
        Reply.Merge(own.Compare(other));
        if (own.ProposalTo(other) is { } proposal)
            Reply["apply_data"] = new JsonObject { ["uidk"] = proposal.Text("uidk"), ["gid"] = proposal.Text("gid") };
    }

    public void applyMerge()
    {
        var own = RequireAlliance(Rank.Leader);
        var other = RequestedAlliance();
        var leader = Player.IdOf(Form.Id("leader_uidk"));
        var nameSourceId = Form.Int("new_gid");
        if (own.Proposal is not null || !own.CanMergeInto(other))
            throw new RefusalException(CannotMerge);
        if ((leader != own.Leader && leader != other.Leader) || (nameSourceId != own.Id && nameSourceId != other.Id))
            throw RefusalException.Impossible();
        own.Propose(other, leader == own.Leader, nameSourceId == own.Id);
    }

    public void cancelMerge() =>
        RequireProposal(RequireAlliance(Rank.Leader), RequestedAlliance()).DropProposal("cancel_time");

    public void refuseMerge() =>
        RequireProposal(to: RequireAlliance(Rank.Leader), from: RequestedAlliance()).DropProposal("refuse_time");

    public void agreeMerger()
    {
        var own = RequireAlliance(Rank.Leader);
        var other = RequireProposal(RequestedAlliance(), own);
        if (!other.CanMergeInto(own))
            throw new RefusalException(CannotMerge);
        other.MergeWith(own);
    }

    private static Alliance RequireProposal(Alliance from, Alliance to) =>
        from.ProposalTo(to) is null ? throw new RefusalException("msg_cancel_03") : from;
}
