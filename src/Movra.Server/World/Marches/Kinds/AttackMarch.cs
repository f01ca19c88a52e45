using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>One army against another lord's castle.</summary>
internal sealed class AttackMarch : MarchKind
{
    public override MarchType Type => MarchType.Attack;

    public override Warning Warning => Warning.Attack;

    public override bool Takes(Cell target) => target.Kind == CellKind.Castle;

    public override void Check(March march, Cell target, JsonObject order)
    {
        if (Assault.Obstacle(march.Lord, target) is { } refusal)
            throw new Refusal(refusal);
        march.Lord.MakeWar();
    }

    public override void Arrive(March march, Cell target)
    {
        if (target.Owner != march.Victim)
            Reports.Tell(march, "report_gone");
        else if (Assault.Obstacle(march.Lord, target) != null)
            Reports.Tell(march, "report_protected");
        else
            Assault.OnCastle([march], target);
    }
}
