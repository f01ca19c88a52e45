/*
 * Shows the alliance's buildings and stock to its members and lets the leader raze all its sites.
 * RequireAlliance checks the rank before Territory or the stock is used.
 */
namespace Movra.Server;

// The alliance's forts, flags, resource centres and mines.
internal sealed partial class GroupAction
{
    public void groupBuildView() => Reply.Merge(Territory.View(RequireAlliance(AllianceRank.R1), Player));

    public void getWarehouseRes()
    {
        foreach (var (resource, _) in Tables["union_warehouse"])
            Reply[resource] = RequireAlliance(AllianceRank.R1).GetStock(resource);
    }

    public void delAllGroupBuild() =>
        Territory.SitesOf(RequireAlliance(AllianceRank.Leader)).ForEach(site => site.Raze(Player));
}
