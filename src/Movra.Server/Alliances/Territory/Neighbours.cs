namespace Movra.Server;

/// <summary>What seeded lords do for their alliance's buildings.</summary>
internal static class Neighbours
{
    /// <summary>Soon some come to help with the work, or one to drive off those who hold it.</summary>
    public static void Call(Site site) => Habits.Soon(site.Turn, nameof(ComeToSite), site.Place);

    /// <summary>
    /// Places along the sides of a claim on which a flag would join it, the middles of the sides first.
    /// </summary>
    public static IEnumerable<Place> Beside(Place middle, int size, int flagSize) =>
        from aside in (int[])[0, size, -size]
        from side in ((int X, int Y)[])[(1, 1), (-1, -1), (1, -1), (-1, 1)]
        let reach = size + flagSize + 1
        select middle with { X = middle.X + side.X * (reach + aside), Y = middle.Y + side.Y * (reach - aside) };

    [Due]
    private static void ComeToSite(Turn turn, string place)
    {
        if (Site.At(turn,
            Place.Parse(place)) is not { State: SiteState.Rising or SiteState.Damaged or SiteState.Burning } site)
            return;
        var (isHeld, (k, x, y)) = (site.Holder != site.Builder, site.Place);
        var type = isHeld ? MarchType.Attack : MarchType.JoinBuilding;
        var wanted = isHeld
            ? 1
            : turn.Tables["territory"].Int("helpers") - site.Members.Count(march => march.Lord.IsSeeded);
        var near = turn.Lords.Where(
            """
            id >= @0 AND alliance = @1 AND kingdom = @2 AND id NOT IN (SELECT owner FROM marches)
            ORDER BY 2 * ABS(x - @3) + ABS(y - @4) LIMIT @5
            """,
            Lords.FirstSeeded, site.Builder, k, x, y, Math.Max(0, wanted));
        foreach (var lord in near.Select(summary => turn.PlayerOf(summary.Id)))
        {
            // They leave half of the room to those who play.
            var room = site.Row.Number("soldiers_limit") / 2 - site.Members.Sum(march => march.Army.Size);
            var army = Army.Spare(
                lord, isHeld ? lord.ArmyLimit : Math.Min(room, turn.Tables["kelda_rule"].Number("union_build_person")));
            if (army.Size > 0 && turn.Marches.Obstacle(lord, type, turn.Cells.At(site.Place)) == null)
                turn.Marches.Send(lord, type, site.Place, army);
        }
    }

    /// <summary>Once a day a lord of another alliance sets a flag on fire, with few enough to be driven off.</summary>
    [Habit]
    private static bool RivalTakesFlag(Player player)
    {
        var turn = player.Turn;
        if (player.Alliance is not { } alliance || player.Own.Text("flag_taken") == player.Today
            || player.FinishedLevel(Player.Castle) < player.Tables["field_battle"].Int("raid_castle")
            || new Territory(alliance, player.Place.Kingdom).Sites
                .Find(site =>
                    site is { Kind: CellKind.Flag, State: SiteState.Whole }) is not { Place: var (k, x, y) } flag)
            return false;
        player.Own["flag_taken"] = player.Today;
        var near = turn.Lords.Where(
            """
            id >= @0 AND kingdom = @1 AND alliance NOT IN (0, @2) AND id NOT IN (SELECT owner FROM marches)
            ORDER BY 2 * ABS(x - @3) + ABS(y - @4) LIMIT 1
            """,
            Lords.FirstSeeded, k, alliance.Id, x, y);
        if (near is not [var summary])
            return false;
        var rival = turn.PlayerOf(summary.Id);
        if (turn.Marches.Obstacle(rival, MarchType.Attack, turn.Cells.At(flag.Place)) != null
            || Army.Spare(rival, player.Tables["territory"].Number("raiders")) is not { Size: > 0 } army)
            return false;
        turn.Marches.Send(rival, MarchType.Attack, flag.Place, army);
        return true;
    }

    /// <summary>A seeded leader widens the land, one flag at a time.</summary>
    [Habit]
    private static bool PlantFlag(Player player)
    {
        if (player.Alliance is not { Leader: >= Lords.FirstSeeded } alliance)
            return false;
        var turn = player.Turn;
        var row = player.Tables["union_build"][Territory.Flag]!;
        var land = new Territory(alliance, alliance.Kingdom);
        var leader = turn.PlayerOf(alliance.Leader);
        if (land.Sites.Exists(site => !site.IsFinished) || land.Lack(leader, Territory.Flag) != null
            || !alliance.CanAfford(land.Cost(leader, row)))
            return false;
        foreach (var place in land.Sites.SelectMany(site => Beside(site.Place, site.Row.Int("size"), row.Int("size"))))
        {
            if (land.Obstacle(place, row) != null)
                continue;
            Call(land.Begin(leader, place, Territory.Flag));
            return true;
        }
        return false;
    }
}
