namespace Movra.Server;

/// <summary>Makes NPC lords build, defend and attack the buildings of alliances.</summary>
internal static class SiteNpcs
{
    /// <summary>
    /// Makes NPC allies come soon: several to help with the work, or one to drive off enemies who hold the building.
    /// </summary>
    public static void CallAllies(Site site) => NpcActivities.ScheduleReaction(site.Tx, nameof(ComeToSite), site.Place);

    /// <summary>
    /// Returns positions beside a claim where a flag would be connected to it, beginning with the middle of each side.
    /// </summary>
    public static IEnumerable<Place> FlagPositionsBeside(Place middle, int size, int flagSize) =>
        from offset in (int[])[0, size, -size]
        from side in ((int X, int Y)[])[(1, 1), (-1, -1), (1, -1), (-1, 1)]
        let reach = size + flagSize + 1
        select middle with { X = middle.X + side.X * (reach + offset), Y = middle.Y + side.Y * (reach - offset) };

    [Scheduled]
    private static void ComeToSite(Transaction tx, string place)
    {
        if (Site.At(tx,
            Place.Parse(
                place)) is not { State: SiteState.UnderConstruction or SiteState.Damaged or SiteState.Burning } site)
            return;
        var (isCaptured, (k, x, y)) = (site.HolderId != site.BuilderId, site.Place);
        var type = isCaptured ? MarchType.Attack : MarchType.JoinBuilding;
        var wantedCount = isCaptured
            ? 1
            : tx.Tables["territory"].Int("helpers") - site.Armies.Count(march => march.Lord.IsNpc);
        var nearest = tx.Lords.Where(
            """
            id >= @0 AND alliance = @1 AND kingdom = @2 AND id NOT IN (SELECT owner FROM marches)
            ORDER BY 2 * ABS(x - @3) + ABS(y - @4) LIMIT @5
            """,
            Lords.FirstNpcId, site.BuilderId, k, x, y, Math.Max(0, wantedCount));
        foreach (var lord in nearest.Select(summary => tx.GetPlayer(summary.Id)))
        {
            // Leaves half of the building's capacity to real players.
            var freeCapacity = site.Row.Long("soldiers_limit") / 2 - site.Armies.Sum(march => march.Army.Size);
            var army = Army.FromSpareSoldiers(
                lord, isCaptured
                ? lord.ArmyLimit : Math.Min(freeCapacity, tx.Tables["kelda_rule"].Long("union_build_person")));
            if (army.Size > 0 && tx.Marches.RefusalFor(lord, type, tx.Cells.At(site.Place)) == null)
                tx.Marches.Send(lord, type, site.Place, army);
        }
    }

    /// <summary>
    /// Once a day, sends an NPC lord of another alliance to capture a flag of the player's alliance. His army is small
    /// enough to be driven off.
    /// </summary>
    [NpcActivity]
    private static bool RivalTakesFlag(Player player)
    {
        var tx = player.Tx;
        if (player.Alliance is not { } alliance || player.ServerData.Text("flag_taken") == player.Today
            || player.FinishedLevel(Player.CastleSlot) < player.Tables["field_battle"].Int("raid_castle")
            || new Territory(alliance, player.Place.Kingdom).Sites
                .Find(site =>
                    site is { Kind: CellKind.Flag, State: SiteState.Intact }) is not { Place: var (k, x, y) } flag)
            return false;
        player.ServerData["flag_taken"] = player.Today;
        var nearest = tx.Lords.Where(
            """
            id >= @0 AND kingdom = @1 AND alliance NOT IN (0, @2) AND id NOT IN (SELECT owner FROM marches)
            ORDER BY 2 * ABS(x - @3) + ABS(y - @4) LIMIT 1
            """,
            Lords.FirstNpcId, k, alliance.Id, x, y);
        if (nearest is not [var summary])
            return false;
        var rival = tx.GetPlayer(summary.Id);
        if (tx.Marches.RefusalFor(rival, MarchType.Attack, tx.Cells.At(flag.Place)) != null
            || Army.FromSpareSoldiers(rival, player.Tables["territory"].Long("raiders")) is not { Size: > 0 } army)
            return false;
        tx.Marches.Send(rival, MarchType.Attack, flag.Place, army);
        return true;
    }

    /// <summary>Makes an NPC leader extend the alliance's land, one flag at a time.</summary>
    [NpcActivity]
    private static bool PlantFlag(Player player)
    {
        if (player.Alliance is not { LeaderId: >= Lords.FirstNpcId } alliance)
            return false;
        var tx = player.Tx;
        var row = player.Tables["union_build"][Territory.Flag]!;
        var land = new Territory(alliance, alliance.Kingdom);
        var leader = tx.GetPlayer(alliance.LeaderId);
        if (land.Sites.Exists(site => !site.IsFinished) || land.LimitRefusal(leader, Territory.Flag) != null
            || !alliance.CanAfford(land.Cost(leader, row)))
            return false;
        foreach (var place in land.Sites.SelectMany(site =>
            FlagPositionsBeside(site.Place, site.Row.Int("size"), row.Int("size"))))
        {
            if (land.RefusalFor(place, row) != null)
                continue;
            CallAllies(land.StartBuilding(leader, place, Territory.Flag));
            return true;
        }
        return false;
    }
}
