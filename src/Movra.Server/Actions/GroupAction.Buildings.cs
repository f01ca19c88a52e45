using System.Text.Json.Nodes;

namespace Movra.Server;

// The alliance's forts, flags, resource centres and mines.
internal sealed partial class GroupAction
{
    /// <summary>Forts and flags count in the kingdom where the member's castle stands.</summary>
    public void groupBuildView()
    {
        var (alliance, kingdom) = (Own(Rank.R1), Player.Place.Kingdom);
        var sites = Territory.SitesOf(alliance);
        var claims = sites.FindAll(site => site.Kind != CellKind.Resource && site.Place.Kingdom == kingdom);
        Reply["flag"] = new JsonArray([.. claims.Select(site => site.Info())]);
        Reply["resources"] = new JsonArray([.. sites.Where(site => site.Kind == CellKind.Resource).Select(site => site.Info())]);
        Reply["groupOre"] = new JsonArray([.. Mines.Of(alliance).Select(mine => new JsonObject
        {
            ["k"] = mine.Place.Kingdom, ["x"] = mine.Place.X, ["y"] = mine.Place.Y, ["lv"] = mine.Data.Int("lv"),
        })]);
        var flags = claims.Count(site => site.Kind == CellKind.Flag);
        (Reply["totalFlag"], Reply["ancientFlag"]) = (flags, Territory.IsAncient(Turn, kingdom) ? flags : 0);
        Reply["inArea"] = new Claims(Turn).AllianceAt(Player.Place) == alliance.Id ? 1 : 0;
    }

    public void getWarehouseRes()
    {
        foreach (var (resource, _) in Tables["union_warehouse"])
            Reply[resource] = Own(Rank.R1).Stock(resource);
    }

    public void delAllGroupBuild() => Territory.SitesOf(Own(Rank.Leader)).ForEach(site => site.Raze());
}
