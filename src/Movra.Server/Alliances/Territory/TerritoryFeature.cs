using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Gives NPC alliances their land, and updates buildings when armies or alliances change.</summary>
internal sealed class TerritoryFeature : Feature
{
    private const int FortReach = 6;

    // Runs after WondersFeature has updated who holds the wonders, and before MarchesFeature pushes the marches that
    // are sent home here.
    public override int Order => 820;

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (player.Alliance is { } alliance)
            data["groupBuildView"] = Territory.View(alliance, player);
    }

    public override void InitializeWorld(Transaction tx)
    {
        foreach (var kingdom in tx.Tables["kingdoms"].Select(row => int.Parse(row.Key)))
        {
            Mines.Create(tx, kingdom);
            foreach (var id in tx.Sql.Column<long>(
                "SELECT id FROM alliances WHERE kingdom = @0 AND leader >= @1", kingdom, Lords.FirstNpcId))
                CreateLand(Alliance.Find(tx, id)!);
            Mines.AssignOwners(tx, kingdom);
        }
    }

    /// <summary>
    /// Moves three mines of older worlds. No banner can claim two of them, and the third is missing in kingdom 1,
    /// because a castle stands in its place.
    /// </summary>
    public override void Resume(Transaction tx)
    {
        if (tx.Sql.Run("""
            UPDATE OR IGNORE cells SET y = y - 6
            WHERE kind = @0 AND (x, y) IN (VALUES (470, 440), (54, 596), (124, 776))
            """, (int)CellKind.Mine) > 0)
            foreach (var kingdom in tx.Tables["kingdoms"].Select(row => int.Parse(row.Key)))
            {
                Mines.Create(tx, kingdom);
                Mines.AssignOwners(tx, kingdom);
            }
    }

    public override void Describe(Alliance alliance, Player? member, JsonObject record) =>
        record["flag"] = alliance.Data.Int(Territory.FlagsGoal);

    public override void OnLeaving(Player player, Alliance alliance) =>
        player.Tx.Marches.Of(player.Id).FindAll(TargetsOwnSite).ForEach(player.Tx.Marches.SendHome);

    public override void OnMerging(Alliance alliance, Alliance heir)
    {
        var sites = Territory.SitesOf(alliance);
        sites.ForEach(site => new Territory(heir, site.Place.Kingdom).TakeOver(site));
        foreach (var kingdom in sites.Select(site => site.Place.Kingdom).Distinct())
            Territory.UpdateLand(alliance.Tx, heir.Id, kingdom);
    }

    public override void OnDissolved(Alliance alliance) => Territory.SitesOf(alliance).ForEach(site => site.Raze());

    public override void BeforeCommit(Transaction tx)
    {
        var places = tx.Tracked<March>().Where(march =>
            march.HasChanged && TargetsOwnSite(march) && march.Phase != MarchPhase.Ended || march.JoinsOwnTroops);
        foreach (var place in places.Select(march => march.Target).Distinct().ToList())
            Site.At(tx, place)?.Update();
    }

    private static bool TargetsOwnSite(March march) => march.Handler is SiteMarch or CentreMarch;

    /// <summary>
    /// Puts a fort near the leader's castle, and flags around the fort. Reads the map only once for all these
    /// buildings.
    /// </summary>
    private static void CreateLand(Alliance alliance)
    {
        var tx = alliance.Tx;
        var rows = alliance.Tx.Tables["union_build"];
        var claims = new LandClaims(alliance.Tx);
        var fortId = rows.First(row =>
            row.Value.Int("ancient_build") == (Territory.IsAncientRealm(tx, alliance.Kingdom) ? 1 : 2)).Key;
        var home = tx.Lords.Find(alliance.LeaderId)!.Place;
        var fortSize = rows.Int(fortId + ".size");
        var flagSize = rows.Int("UB9.size");
        var reach = 2 * (FortReach + fortSize + flagSize + 1) + LandClaims.MaxReach;
        var cells = tx.Cells.In(
            new Area(home.Kingdom, home.X - reach, home.Y - reach, home.X + reach, home.Y + reach));
        var forts = Terrain.Around(home.X, home.Y, FortReach).Select(at => home with { X = at.X, Y = at.Y })
            .Where(place => Territory.TileDistance(place, home).Far > 1 && Fits(place, fortSize));
        foreach (var fort in forts.Take(1))
        {
            Site.Create(alliance, fort, fortId, isFinished: true);
            var flags = SiteNpcs.FlagPositionsBeside(fort, fortSize, flagSize).Where(place => Fits(place, flagSize))
                .Take(alliance.Members.Count / tx.Tables["territory"].Int("members_a_flag")).ToList();
            flags.ForEach(place => Site.Create(alliance, place, Territory.Flag, isFinished: true));
            alliance.Data.Set(Territory.FlagsGoal, flags.Count);
        }

        bool Fits(Place place, int size) =>
            tx.Cells.TerrainOf(place.Kingdom).IsMeadow(place.X, place.Y) && !cells.Exists(cell =>
                cell.Place == place
                || LandClaims.IsClaim(cell)
                && Territory.TileDistance(cell.Place, place).Far <= size + claims.SizeOf(cell));
    }
}
