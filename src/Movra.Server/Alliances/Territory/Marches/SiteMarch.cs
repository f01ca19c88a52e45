using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Troops that build, repair or hold a building which their alliance holds. Builders earn coins by the second.
/// </summary>
internal abstract class SiteMarch : MarchKind
{
    private const string Foreign = "msg_site_foreign";

    public override bool JoinsOwn => Type != MarchType.Defend;

    public override bool IsShared => true;

    public override bool Takes(Cell target) => Site.IsSite(target);

    public override void Check(March march, Cell target, JsonObject order)
    {
        var site = Site.Of(march.Turn, target)!;
        if (Obstacle(march, site) is { } refusal)
            throw new Refusal(refusal);
        if (site.Coming.Exists(other => other.Owner == march.Owner))
            throw new Refusal("msg_addarmy_failed");
        var present = Type == MarchType.Defend ? 0 : site.Garrison.Concat(site.Coming).Sum(other => other.Army.Size);
        if (present + march.Army.Size > site.Row.Number("soldiers_limit"))
            throw new Refusal("impossible_rally_fulls");
        if (site.Holder != site.Builder)
        {
            // Whoever joins those who hold it already makes no new war.
            if (Type == MarchType.Defend)
                new Protection(march.Lord).EndPeace();
        }
        else if (!march.Lord.IsSeeded)
            Neighbours.Call(site);
    }

    public override void Arrive(March march, Cell target)
    {
        var site = Site.Of(march.Turn, target)!;
        var marches = march.Turn.Marches;
        if (Obstacle(march, site) is { } obstacle)
        {
            if (obstacle == Foreign)
                Reports.Tell(march, "report_taken");
            return;
        }
        if (Type == MarchType.Defend)
            site.Garrison.ForEach(other => marches.Dismiss(other, march.Lord));
        if (site.Garrison.Find(other => other.Owner == march.Owner) is { } own)
        {
            marches.Merge(march, own);
            return;
        }
        march.Data["wage"] = site.State == SiteState.Rising ? site.Row.Number("add_POINT_P") : 0;
        marches.Stay(march);
    }

    public override void Hastened(March march) => Site.Of(march.Turn, march.Turn.Cells.At(march.Target))?.Update();

    public override void EndStay(March march) =>
        march.Lord.AllianceCoins += march.Data.Number("wage") * (march.Turn.Now - march.Start);

    private static string? Obstacle(March march, Site site) =>
        march.Lord.AllianceId != site.Holder ? Foreign
        : site.State is SiteState.Rising or SiteState.Damaged or SiteState.Burning ? null
        : "noneed_reinforce";
}
