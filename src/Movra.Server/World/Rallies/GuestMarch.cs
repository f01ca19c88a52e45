using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A march whose army stays in an ally's castle and defends it. Its sender gets war fever.</summary>
internal abstract class GuestMarch : MarchHandler
{
    private const int NpcLimitDivisor = 4;

    public override bool CanAlliesSpeedUp => true;

    public override bool CanTarget(Cell target) => target.Kind == CellKind.Castle;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        if (target.OwnerId == march.OwnerId || !march.Lord.IsAllyOf(target.OwnerId))
            throw new RefusalException("msg_not_ally");
        var host = march.Tx.GetPlayer(target.OwnerId);
        RefuseIfFull(march, host);
        if (!new Protection(host).IsAtPeace)
            new Protection(march.Lord).EndPeace();
        new WarFever(march.Lord).Start();
    }

    public override void OnArrived(March march, Cell target)
    {
        var marches = march.Tx.Marches;
        if (target.OwnerId != march.TargetLordId || !march.Lord.IsAllyOf(target.OwnerId))
        {
            Reports.Notify(march, "report_gone");
            return;
        }
        Reports.Send(
            march.Tx, target.OwnerId, "report_reinforced", target.Place, march.Lord.Name, numbers: [march.Army.Size]);
        if (marches.StayingAt(target.Place)
            .Find(other => other.OwnerId == march.OwnerId && other.Type == Type) is { } earlier)
            marches.Merge(march, earlier);
        else
            marches.Stay(march);
    }

    protected abstract void RefuseIfFull(March march, Player host);

    /// <summary>
    /// Sends an NPC ally's army to a player, at most once a day and only if the player has no guest army of that type.
    /// Returns whether an army was sent.
    /// </summary>
    protected static bool TrySendNpcArmy(Player host, MarchType type, int heroCount = 0)
    {
        var tx = host.Tx;
        var (embassy, sentKey) = (new Embassy(host), $"guests_{(int)type}");
        if (!host.HasAlliance || embassy.GuestArmies(type).Count > 0 || host.ServerData.Text(sentKey) == host.Today
            || NpcActivities.PickNpc(tx, "alliance = @0 AND kingdom = @1", host.AllianceId,
                host.Place.Kingdom) is not { } npc)
            return false;
        var ally = tx.GetPlayer(npc.Id);
        if (tx.Marches.RefusalFor(ally, type, tx.Cells.At(host.Place)) != null
            || Army.FromSpareSoldiers(ally, embassy.Limit / NpcLimitDivisor) is not { Size: > 0 } army)
            return false;
        var leaders = ally.Heroes.Where(static hero => hero.Record.Int("march") == 0).Take(heroCount);
        host.ServerData[sentKey] = host.Today;
        tx.Marches.Send(ally, type, host.Place, army with { Heroes = [.. leaders.Select(static hero => hero.Id)] });
        return true;
    }
}
