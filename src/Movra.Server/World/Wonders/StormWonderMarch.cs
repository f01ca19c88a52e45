using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>One army against a wonder.</summary>
internal sealed class StormWonderMarch : MarchKind
{
    public override MarchType Type => MarchType.Attack;

    public override bool Takes(Cell target) => target.Kind == CellKind.Wonder;

    public override void Check(March march, Cell target, JsonObject order)
    {
        if (Wonder.Of(march.Turn, target).Obstacle(march.Lord) is { } refusal)
            throw new Refusal(refusal);
        march.Lord.MakeWar();
    }

    public override void Arrive(March march, Cell target)
    {
        var wonder = Wonder.Of(march.Turn, target);
        if (wonder.Obstacle(march.Lord) == null)
            wonder.Storm([march]);
        else
            Reports.Send(march.Turn, march.Owner, "report_protected", target.Place, "@" + wonder.Row.Text("name_key"));
    }
}
