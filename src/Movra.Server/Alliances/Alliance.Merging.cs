using System.Text.Json.Nodes;

namespace Movra.Server;

// Mergers: an alliance can make only one proposal at a time. The proposal is stored in the data of the alliance that
// makes it.
internal sealed partial class Alliance
{
    /// <summary>
    /// This alliance's proposal to merge with the alliance "to"; null if there is none. It says which leader ("uidk")
    /// and which alliance ("gid") would remain, and when it expires ("eTime").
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
        Tx.GetPlayer(LeaderId).ReserveDiamonds(Rules.Long("merge_cost"));
        var proposal = new JsonObject
        {
            ["uidk"] = Player.UidkOf(keepsLeader ? LeaderId : other.LeaderId),
                ["gid"] = $"{(keepsName ? Id : other.Id)}",
            ["eTime"] = end,
        };
        var mailContent = Compare(other);
        mailContent.Merge(proposal);
        mailContent["type"] = "group_merge";
        var mail = new JsonObject { ["key"] = "union_merge_mail", ["tp"] = 1, ["param"] = mailContent };
        (proposal["to"], proposal["payer"], proposal["keepsLeader"]) = (other.Id, LeaderId, keepsLeader ? 1 : 0);
        proposal.Set("letters.own", Mailbox.Send(Tx, LeaderId, MailKind.Personal, mail, LeaderId));
        proposal.Set("letters.other", Mailbox.Send(Tx, other.LeaderId, MailKind.Personal, mail, LeaderId));
        Data["proposal"] = proposal;
        Tx.Scheduler.Schedule(nameof(ExpireProposal), Id, end);
        if (other.LeaderId >= Lords.FirstNpcId)
            NpcActivities.ScheduleReaction(Tx, nameof(AnswerProposal), Id);
    }

    /// <summary>Ends the proposal without a merger and refunds its price.</summary>
    /// <param name="outcome">The field of the proposal's mails that is set to the present time. It tells clients why
    /// the proposal has ended: "cancel_time", "refuse_time" or "eTime".</param>
    public void DropProposal(string outcome)
    {
        Tx.GetPlayer(Proposal.Long("payer")).ChangeGoods("D", Rules.Long("merge_cost"));
        CloseProposal(outcome);
    }

    /// <summary>
    /// Merges the two alliances as this one has proposed. The members of the alliance whose name is dropped join the
    /// other one, with the rank R3 at most.
    /// </summary>
    public void MergeWith(Alliance other)
    {
        var leader = Proposal.Int("keepsLeader") == 1 ? LeaderId : other.LeaderId;
        var (remaining, absorbed) = Proposal.Long("gid") == Id ? (this, other) : (other, this);
        Tx.GetPlayer(Proposal.Long("payer")).CountDeed(Deed.Spend, Rules.Long("merge_cost"), "D");
        CloseProposal("agree_time");
        foreach (var feature in Feature.All)
            feature.OnMerging(absorbed, remaining);
        // The leader leaves last, so that nobody succeeds him.
        foreach (var member in absorbed.Members.OrderBy(member => member.Id == absorbed.LeaderId)
            .Select(member => Tx.GetPlayer(member.Id)).ToList())
        {
            var rank = (AllianceRank)Math.Min((int)member.AllianceRank, (int)AllianceRank.R3);
            absorbed.Remove(member, byHimself: true);
            remaining.Admit(member, rank);
            Mailbox.Notify(Tx, member.Id, "union_merged", null, absorbed.Name, remaining.Name);
        }
        remaining.SetRank(leader, AllianceRank.Leader);
    }

    [Scheduled]
    private static void ExpireProposal(Transaction tx, string id)
    {
        if (Find(tx, long.Parse(id)) is { Proposal: not null } alliance)
            alliance.DropProposal("eTime");
    }

    /// <summary>
    /// Makes an NPC leader answer a proposal. He agrees, unless a weaker lord would replace him or a merger is no
    /// longer possible.
    /// </summary>
    [Scheduled]
    private static void AnswerProposal(Transaction tx, string id)
    {
        if (Find(tx, long.Parse(id)) is not { Proposal: { } proposal } alliance
            || Find(tx, proposal.Long("to")) is not { LeaderId: >= Lords.FirstNpcId } other)
            return;
        var accepts = proposal.Int("keepsLeader") == 0
            || tx.Lords.Find(alliance.LeaderId)!.Power >= tx.Lords.Find(other.LeaderId)!.Power;
        if (accepts && alliance.CanMergeInto(other))
            alliance.MergeWith(other);
        else
            alliance.DropProposal("refuse_time");
    }

    private void CloseProposal(string outcome)
    {
        foreach (var (_, mail) in Proposal.At("letters").Amounts())
            Tx.Sql.Run("UPDATE letters SET body = json_set(body, @1, @2, '$.param.eTime', @2) WHERE id = @0", mail,
                "$.param." + outcome, Tx.Now);
        if (outcome is "agree_time" or "refuse_time")
        {
            // The proposing leader's letter gets the answer as its title and becomes unread again.
            Tx.Sql.Run("UPDATE letters SET is_read = 0, body = json_set(body, '$.preview2.key', @1) WHERE id = @0",
                Proposal.Long("letters.own"),
                outcome == "agree_time" ? "msg_combination_P" : "mail_title_combine_05");
            Mailbox.PushUnread(Tx, Proposal.Long("payer"));
        }
        // Makes clients reload, because either leader may have the proposal on screen.
        foreach (var side in (ReadOnlySpan<Alliance?>)[this, Find(Tx, Proposal.Long("to"))])
            side?.NotifyChangeBy(side.LeaderId);
        Data.Remove("proposal");
        Tx.Scheduler.Cancel(nameof(ExpireProposal), Id);
        Tx.Scheduler.Cancel(nameof(AnswerProposal), Id);
    }

    private JsonObject MergeRecord()
    {
        var record = GetRecord();
        (record["uidk"], record["flag"]) = (Player.UidkOf(LeaderId), record.Int("flag"));
        return record;
    }
}
