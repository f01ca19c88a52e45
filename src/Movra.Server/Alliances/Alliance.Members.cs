using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Joining, leaving and ranks. Who may ask for a change is for the caller to check.</summary>
internal sealed partial class Alliance
{
    public int Capacity => Tx.Tables["union"].Int("maxmember");

    public bool IsFull => Tx.Sql.Value<long>("SELECT COUNT(*) FROM lords WHERE alliance = @0", Id) >= Capacity;

    /// <summary>The times at which lords asked to join, by their ids.</summary>
    public JsonObject Applications => Data.GetOrAdd("applications");

    /// <summary>The times at which lords were invited, by their ids. Whoever is may join at once.</summary>
    public JsonObject Invitations => Data.GetOrAdd("invited");

    /// <summary>What the alliance keeps about a member, like his "status". It goes when he does.</summary>
    public JsonObject MemberData(long member) => Data.GetOrAdd($"seats.{member}");

    public Rank RankOf(long lord) => lord == Leader ? Rank.Leader : (Rank)Data.Int($"seats.{lord}.status");

    public bool HasSeatFor(Rank rank) =>
        Tx.Tables["union"].Int($"member.{(int)rank}") is var seats
        && (seats == 0 || Members.Count(member => RankOf(member.Id) == rank) < seats);

    /// <summary>Takes a lord in, who leaves the alliance that he was in and no longer applies to any.</summary>
    public void Admit(Player player, Rank rank = Rank.R1)
    {
        player.Alliance?.Remove(player);
        EndApplications(player);
        Invitations.Remove($"{player.Id}");
        player.AllianceId = Id;
        MemberData(player.Id)["joined"] = Tx.Now;
        Promote(player.Id, KeptSeats.Remove($"{player.Id}") && rank < Rank.R4 ? Rank.R4 : rank);
        foreach (var feature in Feature.All)
            feature.OnJoined(player, this);
        player.Recalculate();
        Tell(MemberNews.Joined, player.Id);
        if (!player.IsNpc)
            Chat.SendLines(player);
    }

    /// <summary>As <see cref="Admit"/>, for one who has waited for it and doesn't see it happen.</summary>
    public void Accept(Player applicant)
    {
        Admit(applicant);
        Mailbox.Notify(Tx, applicant.Id, "union_accepted", null, Name, Id);
    }

    /// <summary>
    /// A leader who leaves is followed by the strongest of the highest rank; with the last member the alliance ends.
    /// </summary>
    /// <param name="byHimself">His client knows it from a reply, and would take the news for being expelled.</param>
    public void Remove(Player player, bool byHimself = false)
    {
        if (player.Id == Leader
            && Members.Where(other => other.Id != Leader).MaxBy(other => (RankOf(other.Id), other.Power)) is { } heir)
            SetRank(heir.Id, Rank.Leader, isVacant: true);
        Release(player, MemberNews.Left, byHimself);
        if (Members.Count == 0)
            Delete();
    }

    /// <summary>Ends it at its leader's wish.</summary>
    public void Dissolve()
    {
        foreach (var member in Members)
        {
            Release(Tx.PlayerOf(member.Id), MemberNews.Dissolved, byHimself: member.Id == Leader);
            if (member.Id != Leader)
                Mailbox.Notify(Tx, member.Id, "union_dissolved", null, Name);
        }
        Delete();
    }

    /// <summary>A new leader changes places with the old one.</summary>
    /// <param name="isVacant">
    /// The old leader leaves, and would take news of his lower rank for being a member still.
    /// </param>
    public void SetRank(long member, Rank rank, bool isVacant = false)
    {
        var isNews = rank != RankOf(member);
        Promote(member, rank, isVacant);
        Tell(MemberNews.Changed, member);
        if (isNews)
            Announce(RankNotice, ("str", Tx.Lords.Find(member)!.Name), ("grade_lv", $"{(int)rank}"));
    }

    /// <summary>Tells the members that one of them has changed the alliance; open screens then read it anew.</summary>
    public void TellChangeBy(long member) => Tell(MemberNews.Changed, member);

    public void Apply(Player player)
    {
        Applications[$"{player.Id}"] = Tx.Now;
        player.ServerData.Set($"applied.{Id}", 1);
        Tip(JoinTip, ApplicationsFor);
        if (Leader >= Lords.FirstNpcId)
            NpcActivities.ScheduleReaction(Tx, nameof(AcceptApplications), Id);
    }

    /// <summary>He no longer applies to any alliance.</summary>
    public static void EndApplications(Player player)
    {
        foreach (var id in player.ServerData["applied"].Members().Select(application => long.Parse(application.Key))
            .ToList())
            Find(player.Tx, id)?.EndApplication(player);
    }

    /// <summary>False when the lord hadn't applied.</summary>
    public bool EndApplication(Player player)
    {
        player.ServerData.Drop($"applied.{Id}");
        if (!Applications.Remove($"{player.Id}"))
            return false;
        Tip(JoinTip, ApplicationsFor);
        return true;
    }

    [Scheduled]
    private static void AcceptApplications(Transaction tx, string id)
    {
        if (Find(tx, long.Parse(id)) is not { Leader: >= Lords.FirstNpcId } alliance)
            return;
        foreach (var applicant in alliance.Applications.Select(application =>
            tx.PlayerOf(long.Parse(application.Key))).ToList())
        {
            alliance.EndApplication(applicant);
            if (!alliance.IsFull)
                alliance.Accept(applicant);
        }
    }

    private void Promote(long member, Rank rank, bool isVacant = false)
    {
        if (rank == Rank.Leader && member != Leader)
        {
            var former = Leader;
            var freed = RankOf(member);
            Leader = member;
            DropVote();
            if (!isVacant)
                SetRank(former, freed != Rank.None ? freed : Rank.R3);
        }
        MemberData(member)["status"] = (int)rank;
        if (rank == Rank.R4)
            FreeSeatIfNeeded();
        else if (TitleOf(member) != 0)
            SetTitle(member, 0);
    }

    private void Release(Player player, MemberNews news, bool byHimself)
    {
        foreach (var feature in Feature.All)
            feature.OnLeaving(player, this);
        var message = NewsOf(news, player.Id);
        player.AllianceId = 0;
        player.Data.Remove("group");
        Data.Drop($"seats.{player.Id}");
        player.Recalculate();
        if (!byHimself)
            Tx.Pushes.ToPlayer(player.Id, AckGroupMembersSync, message);
        if (news == MemberNews.Left)
            Tx.Pushes.ToAlliance(Id, AckGroupMembersSync, message);
    }

    private void Tell(MemberNews news, long member) =>
        Tx.Pushes.ToAlliance(Id, AckGroupMembersSync, NewsOf(news, member));
}
