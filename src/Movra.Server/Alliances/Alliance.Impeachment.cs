using System.Text.Json.Nodes;

namespace Movra.Server;

// Impeachment: a vote against an absent leader. If it passes, the member who called it becomes leader.
internal sealed partial class Alliance
{
    private const int For = 1, Against = 2, MaxLoggedVotes = 20;

    /// <summary>The vote in progress; null if there is none.</summary>
    public JsonObject? Vote => Data.Tree("vote");

    public int DaysLeaderIsAway => Tx.Lords.Find(LeaderId) is { } leader && !Tx.Lords.IsOnline(leader)
        ? (int)((Tx.Now - Tx.Lords.LastSeen(leader)) / Calendar.SecondsPerDay) : 0;

    public bool CanImpeach => Vote is null && DaysLeaderIsAway >= Rules.Int("impeach_days");

    public bool CanReplaceLeader => Vote is null && DaysLeaderIsAway >= Rules.Int("replace_days");

    public void Impeach(long caller)
    {
        var end = Tx.Now + Rules.Long("impeach_time");
        Data["vote"] = new JsonObject { ["caller"] = caller, ["leader"] = LeaderId, ["end"] = end };
        CastVote(caller, isFor: true);
        Tx.Scheduler.Schedule(nameof(EndImpeachment), Id, end);
        NpcActivities.ScheduleReaction(Tx, nameof(CastSeededVotes), Id);
        PushBadge(VoteBadge, _ => 1);
        NotifyChangeBy(caller);
    }

    public int VoteOf(long member) => Vote.Int($"cast.{member}");

    public void CastVote(long member, bool isFor) => Vote!.Set($"cast.{member}", isFor ? For : Against);

    /// <summary>
    /// Returns the vote in progress and the results of earlier votes, in the form that clients keep as "impeachView".
    /// </summary>
    public JsonObject ImpeachView(Player member)
    {
        var view = CountVotes();
        (view["myVote"], view["log"]) = (VoteOf(member.Id), Data["votes"]?.DeepClone() ?? new JsonArray());
        AddLord("leader", LeaderId);
        if (Vote is not null)
            AddLord("publish", Vote.Long("caller"));
        return view;

        void AddLord(string role, long id)
        {
            var lord = Tx.Lords.Find(id)!;
            (view[role + "UIDK"], view[role + "Name"], view[role + "NickName"]) = (lord.Uidk, lord.Name, lord.Nick);
            (view[role + "Img"], view[role + "Sword"]) = (lord.Looks.Text("head"), lord.Power);
            (view[role + "IsOnline"], view[role + "LastLogin"]) =
                (Tx.Lords.IsOnline(lord) ? 1 : 0, Tx.Lords.LastSeen(lord));
        }
    }

    /// <summary>
    /// Casts the votes of all NPC members who haven't voted yet, except the leader. Three out of four vote to replace
    /// him.
    /// </summary>
    [Scheduled]
    private static void CastSeededVotes(Transaction tx, string id)
    {
        if (Find(tx, long.Parse(id)) is not { Vote: not null } alliance)
            return;
        foreach (var voter in alliance.Members.Where(lord =>
            lord.IsNpc && lord.Id != alliance.LeaderId && alliance.VoteOf(lord.Id) == 0))
            alliance.CastVote(voter.Id, isFor: voter.Id % 4 != 0);
        alliance.NotifyChangeBy(alliance.LeaderId);
    }

    [Scheduled]
    private static void EndImpeachment(Transaction tx, string id)
    {
        if (Find(tx, long.Parse(id)) is not { Vote: { } vote } alliance)
            return;
        var result = alliance.CountVotes();
        var caller = vote.Long("caller");
        result["name"] = tx.Lords.Find(vote.Long("leader"))!.Name;
        var log = (JsonArray)(alliance.Data["votes"] ??= new JsonArray());
        log.Insert(0, result);
        if (log.Count > MaxLoggedVotes)
            log.RemoveAt(MaxLoggedVotes);
        alliance.Data.Remove("vote");
        if (result.Int("agreeNum") > result.Int("disagreeNum") && alliance.LeaderId == vote.Long("leader")
            && alliance.RankOf(caller) != AllianceRank.None)
            alliance.SetRank(caller, AllianceRank.Leader);
        alliance.PushBadge(VoteBadge, _ => 0);
        alliance.NotifyChangeBy(alliance.LeaderId);
    }

    /// <summary>Cancels the vote in progress, because another lord has become leader.</summary>
    private void CancelVote()
    {
        if (!Data.Remove("vote"))
            return;
        Tx.Scheduler.Cancel(nameof(EndImpeachment), Id);
        PushBadge(VoteBadge, _ => 0);
    }

    private JsonObject CountVotes()
    {
        var votes = Vote.At("cast").Amounts().ToList();
        return new JsonObject
        {
            ["agreeNum"] = votes.Count(vote => vote.Amount == For),
            ["disagreeNum"] = votes.Count(vote => vote.Amount == Against), ["voteEndTime"] = Vote.Long("end"),
        };
    }
}
