using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// A joint attack by members of an alliance. Its data is stored in the leader's march. The armies gather at the
/// leader's castle; after they set out, his march represents all of them.
/// </summary>
internal sealed partial class Rally(March leader)
{
    private const string HallOfWar = "B27";

    public string Id => $"{leader.Id}";

    public March Leader => leader;

    public Place Target => Place.Parse(Plan.Text("goal"));

    public long AllianceId => Plan.Long("alliance");

    /// <summary>The alliance that holds the goal; 0 for none or the rally's own.</summary>
    public long EnemyAllianceId => Plan.Long("foe");

    public bool IsGathering => leader.Phase == MarchPhase.Staying;

    /// <summary>The armies of the other members that have joined or are on their way to the leader's castle.</summary>
    public List<March> MemberArmies =>
        Tx.Marches.Where("mass = @0 AND id <> @1 AND leg <> @2", Id, leader.Id, (int)MarchPhase.Back);

    /// <summary>The armies that guard the goal or are on their way to do so.</summary>
    public List<March> Defenders() => Tx.Marches.StayingAt(Target).Concat(Tx.Marches.HeadingFor(Target))
        .Where(march => march.Type is MarchType.Reinforce or MarchType.Defend || march.Handler is SiteMarch).ToList();

    public long FreeCapacity => Plan.Long("total") - leader.Army.Size - MemberArmies.Sum(march => march.Army.Size);

    /// <summary>Whether the goal's kind and owner are still the same as when the rally was called.</summary>
    public bool IsTargetUnchanged =>
        Tx.Cells.At(Target) is var cell && (int)cell.Kind == Plan.Int("kind") && cell.OwnerId == Plan.Long("victim");

    private Transaction Tx => leader.Tx;

    private JsonObject Plan => leader.Data.GetOrAdd("rally");

    public static List<Rally> All(Transaction tx) =>
        tx.Marches.Where("type = @0 AND mass <> ''", (int)MarchType.Rally).ConvertAll(march => new Rally(march));

    public static Rally? Find(Transaction tx, string id) => All(tx).Find(rally => rally.Id == id);

    /// <summary>Returns the maximum number of soldiers in a rally that a lord leads; 0 without a hall of war.</summary>
    public static long GetMaxSoldiers(Player leader) =>
        leader.BuildingRow(HallOfWar, leader.HighestLevel(HallOfWar)).Long("effect.concentrate_limit");

    /// <summary>Returns the error code if a lord may not rally against a cell, else null.</summary>
    public static string? RefusalFor(Player lord, Cell target) => target.Kind switch
    {
        CellKind.Castle => Assault.RefusalFor(lord, target),
        CellKind.Wonder => Wonder.Of(lord.Tx, target).RefusalFor(lord),
        CellKind.Fort or CellKind.Flag when Site.Of(lord.Tx, target) is { } site => site.RefusalFor(lord),
        CellKind.Lair when lord.Tables["kelda_lair"][CellViews.IdOf(target)].Long("power") > 0 => null,
        _ => "msg_target_disappeared",
    };

    /// <summary>Stores the rally's goal and terms in the leader's march, before he leaves the city.</summary>
    public void Prepare(Cell target, long seconds, bool startsOnTime)
    {
        leader.Data["rally"] = new JsonObject
        {
            ["goal"] = $"{target.Place}", ["kind"] = (int)target.Kind, ["victim"] = target.OwnerId,
            ["alliance"] = leader.Lord.AllianceId, ["seconds"] = seconds,
            ["on_time"] = startsOnTime ? 1 : 0, ["total"] = Math.Max(GetMaxSoldiers(leader.Lord), leader.Army.Size),
        };
        UpdateEnemy();
    }

    /// <summary>
    /// Finds out which alliance holds the goal now. If another one held it before, removes the rally from that one's
    /// list.
    /// </summary>
    public void UpdateEnemy()
    {
        var (target, formerEnemy) = (Tx.Cells.At(Target), EnemyAllianceId);
        var holder = Tx.Lords.Find(target.OwnerId)?.AllianceId ?? Site.Of(Tx, target)?.HolderId ?? target.AllianceId;
        // Also makes RalliesFeature send the new enemy its list, because this changes the leader's march.
        Plan["foe"] = holder == AllianceId ? 0 : holder;
        if (EnemyAllianceId != formerEnemy)
            Tx.Pushes.ToAlliance(formerEnemy, AckMassGroupwarView, ListOf(Tx, formerEnemy));
    }

    public void StartGathering()
    {
        var queueEntry = leader.Data["queue"]!.DeepClone();
        leader.RallyId = Id;
        Tx.Marches.PlaceOn(leader, leader.Handler, Tx.Cells.At(leader.Lord.Place), Plan.Long("seconds"));
        // PlaceOn has made the leader's castle the march's goal. Restores the rally's goal, which players see.
        (queueEntry["endPosX"], queueEntry["endPosY"], queueEntry["massCUid"]) = (Target.X, Target.Y, leader.Lord.Uidk);
        leader.Data["queue"] = queueEntry;
        Tx.Pushes.ToAlliance(AllianceId, AckMassPublish, GetDetails(AllianceId));
        Tx.Pushes.ToAlliance(EnemyAllianceId, AckMassPublish, GetDetails(EnemyAllianceId));
        leader.Lord.Alliance?.AnnounceRally(leader.Lord, Id);
        NpcActivities.ScheduleReaction(Tx, nameof(SeededAlliesJoin), Id);
    }

    /// <summary>
    /// Called when the gathering time is over: sends the rally to its goal. A rally that needn't start on time first
    /// waits for armies that are on their way to it.
    /// </summary>
    public void SetOut()
    {
        var late = MemberArmies.FindAll(march => march.Phase == MarchPhase.Out);
        if (Plan.Int("on_time") == 0 && late.Count > 0)
        {
            Plan["on_time"] = 1;
            Tx.Marches.Stay(leader, late.Max(march => march.End) - Tx.Now + 1);
            return;
        }
        if (!IsTargetUnchanged)
        {
            CallOff("report_gone");
            return;
        }
        foreach (var march in late)
        {
            Tx.Marches.SendHome(march);
            Reports.Send(Tx, march.OwnerId, "report_rally_missed", Target, leader.Lord.Name);
        }
        Tx.Marches.Redirect(leader, leader.Handler, Tx.Cells.At(Target));
        PushToBothSides(AckMassAllGo, new JsonObject { ["startTime"] = leader.Start, ["endTime"] = leader.End });
    }

    public void Attack(Cell target)
    {
        if (!IsTargetUnchanged || RefusalFor(leader.Lord, target) != null)
        {
            CallOff(IsTargetUnchanged ? "report_protected" : "report_gone");
            return;
        }
        List<March> armies = [leader, .. MemberArmies];
        End(armies);
        if (target.Kind == CellKind.Castle)
            Assault.AttackCastle(armies, target);
        else if (target.Kind == CellKind.Lair)
            Assault.AttackLair(armies, target);
        else if (Site.Of(Tx, target)?.Attack(armies) ?? Wonder.Of(Tx, target).Attack(armies))
            return;
        foreach (var member in armies.Skip(1))
        {
            Tx.Marches.PlaceOn(member, member.Handler, target);
            Tx.Marches.SendHome(member);
        }
    }

    /// <summary>Ends the rally and sends all its armies home.</summary>
    /// <param name="report">The key of the mail that tells the reason. Null if the leader has called the rally off;
    /// then only the other lords get a mail.</param>
    public void CallOff(string? report = null)
    {
        List<March> armies = [leader, .. MemberArmies];
        End(armies);
        var targetName = leader.Data.Text("queue.name") is { Length: > 0 } owner
            ? owner : "@" + new CellViews(Tx).NameOf(Tx.Cells.At(Target));
        foreach (var lord in armies.Select(march => march.OwnerId).Distinct()
            .Where(lord => report != null || lord != leader.OwnerId))
            Reports.Send(Tx, lord, report ?? "report_rally_off", Target, targetName);
        if (IsGathering)
            Tx.Marches.Disband(leader);
        armies.ForEach(Tx.Marches.SendHome);
    }

    /// <summary>Sends a message to both alliances.</summary>
    public void PushToBothSides(Shell.Pb3.Proto.Types.No message, JsonObject body)
    {
        body["massId"] = Id;
        Tx.Pushes.ToAlliance(AllianceId, message, body);
        Tx.Pushes.ToAlliance(EnemyAllianceId, message, body);
    }

    private void End(List<March> armies)
    {
        foreach (var march in armies)
        {
            march.RallyId = "";
            march.Save();
        }
        PushToBothSides(AckMassCancel, []);
    }
}
