using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>An attack by one army on a wonder.</summary>
internal sealed class StormWonderMarch : MarchHandler
{
    public override MarchType Type => MarchType.Attack;

    public override bool CanTarget(Cell target) => target.Kind == CellKind.Wonder;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        if (Wonder.Of(march.Tx, target).RefusalFor(march.Lord) is { } errorCode)
            throw new RefusalException(errorCode);
        march.Lord.MakeWar();
    }

    public override void OnArrived(March march, Cell target)
    {
        var wonder = Wonder.Of(march.Tx, target);
        if (wonder.RefusalFor(march.Lord) == null)
            wonder.Attack([march]);
        else
            Reports.Send(march.Tx, march.OwnerId, "report_protected", target.Place, "@" + wonder.Row.Text("name_key"));
    }
}
