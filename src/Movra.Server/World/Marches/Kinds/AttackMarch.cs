using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>An attack by one army on another lord's castle.</summary>
internal sealed class AttackMarch : MarchHandler
{
    public override MarchType Type => MarchType.Attack;

    public override MarchAlert Alert => MarchAlert.Attack;

    public override bool CanTarget(Cell target) => target.Kind == CellKind.Castle;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        if (Assault.RefusalFor(march.Lord, target) is { } errorCode)
            throw new RefusalException(errorCode);
        march.Lord.MakeWar();
    }

    public override void OnArrived(March march, Cell target)
    {
        if (target.OwnerId != march.TargetLordId)
            Reports.Notify(march, "report_gone");
        else if (Assault.RefusalFor(march.Lord, target) != null)
            Reports.Notify(march, "report_protected");
        else
            Assault.AttackCastle([march], target);
    }
}
