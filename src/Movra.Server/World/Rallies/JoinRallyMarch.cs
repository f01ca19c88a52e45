using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>An ally's army that joins a rally and attacks with it.</summary>
internal sealed class JoinRallyMarch : MarchHandler
{
    public override MarchType Type => MarchType.JoinRally;

    public override MarchAlert Alert => MarchAlert.Rally;

    public override bool CanTarget(Cell target) => target.Kind == CellKind.Castle;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        if (Rally.Find(march.Tx, request.Text("massId")) is not { } rally)
            throw new RefusalException("rally_function_12");
        if (!rally.IsGathering)
            throw new RefusalException("rally_function_37");
        if (rally.AllianceId != march.Lord.AllianceId || target.OwnerId != rally.Leader.OwnerId
            || target.OwnerId == march.OwnerId)
            throw RefusalException.Impossible();
        if (rally.MemberArmies.Exists(member => member.OwnerId == march.OwnerId))
            throw new RefusalException("msg_rally_joined");
        if (march.Army.Size > rally.FreeCapacity)
            throw new RefusalException("impossible_rally_fulls");
        if (march.Tx.Cells.At(rally.Target).Kind != CellKind.Lair)
            march.Lord.MakeWar();
        march.RallyId = rally.Id;
    }

    public override void OnArrived(March march, Cell target) => march.Tx.Marches.Stay(march);

    public override void OnSpedUp(March march) => RallyMarch.PushSpeedUp(march);
}
