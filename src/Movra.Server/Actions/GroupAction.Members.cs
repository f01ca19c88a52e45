using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Who is in an alliance, and with which rank.</summary>
internal sealed partial class GroupAction
{
    private const string NotAllowed = "msg_code_208";

    public void myGroup()
    {
        Reply["isMember"] = Player.HasAlliance ? 1 : 0;
        if (Player.Alliance is { } alliance)
            AnswerOwn(alliance);
    }

    public void viewInfo() => Reply["group"] = Named().Record(Player);

    public void member()
    {
        var alliance = Form.Id("gid").Length > 0 ? Named() : Own(Rank.R1);
        Reply["member"] = new JsonArray([.. alliance.Members.Select(alliance.Entry)]);
    }

    /// <summary>Joins at once, or applies where that needs approval.</summary>
    public void join()
    {
        var alliance = Named();
        if (Player.HasAlliance || alliance.IsFull || alliance.Kingdom != Player.Place.Kingdom
            || Player.Data.Number("lord.sword") < alliance.Settings.Number("power_limit"))
            throw new Refusal(NotAllowed);
        var waits = alliance.Settings.Int("wait") == 1;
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

    public void setWait() => Own(Rank.R4).Settings["wait"] = Form.Number("wait", 0, 1);

    public void agreeJoin()
    {
        var alliance = Own(Rank.R4);
        foreach (var applicant in LordsIn("fid_arr"))
        {
            if (!alliance.EndApplication(applicant) || alliance.IsFull)
                throw new Refusal(NotAllowed);
            alliance.Admit(applicant);
        }
    }

    public void refuseJoin()
    {
        var alliance = Own(Rank.R4);
        foreach (var applicant in LordsIn("fid_arr"))
            alliance.EndApplication(applicant);
    }

    public void doQuit() => Own(Rank.R1).Remove(Player, byHimself: true);

    public void doDismiss() => Own(Rank.Leader).Dissolve();

    public void doKick()
    {
        var alliance = Own(Rank.R4);
        foreach (var member in LordsIn("fid"))
            alliance.Remove(Below(member));
        Reply["g_sword"] = alliance.Members.Sum(member => member.Power);
    }

    public void setGrade()
    {
        var (alliance, rank) = (Own(Rank.R2), (Rank)Form.Number("grade"));
        if (rank == Rank.None || !Enum.IsDefined(rank) || rank >= Player.Rank || !alliance.HasSeatFor(rank))
            throw new Refusal(NotAllowed);
        alliance.SetRank(Below(Lord(Form.Id("fid"))).Id, rank);
    }

    public void doTransfer() => Own(Rank.Leader).SetRank(Below(Lord(Form.Id("fid"))).Id, Rank.Leader);

    /// <summary>The player's alliance, if his rank in it is high enough.</summary>
    private Alliance Own(Rank least) => Player.Alliance is { } alliance && Player.Rank >= least ? alliance : throw new Refusal(NotAllowed);

    private Alliance Named() => Alliance.Find(Turn, Form.Number("gid")) ?? throw Refusal.Impossible();

    private Player Lord(string uidk) => Turn.PlayerOf(Player.IdOf(uidk));

    private IEnumerable<Player> LordsIn(string field) => Form.Text(field).Split(',').Distinct().Select(Lord);

    /// <summary>Refuses all but allies of a lower rank than the player's.</summary>
    private Player Below(Player other) =>
        other.AllianceId == Player.AllianceId && other.Rank < Player.Rank ? other : throw new Refusal(NotAllowed);

    private void AnswerOwn(Alliance alliance) => (Reply["group"], Reply["status"]) = (alliance.Record(Player), (int)Player.Rank);
}
