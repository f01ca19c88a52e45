namespace Movra.Server;

// The alliance's forts, flags, resource centres and mines.
internal sealed partial class GroupAction
{
    public void groupBuildView() => Reply.Merge(Territory.View(RequireAlliance(Rank.R1), Player.Place));

    public void getWarehouseRes()
    {
        foreach (var (resource, _) in Tables["union_warehouse"])
            Reply[resource] = RequireAlliance(Rank.R1).Stock(resource);
    }

    public void delAllGroupBuild() =>
        Territory.SitesOf(RequireAlliance(Rank.Leader)).ForEach(site => site.Raze(Player));
}
