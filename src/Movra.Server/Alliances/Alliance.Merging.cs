using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Mergers. A proposal is stored in the alliance that made it, which can make only one at a time.</summary>
internal sealed partial class Alliance
{
    /// <summary>
    /// The proposal to merge: the id of the other alliance ("to"), the leader ("uidk") and the alliance ("gid") that
    /// are to stay, and the end of the proposal ("eTime"); null if there is none.
    /// </summary>
    public JsonObject? Proposal => Data.Tree("proposal");

    public JsonObject? ProposalTo(Alliance other) => Proposal.Long("to") == other.Id ? Proposal : null;

    public bool CanMergeInto(Alliance other) =>
        other != this && other.Kingdom == Kingdom && other.Settings.Int("merge_open") == 1
            && Members.Count + other.Members.Count <= Capacity;

    /// <summary>Returns the records of both alliances, which clients show side by side.</summary>
    public JsonObject Compare(Alliance other) => new() { ["apply"] = MergeRecord(), ["receive"] = other.MergeRecord() };

    public void Propose(Alliance other, bool keepsLeader, bool keepsName)
    {
        var end = Tx.Now + Rules.Long("merge_time");
        Tx.PlayerOf(Leader).SetAside(Rules.Long("merge_cost"));
        var choice = new JsonObject
        {
            ["uidk"] = Player.UidkOf(keepsLeader ? Leader : other.Leader), ["gid"] = $"{(keepsName ? Id : other.Id)}",
            ["eTime"] = end,
        };
        var terms = Compare(other);
        terms.Merge(choice);
        terms["type"] = "group_merge";
        var letter = new JsonObject { ["key"] = "union_merge_mail", ["tp"] = 1, ["param"] = terms };
        (choice["to"], choice["payer"], choice["keepsLeader"]) = (other.Id, Leader, keepsLeader ? 1 : 0);
        choice.Set("letters.own", Mailbox.Send(Tx, Leader, MailKind.Personal, letter, Leader));
        choice.Set("letters.other", Mailbox.Send(Tx, other.Leader, MailKind.Personal, letter, Leader));
        Data["proposal"] = choice;
        Tx.Scheduler.Schedule(nameof(ExpireProposal), Id, end);
        if (other.Leader >= Lords.FirstNpcId)
            NpcActivities.ScheduleReaction(Tx, nameof(AnswerProposal), Id);
    }

    /// <summary>Ends the proposal without a merger and refunds its price.</summary>
    /// <param name="outcome">The field of the letters that gets the present time and so tells the reason:
    /// "cancel_time", "refuse_time" or "eTime".</param>
    public void DropProposal(string outcome)
    {
        Tx.PlayerOf(Proposal.Long("payer")).Change("D", Rules.Long("merge_cost"));
        CloseProposal(outcome);
    }

    /// <summary>
    /// Merges the two alliances. The members of the one whose name is dropped join the other, at most as R3.
    /// </summary>
    public void MergeWith(Alliance other)
    {
        var leader = Proposal.Int("keepsLeader") == 1 ? Leader : other.Leader;
        var (stays, goes) = Proposal.Long("gid") == Id ? (this, other) : (other, this);
        Tx.PlayerOf(Proposal.Long("payer")).CountDeed(Deed.Spend, Rules.Long("merge_cost"), "D");
        CloseProposal("agree_time");
        foreach (var feature in Feature.All)
            feature.OnMerging(goes, stays);
        // The leader leaves last, so that nobody succeeds him.
        foreach (var member in goes.Members.OrderBy(member => member.Id == goes.Leader)
            .Select(member => Tx.PlayerOf(member.Id)).ToList())
        {
            var rank = (Rank)Math.Min((int)member.Rank, (int)Rank.R3);
            goes.Remove(member, byHimself: true);
            stays.Admit(member, rank);
            Mailbox.Notify(Tx, member.Id, "union_merged", null, goes.Name, stays.Name);
        }
        stays.SetRank(leader, Rank.Leader);
    }

    [Scheduled]
    private static void ExpireProposal(Transaction tx, string id)
    {
        if (Find(tx, long.Parse(id)) is { Proposal: not null } alliance)
            alliance.DropProposal("eTime");
    }

    /// <summary>Makes an NPC leader answer a proposal. He agrees, unless a weaker lord would lead.</summary>
    [Scheduled]
    private static void AnswerProposal(Transaction tx, string id)
    {
        if (Find(tx, long.Parse(id)) is not { Proposal: { } proposal } alliance
            || Find(tx, proposal.Long("to")) is not { Leader: >= Lords.FirstNpcId } other)
            return;
        var isWorthy = proposal.Int("keepsLeader") == 0
            || tx.Lords.Find(alliance.Leader)!.Power >= tx.Lords.Find(other.Leader)!.Power;
        if (isWorthy && alliance.CanMergeInto(other))
            alliance.MergeWith(other);
        else
            alliance.DropProposal("refuse_time");
    }

    private void CloseProposal(string outcome)
    {
        foreach (var (_, letter) in Proposal.At("letters").Amounts())
            Tx.Sql.Run("UPDATE letters SET body = json_set(body, @1, @2) WHERE id = @0", letter,
                "$.param." + outcome, Tx.Now);
        // Either leader may have the proposal on screen.
        foreach (var side in (ReadOnlySpan<Alliance?>)[this, Find(Tx, Proposal.Long("to"))])
            side?.TellChangeBy(side.Leader);
        Data.Remove("proposal");
        Tx.Scheduler.Cancel(nameof(ExpireProposal), Id);
        Tx.Scheduler.Cancel(nameof(AnswerProposal), Id);
    }

    private JsonObject MergeRecord()
    {
        var record = Record();
        (record["uidk"], record["flag"]) = (Player.UidkOf(Leader), record.Int("flag"));
        return record;
    }
}
