using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Gives seeded alliances their land, and lets buildings follow what armies and alliances do.</summary>
internal sealed class TerritoryFeature : Feature
{
    private const int FortReach = 6;

    // After the wonders have their holders, and before the marches that it sends home are told of.
    public override int Order => 820;

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (player.Alliance is { } alliance)
            data["groupBuildView"] = Territory.View(alliance, player.Place);
    }

    public override void Found(Turn turn)
    {
        foreach (var kingdom in turn.Tables["kingdoms"].Select(row => int.Parse(row.Key)))
        {
            Mines.Found(turn, kingdom);
            foreach (var id in turn.Rows.Column<long>(
                "SELECT id FROM alliances WHERE kingdom = @0 AND leader >= @1", kingdom, Lords.FirstSeeded))
                Settle(Alliance.Find(turn, id)!);
            Mines.Allot(turn, kingdom);
        }
    }

    public override void Describe(Alliance alliance, Player? member, JsonObject record) =>
        record["flag"] = alliance.Data.Int(Territory.FlagsGoal);

    public override void OnLeaving(Player player, Alliance alliance) =>
        player.Turn.Marches.Of(player.Id).FindAll(IsAtSite).ForEach(player.Turn.Marches.SendHome);

    public override void OnMerging(Alliance alliance, Alliance heir)
    {
        var sites = Territory.SitesOf(alliance);
        sites.ForEach(site => new Territory(heir, site.Place.Kingdom).TakeOver(site));
        foreach (var kingdom in sites.Select(site => site.Place.Kingdom).Distinct())
            Territory.Survey(alliance.Turn, heir.Id, kingdom);
    }

    public override void OnDissolved(Alliance alliance) => Territory.SitesOf(alliance).ForEach(site => site.Raze());

    public override void EndTurn(Turn turn)
    {
        var places = turn.Held<March>()
            .Where(march => march.HasChanged && IsAtSite(march) && march.Leg != Leg.Ended || march.IsSupply);
        foreach (var place in places.Select(march => march.Target).Distinct().ToList())
            Site.At(turn, place)?.Update();
    }

    private static bool IsAtSite(March march) => march.Kind is SiteMarch or CentreMarch;

    /// <summary>
    /// A fort near the leader's castle, and flags around it. One look at the map serves for all of them.
    /// </summary>
    private static void Settle(Alliance alliance)
    {
        var turn = alliance.Turn;
        var rows = alliance.Turn.Tables["union_build"];
        var claims = new Claims(alliance.Turn);
        var fortId = rows.First(row =>
            row.Value.Int("ancient_build") == (Territory.IsAncient(turn, alliance.Kingdom) ? 1 : 2)).Key;
        var home = turn.Lords.Find(alliance.Leader)!.Place;
        var fortSize = rows.Int(fortId + ".size");
        var flagSize = rows.Int("UB9.size");
        var reach = 2 * (FortReach + fortSize + flagSize + 1) + Claims.Reach;
        var cells = turn.Cells.In(
            new Area(home.Kingdom, home.X - reach, home.Y - reach, home.X + reach, home.Y + reach));
        var forts = Terrain.Around(home.X, home.Y, FortReach).Select(at => home with { X = at.X, Y = at.Y })
            .Where(place => Territory.Tiles(place, home).Far > 1 && Fits(place, fortSize));
        foreach (var fort in forts.Take(1))
        {
            Site.Found(alliance, fort, fortId, isFinished: true);
            var flags = Neighbours.Beside(fort, fortSize, flagSize).Where(place => Fits(place, flagSize))
                .Take(alliance.Members.Count / turn.Tables["territory"].Int("members_a_flag")).ToList();
            flags.ForEach(place => Site.Found(alliance, place, Territory.Flag, isFinished: true));
            alliance.Data.Set(Territory.FlagsGoal, flags.Count);
        }

        bool Fits(Place place, int size) =>
            turn.Cells.TerrainOf(place.Kingdom).IsMeadow(place.X, place.Y) && !cells.Exists(cell =>
                cell.Place == place
                || Claims.IsClaim(cell) && Territory.Tiles(cell.Place, place).Far <= size + claims.SizeOf(cell));
    }
}
