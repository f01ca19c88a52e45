using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>An ally's army on its way to a rally, and with it.</summary>
internal sealed class JoinRallyMarch : MarchKind
{
    public override MarchType Type => MarchType.JoinRally;

    public override bool Takes(Cell target) => target.Kind == CellKind.Castle;

    public override void Check(March march, Cell target, JsonObject order)
    {
        if (Rally.Find(march.Turn, order.Text("massId")) is not { } rally)
            throw new Refusal("rally_function_12");
        if (!rally.Gathers)
            throw new Refusal("rally_function_37");
        if (rally.AllianceId != march.Lord.AllianceId || target.Owner != rally.Leader.Owner
            || target.Owner == march.Owner)
            throw Refusal.Impossible();
        if (rally.Members.Exists(member => member.Owner == march.Owner))
            throw new Refusal("msg_rally_joined");
        if (march.Army.Size > rally.Room)
            throw new Refusal("impossible_rally_fulls");
        if (march.Turn.Cells.At(rally.Goal).Kind != CellKind.Lair)
            march.Lord.MakeWar();
        march.MassId = rally.Id;
    }

    public override void Arrive(March march, Cell target) => march.Turn.Marches.Stay(march);

    public override void Hastened(March march) => RallyMarch.TellHaste(march);
}
