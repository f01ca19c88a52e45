using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Titles, taking over from an absent leader, and mergers.</summary>
internal sealed partial class GroupAction
{
    private const string CannotMerge = "union_merge_closed";

    public void groupTitleView()
    {
        var alliance = Own(Rank.R1);
        foreach (var title in Tables["union_title"].Members().Select(row => int.Parse(row.Key)))
        {
            var holder = alliance.HolderOf(title);
            Reply.Set($"title_list.{title}", new JsonObject
            {
                ["uidk"] = holder?.Uidk ?? "", ["name"] = holder?.Name ?? "", ["e_t"] = alliance.TitleBoundUntil(title),
            });
        }
    }

    public void setGroupTitle()
    {
        var alliance = Own(Rank.Leader);
        var officer = Below(Lord(Form.Id("fuidk")));
        var title = Form.Int("title_id");
        if (officer.Rank != Rank.R4 || Tables["union_title"][$"{title}"] is null
            || alliance.HolderOf(title) is not null)
            throw new RefusalException(NotAllowed);
        if (alliance.TitleBoundUntil(title) > 0)
            throw new RefusalException("nominate_tips2");
        alliance.SetTitle(officer.Id, title);
    }

    public void cleanGroupTitle()
    {
        var alliance = Own(Rank.Leader);
        var officer = Below(Lord(Form.Id("fuidk")));
        if (alliance.TitleOf(officer.Id) != Form.Int("title_id"))
            throw new RefusalException(NotAllowed);
        alliance.SetTitle(officer.Id, 0);
    }

    public void delRemainPosition()
    {
        if (!Edited(Rank.Leader).KeptSeats.Remove($"{Player.IdOf(Form.Id("fid"))}"))
            throw new RefusalException(NotAllowed);
    }

    public void leaderManager()
    {
        var alliance = Own(Rank.R1);
        if (!alliance.CanReplaceLeader || Player.Rank == Rank.Leader)
            throw new RefusalException("union_leader_present");
        Player.Change("D", -Tables["kelda_rule"].Long("replace_cost"));
        alliance.SetRank(Player.Id, Rank.Leader);
    }

    public void setMerge() => Edited(Rank.Leader).Settings["merge_open"] = Form.Int("open", 0, 1);

    public void applyMergeView()
    {
        // First, as a merger may also have cost the player his rank.
        var other = Named();
        var own = Own(Rank.Leader);
        Reply.Merge(own.Compare(other));
        if (own.ProposalTo(other) is { } proposal)
            Reply["apply_data"] = new JsonObject { ["uidk"] = proposal.Text("uidk"), ["gid"] = proposal.Text("gid") };
    }

    public void applyMerge()
    {
        var own = Own(Rank.Leader);
        var other = Named();
        var leader = Player.IdOf(Form.Id("leader_uidk"));
        var name = Form.Int("new_gid");
        if (own.Proposal is not null || !own.CanMergeInto(other))
            throw new RefusalException(CannotMerge);
        if ((leader != own.Leader && leader != other.Leader) || (name != own.Id && name != other.Id))
            throw RefusalException.Impossible();
        own.Propose(other, leader == own.Leader, name == own.Id);
    }

    public void cancelMerge() => Proposing(Own(Rank.Leader), Named()).DropProposal("cancel_time");

    public void refuseMerge() => Proposing(to: Own(Rank.Leader), from: Named()).DropProposal("refuse_time");

    public void agreeMerger()
    {
        var own = Own(Rank.Leader);
        var other = Proposing(Named(), own);
        if (!other.CanMergeInto(own))
            throw new RefusalException(CannotMerge);
        other.MergeWith(own);
    }

    private static Alliance Proposing(Alliance from, Alliance to) =>
        from.ProposalTo(to) is null ? throw new RefusalException("msg_cancel_03") : from;
}
