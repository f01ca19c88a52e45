using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// A joint attack, kept in its leader's march. The armies wait at his castle; once it is on its way, his march stands
/// for them all.
/// </summary>
internal sealed partial class Rally(March leader)
{
    private const string HallOfWar = "B27";

    public string Id => $"{leader.Id}";

    public March Leader => leader;

    public Place Goal => Place.Parse(Plan.Text("goal"));

    public long AllianceId => Plan.Number("alliance");

    /// <summary>The alliance that holds the goal; 0 for none.</summary>
    public long Foe => Plan.Number("foe");

    public bool Gathers => leader.Leg == Leg.Staying;

    /// <summary>The armies that have joined, and those on their way to it.</summary>
    public List<March> Members =>
        Turn.Marches.Where("mass = @0 AND id <> @1 AND leg <> @2", Id, leader.Id, (int)Leg.Back);

    /// <summary>The armies that guard the goal or are on their way to do so.</summary>
    public List<March> Helpers() => Turn.Marches.StayingAt(Goal).Concat(Turn.Marches.HeadingFor(Goal))
        .Where(march => march.Type is MarchType.Reinforce or MarchType.Defend || march.Kind is SiteMarch).ToList();

    public long Room => Plan.Number("total") - leader.Army.Size - Members.Sum(march => march.Army.Size);

    /// <summary>Whether the goal still holds what the rally was called against.</summary>
    public bool HasTarget =>
        Turn.Cells.At(Goal) is var cell && (int)cell.Kind == Plan.Int("kind") && cell.Owner == Plan.Number("victim");

    private Turn Turn => leader.Turn;

    private JsonObject Plan => leader.Data.Need("rally");

    public static List<Rally> All(Turn turn) =>
        turn.Marches.Where("type = @0 AND mass <> ''", (int)MarchType.Rally).ConvertAll(march => new Rally(march));

    public static Rally? Find(Turn turn, string id) => All(turn).Find(rally => rally.Id == id);

    /// <summary>The soldiers of a rally that a lord leads; 0 without a hall of war.</summary>
    public static long LimitOf(Player leader) =>
        leader.Level(HallOfWar, leader.BestLevel(HallOfWar)).Number("effect.concentrate_limit");

    /// <summary>The refusal of a lord who would rally against a cell; null when he may.</summary>
    public static string? Obstacle(Player lord, Cell target) => target.Kind switch
    {
        CellKind.Castle => Assault.Obstacle(lord, target),
        CellKind.Wonder => Wonder.Of(lord.Turn, target).Obstacle(lord),
        CellKind.Fort or CellKind.Flag when Site.Of(lord.Turn, target) is { } site => site.Obstacle(lord),
        CellKind.Lair when lord.Tables["kelda_lair"][CellViews.IdOf(target)].Number("power") > 0 => null,
        _ => "msg_target_disappeared",
    };

    /// <summary>Notes what the rally is called for, before its leader leaves the city.</summary>
    public void Prepare(Cell target, long seconds, bool isOnTime) => leader.Data["rally"] = new JsonObject
    {
        ["goal"] = $"{target.Place}", ["kind"] = (int)target.Kind, ["victim"] = target.Owner,
        ["alliance"] = leader.Lord.AllianceId,
        ["foe"] = Turn.Lords.Find(target.Owner)?.Alliance ?? Site.Of(Turn, target)?.Holder ?? target.Alliance,
        ["seconds"] = seconds,
        ["on_time"] = isOnTime ? 1 : 0, ["total"] = Math.Max(LimitOf(leader.Lord), leader.Army.Size),
    };

    public void Publish()
    {
        var entry = leader.Data["queue"]!.DeepClone();
        leader.MassId = Id;
        Turn.Marches.Settle(leader, leader.Kind, Turn.Cells.At(leader.Lord.Place), Plan.Number("seconds"));
        // While it waits at home, its lord's queue goes on naming the goal.
        (entry["endPosX"], entry["endPosY"], entry["massCUid"]) = (Goal.X, Goal.Y, leader.Lord.Uidk);
        leader.Data["queue"] = entry;
        Turn.Pushes.ToAlliance(AllianceId, AckMassPublish, View(AllianceId));
        Turn.Pushes.ToAlliance(Foe, AckMassPublish, View(Foe));
        leader.Lord.Alliance?.AnnounceRally(leader.Lord, Id);
        Habits.Soon(Turn, nameof(SeededAlliesJoin), Id);
    }

    /// <summary>
    /// The time of gathering is over. A rally that needn't be on time waits for those who are on their way.
    /// </summary>
    public void SetOut()
    {
        var late = Members.FindAll(march => march.Leg == Leg.Out);
        if (Plan.Int("on_time") == 0 && late.Count > 0)
        {
            Plan["on_time"] = 1;
            Turn.Marches.Stay(leader, late.Max(march => march.End) - Turn.Now + 1);
            return;
        }
        if (!HasTarget)
        {
            CallOff("report_gone");
            return;
        }
        foreach (var march in late)
        {
            Turn.Marches.SendHome(march);
            Reports.Send(Turn, march.Owner, "report_rally_missed", Goal, leader.Lord.Name);
        }
        Turn.Marches.Redirect(leader, leader.Kind, Turn.Cells.At(Goal));
        Tell(AckMassAllGo, new JsonObject { ["startTime"] = leader.Start, ["endTime"] = leader.End });
    }

    public void Strike(Cell target)
    {
        if (!HasTarget || Obstacle(leader.Lord, target) != null)
        {
            CallOff(HasTarget ? "report_protected" : "report_gone");
            return;
        }
        List<March> armies = [leader, .. Members];
        Close(armies);
        if (target.Kind == CellKind.Castle)
            Assault.OnCastle(armies, target);
        else if (target.Kind == CellKind.Lair)
            Assault.OnLair(armies, target);
        else if (Site.Of(Turn, target)?.Assault(armies) ?? Wonder.Of(Turn, target).Storm(armies))
            return;
        foreach (var member in armies.Skip(1))
        {
            Turn.Marches.Settle(member, member.Kind, target);
            Turn.Marches.SendHome(member);
        }
    }

    /// <summary>Everybody goes home as he is.</summary>
    /// <param name="report">
    /// The letter that tells why; without one the leader wants it, and only the others hear of it.
    /// </param>
    public void CallOff(string? report = null)
    {
        List<March> armies = [leader, .. Members];
        Close(armies);
        foreach (var lord in armies.Select(march => march.Owner).Distinct()
            .Where(lord => report != null || lord != leader.Owner))
            Reports.Send(Turn, lord, report ?? "report_rally_off", Goal, leader.Data.Text("queue.name"));
        if (Gathers)
            Turn.Marches.Disband(leader);
        armies.ForEach(Turn.Marches.SendHome);
    }

    /// <summary>To both sides.</summary>
    public void Tell(Shell.Pb3.Proto.Types.No news, JsonObject body)
    {
        body["massId"] = Id;
        Turn.Pushes.ToAlliance(AllianceId, news, body);
        Turn.Pushes.ToAlliance(Foe, news, body);
    }

    private void Close(List<March> armies)
    {
        foreach (var march in armies)
        {
            march.MassId = "";
            march.Save();
        }
        Tell(AckMassCancel, []);
    }
}
