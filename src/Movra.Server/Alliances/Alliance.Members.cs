using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

// Membership: joining, leaving and ranks. Callers check whether a lord may make a change.
internal sealed partial class Alliance
{
    public int Capacity => Tx.Tables["union"].Int("maxmember");

    public bool IsFull => Tx.Sql.Value<long>("SELECT COUNT(*) FROM lords WHERE alliance = @0", Id) >= Capacity;

    /// <summary>Maps the id of each applicant to the time of his application.</summary>
    public JsonObject Applications => Data.GetOrAdd("applications");

    /// <summary>
    /// Maps the id of each invited lord to the time of his invitation. Invited lords may join at once.
    /// </summary>
    public JsonObject Invitations => Data.GetOrAdd("invited");

    /// <summary>
    /// Returns what the alliance stores about a member, such as his rank ("status"). The data is removed when he
    /// leaves.
    /// </summary>
    public JsonObject MemberData(long member) => Data.GetOrAdd($"seats.{member}");

    public AllianceRank RankOf(long lord) => lord == LeaderId ? AllianceRank.Leader
        : (AllianceRank)Data.Int($"seats.{lord}.status");

    public bool HasSeatFor(AllianceRank rank) =>
        Tx.Tables["union"].Int($"member.{(int)rank}") is var seats
        && (seats == 0 || Members.Count(member => RankOf(member.Id) == rank) < seats);

    /// <summary>
    /// Admits a lord. He leaves his previous alliance, and all his applications end. If a seat is reserved for him, he
    /// gets at least the rank R4.
    /// </summary>
    public void Admit(Player player, AllianceRank rank = AllianceRank.R1)
    {
        player.Alliance?.Remove(player);
        RemoveApplications(player);
        Invitations.Remove($"{player.Id}");
        player.AllianceId = Id;
        MemberData(player.Id)["joined"] = Tx.Now;
        ApplyRank(player.Id, ReservedSeats.Remove($"{player.Id}") && rank < AllianceRank.R4 ? AllianceRank.R4 : rank);
        foreach (var feature in Feature.All)
            feature.OnJoined(player, this);
        player.Recalculate();
        PushMemberEvent(MemberEvent.Joined, player.Id);
        if (!player.IsNpc)
            Chat.SendStoredMessages(player);
    }

    /// <summary>Admits a lord who has applied, and tells him by mail.</summary>
    public void Accept(Player applicant)
    {
        Admit(applicant);
        Mailbox.Notify(Tx, applicant.Id, "union_accepted", null, Name, Id);
    }

    /// <summary>
    /// Removes a member. A leader is succeeded by the strongest member of the highest rank. When the last member
    /// leaves, the alliance is deleted.
    /// </summary>
    /// <param name="byHimself">True if the player leaves at his own request or in a merger. His client then gets no
    /// push, which would tell him that he was expelled.</param>
    public void Remove(Player player, bool byHimself = false)
    {
        if (player.Id == LeaderId
            && Members.Where(other => other.Id != LeaderId).MaxBy(other => (RankOf(other.Id), other.Power)) is { } heir)
            SetRank(heir.Id, AllianceRank.Leader, isLeaderLeaving: true);
        EndMembership(player, MemberEvent.Left, byHimself);
        PushHelpBadge();
        // Pushed only now, because a leaving leader would keep the badge.
        PushBadge(JoinBadge, GetApplicationCount);
        if (Members.Count == 0)
            Delete();
    }

    /// <summary>Dissolves the alliance at its leader's request.</summary>
    public void Dissolve()
    {
        foreach (var member in Members)
        {
            EndMembership(Tx.GetPlayer(member.Id), MemberEvent.Dissolved, byHimself: member.Id == LeaderId);
            if (member.Id != LeaderId)
                Mailbox.Notify(Tx, member.Id, "union_dissolved", null, Name);
        }
        Delete();
    }

    /// <summary>Changes a member's rank. A new leader swaps ranks with the old one.</summary>
    /// <param name="isLeaderLeaving">Whether the old leader is leaving. He then isn't given a lower rank, because his
    /// client would conclude that he is still a member.</param>
    public void SetRank(long member, AllianceRank rank, bool isLeaderLeaving = false)
    {
        var hasChanged = rank != RankOf(member);
        ApplyRank(member, rank, isLeaderLeaving);
        PushMemberEvent(MemberEvent.Changed, member);
        if (!isLeaderLeaving)
            PushBadge(JoinBadge, GetApplicationCount);
        if (hasChanged)
            Announce(RankNotice, ("str", Tx.Lords.Find(member)!.Name), ("grade_lv", $"{(int)rank}"));
    }

    /// <summary>
    /// Tells all members that one of them has changed the alliance, so that their open screens reload.
    /// </summary>
    public void NotifyChangeBy(long member) => PushMemberEvent(MemberEvent.Changed, member);

    public void Apply(Player player)
    {
        Applications[$"{player.Id}"] = Tx.Now;
        player.ServerData.Set($"applied.{Id}", 1);
        PushBadge(JoinBadge, GetApplicationCount);
        if (LeaderId >= Lords.FirstNpcId)
            NpcActivities.ScheduleReaction(Tx, nameof(AcceptApplications), Id);
    }

    /// <summary>Removes a player's applications to all alliances.</summary>
    public static void RemoveApplications(Player player)
    {
        foreach (var id in player.ServerData["applied"].Members().Select(application => long.Parse(application.Key))
            .ToList())
            Find(player.Tx, id)?.RemoveApplication(player);
    }

    /// <summary>Removes a player's application to this alliance. Returns false if there is none.</summary>
    public bool RemoveApplication(Player player)
    {
        player.ServerData.Drop($"applied.{Id}");
        if (!Applications.Remove($"{player.Id}"))
            return false;
        PushBadge(JoinBadge, GetApplicationCount);
        return true;
    }

    [Scheduled]
    private static void AcceptApplications(Transaction tx, string id)
    {
        if (Find(tx, long.Parse(id)) is not { LeaderId: >= Lords.FirstNpcId } alliance)
            return;
        foreach (var applicant in alliance.Applications.Select(application =>
            tx.GetPlayer(long.Parse(application.Key))).ToList())
        {
            alliance.RemoveApplication(applicant);
            if (!alliance.IsFull)
                alliance.Accept(applicant);
        }
    }

    private void ApplyRank(long member, AllianceRank rank, bool isLeaderLeaving = false)
    {
        if (rank == AllianceRank.Leader && member != LeaderId)
        {
            var former = LeaderId;
            var vacatedRank = RankOf(member);
            LeaderId = member;
            CancelVote();
            if (!isLeaderLeaving)
                SetRank(former, vacatedRank != AllianceRank.None ? vacatedRank : AllianceRank.R3);
        }
        MemberData(member)["status"] = (int)rank;
        if (rank == AllianceRank.R4)
            FreeSeatIfNeeded();
        else if (TitleOf(member) != 0)
            SetTitle(member, 0);
    }

    private void EndMembership(Player player, MemberEvent change, bool byHimself)
    {
        foreach (var feature in Feature.All)
            feature.OnLeaving(player, this);
        var message = MemberEventRecord(change, player.Id);
        player.AllianceId = 0;
        player.Data.Remove("group");
        Data.Drop($"seats.{player.Id}");
        player.Recalculate();
        if (!byHimself)
            Tx.Pushes.ToPlayer(player.Id, AckGroupMembersSync, message);
        if (change == MemberEvent.Left)
            Tx.Pushes.ToAlliance(Id, AckGroupMembersSync, message);
    }

    private void PushMemberEvent(MemberEvent change, long member) =>
        Tx.Pushes.ToAlliance(Id, AckGroupMembersSync, MemberEventRecord(change, member));
}
