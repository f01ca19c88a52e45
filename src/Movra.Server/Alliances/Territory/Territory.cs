using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>An alliance's buildings in one kingdom: which it may add, and which are active.</summary>
internal sealed class Territory(Alliance alliance, int kingdom)
{
    public const string Fort = "UB1", Flag = "UB9", RazedGoal = "goals.1", FlagsGoal = "goals.3", MinesGoal = "goals.4";

    private const int OnlyInRealm = 1, OnlyOutsideRealm = 2;

    private readonly Transaction _tx = alliance.Tx;

    public List<Site> Sites => SitesOf(alliance).FindAll(site => site.Place.Kingdom == kingdom);

    private int Flags => Sites.Count(site => site.Kind == CellKind.Flag);

    public static bool IsAncientRealm(Transaction tx, int kingdom) =>
        tx.Tables["kingdoms"].Int($"{kingdom}.ancient") == 1;

    /// <summary>Whether the kingdom can be visited now. The ancient realm is closed between its events.</summary>
    public static bool IsAccessible(Transaction tx, int kingdom) =>
        !IsAncientRealm(tx, kingdom) || tx.Calendar.Running(AncientRealm.Event) is not null;

    /// <summary>Returns the alliance's buildings in all kingdoms.</summary>
    public static List<Site> SitesOf(Alliance alliance) =>
        [.. alliance.Tx.Cells.Where("alliance = @0", alliance.Id).Select(cell => Site.Of(alliance.Tx, cell))
            .OfType<Site>()];

    /// <summary>
    /// Returns a list with the alliance's only resource centre, or an empty list if it has none. A centre in the
    /// ancient realm doesn't count while the realm is closed.
    /// </summary>
    private static List<Site> ResourceCentres(Alliance alliance) =>
        SitesOf(alliance).FindAll(site =>
            site.Kind == CellKind.Resource && IsAccessible(alliance.Tx, site.Place.Kingdom));

    /// <summary>
    /// Returns what a member sees of the alliance's buildings and mines. Includes only the forts and flags in his home
    /// kingdom or, while his castle is in the ancient realm, those in the realm.
    /// </summary>
    public static JsonObject View(Alliance alliance, Player member)
    {
        var castle = member.Place;
        var kingdom = IsAncientRealm(alliance.Tx, castle.Kingdom) ? castle.Kingdom : member.Home.Kingdom;
        var claims =
            SitesOf(alliance).FindAll(site => site.Kind != CellKind.Resource && site.Place.Kingdom == kingdom);
        var flags = claims.Count(site => site.Kind == CellKind.Flag);
        return new JsonObject
        {
            ["flag"] = new JsonArray([.. claims.Select(site => site.GetAllianceEntry())]),
            ["resources"] = new JsonArray([.. ResourceCentres(alliance).Select(site => site.GetAllianceEntry())]),
            ["groupOre"] = new JsonArray([.. Mines.Of(alliance)
                .Where(mine => IsAccessible(alliance.Tx, mine.Place.Kingdom)).Select(static mine => new JsonObject
                {
                    ["k"] = mine.Place.Kingdom, ["x"] = mine.Place.X, ["y"] = mine.Place.Y,
                    ["lv"] = mine.Data.Int("lv"),
                })]),
            ["totalFlag"] = flags, ["ancientFlag"] = IsAncientRealm(alliance.Tx, castle.Kingdom) ? flags : 0,
            ["inArea"] = new LandClaims(alliance.Tx).AllianceAt(castle) == alliance.Id ? 1 : 0,
        };
    }

    /// <summary>
    /// Updates which of an alliance's buildings are active, its members' buffs from wonders, and who owns the mines in
    /// the kingdom. Called after the alliance has won or lost land.
    /// </summary>
    public static void UpdateLand(Transaction tx, long alliance, int kingdom)
    {
        if (Alliance.Find(tx, alliance) is { } found)
        {
            new Territory(found, kingdom).UpdateActiveSites();
            foreach (var member in found.Players)
                member.Recalculate();
        }
        Mines.AssignOwners(tx, kingdom);
    }

    /// <summary>
    /// Returns the distance between two cells in tiles, along each of the map's two diagonal axes. The longer distance
    /// comes first.
    /// </summary>
    public static (int Far, int Near) TileDistance(Place a, Place b)
    {
        var (across, down) = (Math.Abs(a.X - b.X), Math.Abs(a.Y - b.Y));
        return ((across + down) / 2, Math.Abs(across - down) / 2);
    }

    /// <summary>Whether two claims overlap or share a side; a corner isn't enough.</summary>
    public static bool AreConnected(Place a, Place b, int combinedSize) =>
        TileDistance(a, b) is var (far, near) && far <= combinedSize + 1 && near <= combinedSize;

    /// <summary>Pays for a building and puts its site on the map. Throws a refusal if that isn't allowed.</summary>
    public Site StartBuilding(Player lord, Place place, string buildId)
    {
        var row = _tx.Tables["union_build"][buildId] ?? throw RefusalException.Impossible();
        if ((LimitRefusal(lord, buildId) ?? RefusalFor(place, row)) is { } refusal)
            throw new RefusalException(refusal);
        alliance.Spend(Cost(lord, row), Alliance.SpentOnBuilding, buildId, _tx.Lords.Find(lord.Id)!);
        return Site.Create(alliance, place, buildId);
    }

    /// <summary>
    /// Takes over a building of an alliance that merges into this one. An alliance can have only one fort of each kind,
    /// so a duplicate becomes one of a kind that is still missing. If none is missing, the fort is razed. A second
    /// resource centre is razed too.
    /// </summary>
    public void TakeOver(Site site)
    {
        var sites = site.Kind == CellKind.Resource ? SitesOf(alliance) : Sites;
        var realm = site.Row.Int("ancient_build");
        var id = site.Kind switch
        {
            CellKind.Fort => _tx.Tables["union_build"]
                .Where(row =>
                    row.Value.Int("map_type") == (int)CellKind.Fort && row.Value.Int("ancient_build") == realm)
                .Select(row => row.Key).Except(sites.Select(other => other.BuildId)).OrderBy(id => id != site.BuildId)
                .FirstOrDefault(),
            CellKind.Resource when sites.Exists(other => other.Kind == CellKind.Resource) => null,
            _ => site.BuildId,
        };
        if (id == null)
            site.Raze();
        else
            site.PassTo(alliance.Id, id);
    }

    /// <summary>Returns the refusal code if the alliance can't have another building of this kind, else null.</summary>
    public string? LimitRefusal(Player lord, string buildId)
    {
        var row = _tx.Tables["union_build"][buildId];
        var sites = Sites;
        var members = alliance.Members;
        var isUnlocked = members.Count >= row.Int("need_member")
            && members.Sum(member => member.Power) >= row.Long("clan_power")
            && sites.Count(site => site is { Kind: CellKind.Fort, IsFinished: true }) >= row.Int("need_build")
            && Flags >= row.Int("flags_num")
            && row.Int("ancient_build") != (IsAncientRealm(_tx, kingdom) ? OnlyOutsideRealm : OnlyInRealm);
        return !isUnlocked ? "msg_site_locked" : (CellKind)row.Int("map_type") switch
        {
            CellKind.Flag when Flags >= _tx.Tables["kelda_rule"].Int("flag_limit")
                + lord.PermanentBuff("10_flag_num") =>
                "notice_flagclan_max",
            CellKind.Resource when ResourceCentres(alliance).Count > 0 => "clanBuild_tips_1",
            CellKind.Fort when sites.Exists(site => site.BuildId == buildId) => "msg_site_exists",
            _ => null,
        };
    }

    /// <summary>Returns the refusal code when a building can't stand at a position, else null.</summary>
    public string? RefusalFor(Place place, JsonNode row)
    {
        var claims = new LandClaims(_tx);
        var kind = (CellKind)row.Int("map_type");
        var size = row.Int("size");
        if (_tx.Cells.TerrainOf(kingdom).GroundAt(place.X, place.Y) != Ground.Plain || !_tx.Cells.IsFree(place))
            return "msg_build_inspace";
        if (claims.IsBehindClosedCheckpoint(place))
            return "msg_reach_failed";
        if (kind == CellKind.Resource)
            return claims.AllianceAt(place) == alliance.Id ? null : "msg_no_inTerritory";
        var near = claims.ClaimsNear(place, 2 * size + 2);
        return near.Exists(claim => TileDistance(claim.Place, place).Far <= claims.SizeOf(claim))
            ? "msg_flag_clan_rule2"
            : near.Exists(claim => TileDistance(claim.Place, place).Far <= size) ? "msg_build_clanrule"
            : kind == CellKind.Fort || near.Exists(claim =>
                claim.AllianceId == alliance.Id && LandClaims.IsActive(claim)
                && AreConnected(claim.Place, place, size + claims.SizeOf(claim))) ? null
            : "msg_flag_clan_rule";
    }

    public JsonObject Cost(Player lord, JsonNode row)
    {
        var cost = row["need_ures"]!.DeepClone().AsObject();
        var flagNumber = Flags + 1;
        if (IsAncientRealm(_tx, kingdom))
            cost.Merge(row.Tree("ancient_need_ures") ?? []);
        var discount = (CellKind)row.Int("map_type") != CellKind.Flag ? 0 : _tx.Tables["union_flag_discount"]
            .FirstOrDefault(step => step.Value.Int("min") <= flagNumber && flagNumber <= step.Value.Int("max"))
            .Value.Double("res_discount");
        var saving = (float)lord.PermanentBuff("10_u_build_res");
        return cost.Amounts()
            .Select(part => (part.Id, (long)BuildingRule.AllianceCost(part.Amount, saving, (float)discount))).ToTree();
    }

    /// <summary>
    /// Activates the finished buildings that a chain of claims connects to a fort or a wonder of the alliance, and
    /// deactivates the others.
    /// </summary>
    private void UpdateActiveSites()
    {
        var claims = new LandClaims(_tx);
        var sites = Sites;
        var finished = sites.FindAll(site => site.IsFinished && site.Kind != CellKind.Resource);
        List<(Place Place, int Size)> connected =
        [
            .. _tx.Cells.Where(
                "alliance = @0 AND kingdom = @1 AND kind = @2", alliance.Id, kingdom, (int)CellKind.Wonder)
                .Select(wonder => (wonder.Place, claims.SizeOf(wonder))),
            .. finished.Where(site => site.Kind == CellKind.Fort).Select(ClaimOf),
        ];
        for (var i = 0; i < connected.Count; i++)
        {
            var (place, size) = connected[i];
            connected.AddRange(
                [.. finished.Select(ClaimOf).Except(connected)
                    .Where(claim => AreConnected(place, claim.Place, size + claim.Size))]);
        }
        foreach (var site in sites.OrderBy(site => site.Kind == CellKind.Resource))
            site.SetActive(site.Kind == CellKind.Resource
                ? claims.AllianceAt(site.Place) == alliance.Id
                : connected.Contains(ClaimOf(site)));
        alliance.Data.Set(
            FlagsGoal, SitesOf(alliance).Count(site => site is { Kind: CellKind.Flag, IsFinished: true }));

        static (Place Place, int Size) ClaimOf(Site site) => (site.Place, site.Row.Int("size"));
    }
}
