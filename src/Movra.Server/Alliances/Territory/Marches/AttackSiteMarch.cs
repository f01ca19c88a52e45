using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>An attack by one army on a fort or flag that another alliance holds.</summary>
internal sealed class AttackSiteMarch : MarchHandler
{
    public override MarchType Type => MarchType.Attack;

    public override bool CanTarget(Cell target) => Site.IsSite(target) && LandClaims.IsClaim(target);

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        if (Site.Of(march.Tx, target)!.RefusalFor(march.Lord) is { } refusal)
            throw new RefusalException(refusal);
        march.Lord.MakeWar();
    }

    public override void OnArrived(March march, Cell target)
    {
        var site = Site.Of(march.Tx, target)!;
        if (site.RefusalFor(march.Lord) == null)
            site.Attack([march]);
        else
            Reports.Notify(march, site.Garrison.Count > 0 ? "report_taken" : "report_gone");
    }
}
