using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>One army against a fort or flag that another alliance holds.</summary>
internal sealed class AttackSiteMarch : MarchKind
{
    public override MarchType Type => MarchType.Attack;

    public override bool Takes(Cell target) => Site.IsSite(target) && Claims.IsClaim(target);

    public override void Check(March march, Cell target, JsonObject order)
    {
        if (Site.Of(march.Turn, target)!.Obstacle(march.Lord) is { } refusal)
            throw new Refusal(refusal);
        march.Lord.MakeWar();
    }

    public override void Arrive(March march, Cell target)
    {
        if (Site.Of(march.Turn, target) is { } site && site.Obstacle(march.Lord) == null)
            site.Assault([march]);
        else
            Reports.Tell(march, "report_gone");
    }
}
