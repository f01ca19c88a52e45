namespace Movra.Server;

// The alliance's forts, flags, resource centres and mines.
internal sealed partial class GroupAction
{
    public void groupBuildView() => Reply.Merge(Territory.View(Own(Rank.R1), Player.Place));

    public void getWarehouseRes()
    {
        foreach (var (resource, _) in Tables["union_warehouse"])
            Reply[resource] = Own(Rank.R1).Stock(resource);
    }

    public void delAllGroupBuild() => Territory.SitesOf(Own(Rank.Leader)).ForEach(site => site.Raze(Player));
}
