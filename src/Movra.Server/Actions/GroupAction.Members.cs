using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Who is in an alliance, and with which rank.</summary>
internal sealed partial class GroupAction
{
    private const string NotAllowed = "msg_code_208", Full = "union_full";

    public void myGroup()
    {
        Reply["isMember"] = Player.HasAlliance ? 1 : 0;
        if (Player.Alliance is not { } alliance)
            return;
        AnswerOwn(alliance);
        (Reply["tipNum"], Reply["first_move_city"]) =
            (Reply.At("group.tipNum")!.DeepClone(), Reply.Int("group.first_move_city"));
        Reply["leader_manager"] = alliance.CanReplaceLeader && Player.Rank != Rank.Leader ? 1 : 0;
        Reply["leader_offline"] = alliance.DaysLeaderIsAway;
        // Each vote is announced to a member once.
        var seat = alliance.MemberData(Player.Id);
        var voteEnd = alliance.Vote.Long("end");
        Reply["impeach_tip"] = voteEnd > seat.Long("vote_seen") && alliance.VoteOf(Player.Id) == 0;
        seat["vote_seen"] = voteEnd;
    }

    public void viewInfo()
    {
        var alliance = Named();
        var record = TermsOf(alliance);
        record["apply_e_time"] = Player.Alliance?.ProposalTo(alliance).Long("eTime") ?? 0;
        record["merge_open_tips"] = Player.Rank == Rank.Leader && alliance.CanReplaceLeader
            && Player.Alliance!.CanMergeInto(alliance) ? 1 : 0;
        Reply["group"] = record;
    }

    public void member()
    {
        var alliance = Form.Id("gid").Length > 0 ? Named() : Own(Rank.R1);
        var away = alliance.KeptSeats.Select(seat => Tx.Lords.Find(long.Parse(seat.Key))!).ToList();
        Reply["member"] = new JsonArray([.. alliance.Members.Concat(away).Select(alliance.Entry)]);
    }

    public void memberRank() =>
        Reply["rank"] = new JsonArray([.. Named().Members.OrderByDescending(lord => lord.Power).Select(
            (lord, place) => new JsonObject
            {
                ["rank"] = place + 1, ["uidk"] = lord.Uidk, ["name"] = lord.Name, ["head"] = lord.Looks.Text("head"),
                ["sword"] = lord.Power,
            })]);

    /// <summary>Joins at once, or applies where that needs approval and he isn't invited.</summary>
    public void join()
    {
        var alliance = Named();
        if (Player.HasAlliance)
            throw new RefusalException("union_joined_already");
        if (alliance.Kingdom != Player.Home.Kingdom)
            throw new RefusalException("home_lords_only");
        if (alliance.IsFull)
            throw new RefusalException(Full);
        var terms = TermsOf(alliance);
        if (Player.Data.Long("lord.sword") < terms.Long("power_limit"))
            throw new RefusalException("union_too_weak");
        var waits = terms.Int("wait") == 1;
        Reply["pass"] = waits ? 0 : 1;
        if (waits)
        {
            alliance.Apply(Player);
            return;
        }
        alliance.Admit(Player);
        AnswerOwn(alliance);
    }

    public void cancelJoin() => Named().EndApplication(Player);

    public void setWait() => Edited(Rank.R4).Settings["wait"] = Form.Int("wait", 0, 1);

    /// <summary>Admits as many as there is room for, and passes over who has thought better of it.</summary>
    public void agreeJoin()
    {
        var alliance = Own(Rank.R4);
        var hasAccepted = false;
        foreach (var applicant in LordsIn("fid_arr"))
        {
            if (alliance.IsFull || !alliance.EndApplication(applicant))
                continue;
            alliance.Accept(applicant);
            hasAccepted = true;
        }
        if (!hasAccepted)
            throw new RefusalException(alliance.IsFull ? Full : "union_application_gone");
    }

    public void refuseJoin()
    {
        var alliance = Own(Rank.R4);
        foreach (var applicant in LordsIn("fid_arr"))
            alliance.EndApplication(applicant);
    }

    public void doQuit() =>
        Release(Own(Rank.R1), Player.IsAbroad ? throw new RefusalException("msg_unable_exit_clan") : Player);

    public void doDismiss() => Own(Rank.Leader).Dissolve();

    public void doKick()
    {
        var alliance = Own(Rank.R4);
        var members = LordsIn("fid").ToList();
        // Who of several has left meanwhile needn't be expelled.
        if (members.Exists(member => member.AllianceId == alliance.Id))
            members.RemoveAll(member => member.AllianceId != alliance.Id);
        foreach (var member in members)
        {
            Release(alliance, Below(member));
            Mailbox.Notify(Tx, member.Id, "union_expelled", null, alliance.Name);
        }
        Reply["g_sword"] = alliance.Members.Sum(member => member.Power);
    }

    public void setGrade()
    {
        var alliance = Own(Rank.R2);
        var rank = (Rank)Form.Int("grade");
        if (rank == Rank.None || !Enum.IsDefined(rank) || rank >= Player.Rank)
            throw new RefusalException(NotAllowed);
        var member = Below(Lord(Form.Id("fid")));
        if (rank != member.Rank && !alliance.HasSeatFor(rank))
            throw new RefusalException("union_rank_full");
        alliance.SetRank(member.Id, rank);
    }

    public void doTransfer() => Own(Rank.Leader).SetRank(Below(Lord(Form.Id("fid"))).Id, Rank.Leader);

    /// <summary>The player's alliance, if his rank in it is high enough.</summary>
    private Alliance Own(Rank least) =>
        Player.Alliance is not { } alliance ? throw new RefusalException("guild_NeedAlliance")
        : Player.Rank >= least ? alliance : throw new RefusalException(NotAllowed);

    private void Release(Alliance alliance, Player member)
    {
        if (Form.Int("remain_position") == 1)
            alliance.KeepSeat(member.Id);
        alliance.Remove(member, byHimself: member == Player);
        alliance.AnnounceLeaving(member);
    }

    private Alliance Named() =>
        Alliance.Find(Tx, Form.Int("gid")) ?? throw new RefusalException("alliance_dissolved");

    private Player Lord(string uidk) => Tx.PlayerOf(Player.IdOf(uidk));

    private IEnumerable<Player> LordsIn(string field) => Form.Text(field).Split(',').Distinct().Select(Lord);

    /// <summary>Refuses all but allies of a lower rank than the player's.</summary>
    private Player Below(Player other) =>
        other.AllianceId == Player.AllianceId && other.Rank < Player.Rank
        ? other : throw new RefusalException(NotAllowed);

    private void AnswerOwn(Alliance alliance) =>
        (Reply["group"], Reply["status"]) = (alliance.Record(Player), (int)Player.Rank);
}
