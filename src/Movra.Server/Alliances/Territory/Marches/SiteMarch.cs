using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A march that builds, repairs or defends a building that its alliance holds. Its lord earns coins for every second of
/// construction work.
/// </summary>
internal abstract class SiteMarch : MarchHandler
{
    private const string Foreign = "msg_site_foreign";

    public override bool MergesWithOwnArmies => Type != MarchType.Defend;

    public override bool CanAlliesSpeedUp => true;

    public override bool CanTarget(Cell target) => Site.IsSite(target);

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        var site = Site.Of(march.Tx, target)!;
        if (RefusalFor(march, site) is { } refusal)
            throw new RefusalException(refusal);
        if (site.Incoming.Exists(other => other.OwnerId == march.OwnerId))
            throw new RefusalException("msg_addarmy_failed");
        var soldiersThere = Type == MarchType.Defend
            ? 0 : site.Garrison.Concat(site.Incoming).Sum(other => other.Army.Size);
        if (soldiersThere + march.Army.Size > site.Row.Long("soldiers_limit"))
            throw new RefusalException("impossible_rally_fulls");
        if (site.HolderId != site.BuilderId)
        {
            // Ends the lord's peace if he takes command of a captured building. Joining the armies that hold it isn't a
            // new attack.
            if (Type == MarchType.Defend)
                new Protection(march.Lord).EndPeace();
        }
        else if (!march.Lord.IsNpc)
            SiteNpcs.CallAllies(site);
    }

    public override void OnArrived(March march, Cell target)
    {
        var site = Site.Of(march.Tx, target)!;
        var marches = march.Tx.Marches;
        if (RefusalFor(march, site) is { } refusal)
        {
            if (refusal == Foreign)
                Reports.Notify(march, "report_taken");
            return;
        }
        if (Type == MarchType.Defend)
            marches.TakeCommand(march, site.Garrison);
        if (site.Garrison.Find(other => other.OwnerId == march.OwnerId) is { } own)
        {
            marches.Merge(march, own);
            return;
        }
        march.Data["wage"] = site.State == SiteState.UnderConstruction ? site.Row.Long("add_POINT_P") : 0;
        marches.Stay(march);
    }

    public override void OnSpedUp(March march) => Site.Of(march.Tx, march.Tx.Cells.At(march.Target))?.Update();

    public override void OnStayEnding(March march) =>
        march.Lord.AllianceCoins += march.Data.Long("wage") * (march.Tx.Now - march.Start);

    private static string? RefusalFor(March march, Site site) =>
        march.Lord.AllianceId != site.HolderId ? Foreign
        : site.State is SiteState.UnderConstruction or SiteState.Damaged or SiteState.Burning ? null
        : "noneed_reinforce";
}
