/*
 * Handles joining, leaving, expelling and ranking members, and the views of an alliance and its
 * members. The request methods first obtain an alliance, either the player's own through
 * RequireAlliance, which also checks his rank, or the one named in the form through
 * RequestedAlliance. Methods that act on another member pass him through RequireLowerRank, so
 * nobody can act on an equal or a superior. Both doQuit and doKick end in RemoveMember. Refusals
 * are thrown as RefusalException with a code for the client.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

// The alliance's members and their ranks.
internal sealed partial class GroupAction
{
    private const string NotAllowed = "msg_code_208", AllianceFull = "union_full";

    public void myGroup()
    {
        Reply["isMember"] = Player.HasAlliance ? 1 : 0;
        if (Player.Alliance is not { } alliance)
            return;
        // Has to come first, because the next statement reads its values back from "group" in the
        // reply. The node is cloned since a JSON node can have only one parent.
        ReplyWithAlliance(alliance);
        (Reply["tipNum"], Reply["first_move_city"]) =
            (Reply.At("group.tipNum")!.DeepClone(), Reply.Int("group.first_move_city"));
        Reply["leader_manager"] = alliance.CanReplaceLeader && Player.AllianceRank != AllianceRank.Leader ? 1 : 0;
        Reply["leader_offline"] = alliance.DaysLeaderIsAway;
        // Announces each vote on removing the leader to each member only once.
        var memberData = alliance.MemberData(Player.Id);
        // A vote is identified by its end time. If it ends at 5000, the first call finds 5000
        // later than the stored time and announces it, and the next one compares 5000 with 5000
        // and doesn't. Members who have already voted aren't told.
        var voteEnd = alliance.Vote.Long("end");
        Reply["impeach_tip"] = voteEnd > memberData.Long("vote_seen") && alliance.VoteOf(Player.Id) == 0;
        memberData["vote_seen"] = voteEnd;
    }

    public void viewInfo()
    {
        var alliance = RequestedAlliance();
        var allianceRecord = RecordWithConditions(alliance);
        allianceRecord["apply_e_time"] = Player.Alliance?.ProposalTo(alliance).Long("eTime") ?? 0;
        // Offers a merger only to leaders who can propose it, or who have already done so and may withdraw it.
        var ownAlliance = Player.AllianceRank == AllianceRank.Leader ? Player.Alliance : null;
        // False also if the player isn't a leader, because ownAlliance is null then. A leader
        // whose proposal to another alliance is still open can't propose here either.
        var canPropose = ownAlliance is { Proposal: null } && ownAlliance.CanMergeInto(alliance);
        allianceRecord["merge_open"] = canPropose || ownAlliance?.ProposalTo(alliance) is not null ? 1 : 0;
        allianceRecord["merge_open_tips"] = canPropose && alliance.CanReplaceLeader ? 1 : 0;
        Reply["group"] = allianceRecord;
    }

    public void member()
    {
        var alliance = Form.Id("gid").Length > 0 ? RequestedAlliance() : RequireAlliance(AllianceRank.R1);
        // Holders of reserved seats are no longer members, so they are looked up by the IDs that
        // serve as keys, and are listed after the members.
        var reserved = alliance.ReservedSeats.Select(seat => Tx.Lords.Find(long.Parse(seat.Key))!).ToList();
        Reply["member"] = new JsonArray([.. alliance.Members.Concat(reserved).Select(alliance.MemberRow)]);
    }

    /// <summary>
    /// Ranks follow the order by power, so members with equal power still get different ranks.
    /// </summary>
    public void memberRank() =>
        Reply["rank"] = new JsonArray([.. RequestedAlliance().Members.OrderByDescending(lord => lord.Power).Select(
            (lord, index) => new JsonObject
            {
                ["rank"] = index + 1, ["uidk"] = lord.Uidk, ["name"] = lord.Name, ["head"] = lord.Looks.Text("head"),
                ["sword"] = lord.Power,
            })]);

    /// <summary>Joins an alliance, or applies if it requires approval and hasn't invited the player.</summary>
    public void join()
    {
        var alliance = RequestedAlliance();
        if (Player.HasAlliance)
            throw new RefusalException("union_joined_already");
        // Compares with the player's home kingdom, so travelling to another one doesn't let him
        // join there.
        if (alliance.Kingdom != Player.Home.Kingdom)
            throw new RefusalException("home_lords_only");
        if (alliance.IsFull)
            throw new RefusalException(AllianceFull);
        var allianceRecord = RecordWithConditions(alliance);
        if (Player.Data.Long("lord.sword") < allianceRecord.Long("power_limit"))
            throw new RefusalException("union_too_weak");
        var needsApproval = allianceRecord.Int("wait") == 1;
        Reply["pass"] = needsApproval ? 0 : 1;
        // An applicant receives only "pass" 0. The alliance's record is sent once he is a member,
        // since ReplyWithAlliance also reports his rank.
        if (needsApproval)
        {
            alliance.Apply(Player);
            return;
        }
        alliance.Admit(Player);
        ReplyWithAlliance(alliance);
    }

    public void cancelJoin() => RequestedAlliance().RemoveApplication(Player);

    /// <summary>Sets whether joining the alliance requires approval.</summary>
    public void setWait() => RequireAllianceForChange(AllianceRank.R4).Settings["wait"] = Form.Int("wait", 0, 1);

    /// <summary>
    /// Admits applicants as long as there is room, and skips those who have withdrawn their application.
    /// </summary>
    public void agreeJoin()
    {
        var alliance = RequireAlliance(AllianceRank.R4);
        var hasAccepted = false;
        foreach (var applicant in PlayersInForm("fid_arr"))
        {
            // The order matters: if the alliance is full, RemoveApplication isn't called, so the
            // remaining applicants keep their applications for later.
            if (alliance.IsFull || !alliance.RemoveApplication(applicant))
                continue;
            alliance.Accept(applicant);
            hasAccepted = true;
        }
        // One admission is enough for success. If two of three applicants have withdrawn and the
        // third is accepted, the request isn't refused.
        if (!hasAccepted)
            throw new RefusalException(alliance.IsFull ? AllianceFull : "union_application_gone");
    }

    public void refuseJoin()
    {
        var alliance = RequireAlliance(AllianceRank.R4);
        // Ignores the result, so an application that has been withdrawn in the meantime doesn't
        // cause a refusal.
        foreach (var applicant in PlayersInForm("fid_arr"))
            alliance.RemoveApplication(applicant);
    }

    /// <summary>
    /// RequireAlliance is evaluated first, so a player without an alliance learns that, even if he
    /// is abroad. The exception for being abroad is thrown before RemoveMember runs.
    /// </summary>
    public void doQuit() =>
        RemoveMember(RequireAlliance(AllianceRank.R1), Player.IsAbroad
            ? throw new RefusalException("msg_unable_exit_clan") : Player);

    public void doDismiss() => RequireAlliance(AllianceRank.Leader).Dissolve();

    public void doKick()
    {
        var alliance = RequireAlliance(AllianceRank.R4);
        var members = PlayersInForm("fid").ToList();
        // Skips lords who have already left. If all have left, they stay in the list, so that the request is refused.
        if (members.Exists(member => member.AllianceId == alliance.Id))
            members.RemoveAll(member => member.AllianceId != alliance.Id);
        foreach (var member in members)
        {
            RemoveMember(alliance, RequireLowerRank(member));
            Mailbox.Notify(Tx, member.Id, "union_expelled", null, alliance.Name);
        }
        // Calculated after the loop, so that the expelled members' power is no longer included.
        Reply["g_sword"] = alliance.Members.Sum(member => member.Power);
    }

    public void setGrade()
    {
        var alliance = RequireAlliance(AllianceRank.R2);
        var rank = (AllianceRank)Form.Int("grade");
        // Form.Int can yield a number that is no rank, hence IsDefined. The new rank must be below
        // the player's own: a player of rank R3 can move members between R1 and R2, and the leader
        // can give at most R4.
        if (rank == AllianceRank.None || !Enum.IsDefined(rank) || rank >= Player.AllianceRank)
            throw new RefusalException(NotAllowed);
        var member = RequireLowerRank(PlayerByUidk(Form.Id("fid")));
        // A member who keeps his rank already occupies a seat in it, so a full rank is no reason
        // to refuse.
        if (rank != member.AllianceRank && !alliance.HasSeatFor(rank))
            throw new RefusalException("union_rank_full");
        alliance.SetRank(member.Id, rank);
    }

    /// <summary>
    /// Leadership needs its own request, because setGrade refuses the player's own rank.
    /// RequireLowerRank also keeps the leader from naming himself.
    /// </summary>
    public void doTransfer() =>
        RequireAlliance(AllianceRank.Leader)
            .SetRank(RequireLowerRank(PlayerByUidk(Form.Id("fid"))).Id, AllianceRank.Leader);

    /// <summary>Returns the player's alliance. Refuses if his rank is below the given one.</summary>
    private Alliance RequireAlliance(AllianceRank minRank) =>
        Player.Alliance is not { } alliance ? throw new RefusalException("guild_NeedAlliance")
        : Player.AllianceRank >= minRank ? alliance : throw new RefusalException(NotAllowed);

    /// <summary>
    /// Used for leaving and for expelling. With "remain_position" 1, the lord's seat stays reserved
    /// until delRemainPosition releases it, for example. In doQuit the member is Player himself; in
    /// doKick he can't be, because his rank isn't below his own.
    /// </summary>
    private void RemoveMember(Alliance alliance, Player member)
    {
        if (Form.Int("remain_position") == 1)
            alliance.ReserveSeat(member.Id);
        alliance.Remove(member, byHimself: member == Player);
        alliance.AnnounceLeaving(member);
    }

    private Alliance RequestedAlliance() =>
        Alliance.Find(Tx, Form.Int("gid")) ?? throw new RefusalException("alliance_dissolved");

    private Player PlayerByUidk(string uidk) => Tx.GetPlayer(Player.IdOf(uidk));

    /// <summary>
    /// Distinct matters to doKick: without it, an ID sent twice would be expelled once and then
    /// refused, as the lord is no longer in the alliance. Players are looked up only as the caller
    /// enumerates them.
    /// </summary>
    private IEnumerable<Player> PlayersInForm(string field) =>
        Form.Text(field).Split(',').Distinct().Select(PlayerByUidk);

    /// <summary>
    /// Returns the given lord. Refuses unless he is a member of the player's alliance with a lower rank.
    /// </summary>
    private Player RequireLowerRank(Player other) =>
        other.AllianceId == Player.AllianceId && other.AllianceRank < Player.AllianceRank
        ? other : throw new RefusalException(NotAllowed);

    /// <summary>
    /// Call this after any change of membership, since it reads the player's current rank.
    /// </summary>
    private void ReplyWithAlliance(Alliance alliance) =>
        (Reply["group"], Reply["status"]) = (alliance.GetRecord(Player), (int)Player.AllianceRank);
}
