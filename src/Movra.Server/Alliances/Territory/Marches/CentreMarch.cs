using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A march that gathers at the alliance's resource centre, where several members can gather at the same time. The army
/// reserves its share when it arrives.
/// </summary>
internal sealed class CentreMarch : MarchHandler
{
    public override MarchType Type => MarchType.Gather;

    public override MarchPace GetPace(Cell target) => MarchPace.Gather;

    public override bool CanTarget(Cell target) => Site.IsSite(target) && target.Kind == CellKind.Resource;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        if (RefusalFor(march, Site.Of(march.Tx, target)!) is { } refusal)
            throw new RefusalException(refusal);
        if (march.Tx.Marches.HeadingFor(target.Place).Exists(other => other.OwnerId == march.OwnerId))
            throw new RefusalException("msg_addarmy_failed");
    }

    public override void OnArrived(March march, Cell target)
    {
        var tx = march.Tx;
        var site = Site.Of(march.Tx, target)!;
        if (RefusalFor(march, site) != null)
        {
            Reports.Notify(march, "report_gone");
            return;
        }
        var rate = GatherMarch.GetAmountPerSecond(march.Lord, march.Army, target);
        var load = march.Army.Capacity(march.Lord) / GatherMarch.WeightOf(tx.Tables, GatherMarch.ResourceOf(target));
        var aim = Math.Min(Math.Min(load, site.UnclaimedAmount),
            (long)Math.Ceiling(rate * tx.Tables["kelda_rule"].Long("collection_limit")));
        march.Data["aim"] = aim;
        tx.Marches.Stay(march, Math.Max(1, (long)Math.Ceiling(aim / rate)));
    }

    public override void OnStayEnding(March march)
    {
        var cell = march.Tx.Cells.At(march.Target);
        var gathered = GatherMarch.GatheredSoFar(march);
        march.AddCargo([(GatherMarch.ResourceOf(cell), gathered)]);
        Site.Of(march.Tx, cell)!.AmountLeft -= gathered;
    }

    public override void OnReturned(March march) => Named(nameof(GatherMarch)).OnReturned(march);

    private static string? RefusalFor(March march, Site site) =>
        march.Lord.AllianceId != site.BuilderId ? "msg_site_foreign"
        : site.Gatherers.Exists(other => other.OwnerId == march.OwnerId) ? "msg_addarmy_failed"
        : site is not { State: SiteState.Available or SiteState.BeingGathered, IsActive: true, UnclaimedAmount: > 0 }
            ? "msg_collection_failed"
        : null;
}
