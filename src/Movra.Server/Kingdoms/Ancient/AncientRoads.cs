namespace Movra.Server;

/// <summary>
/// Decides which marches are refused in the ancient realm: those that enter or leave a temple island, attacks on
/// castles there, and marches to another kingdom's bridge.
/// </summary>
internal static class AncientRoads
{
    /// <summary>Returns the code with which a march is refused; null if it is allowed.</summary>
    public static string? RefusalFor(Player lord, MarchType type, Cell target)
    {
        if (target.Place.Kingdom != AncientRealm.KingdomOf(lord.Tables))
            return null;
        var land = lord.Tx.Cells.TerrainOf(target.Place.Kingdom);
        var (from, to) = (land.IslandAt(lord.Place.X, lord.Place.Y), land.IslandAt(target.Place.X, target.Place.Y));
        var (fromTemple, toTemple) = (Terrain.IsTemple(from), Terrain.IsTemple(to));
        if (target.Kind != CellKind.Wonder)
            return !fromTemple && !toTemple ? null
                : from != to ? "msg_road_blocked"
                : type is MarchType.Scout or MarchType.Attack or MarchType.Rally ? "msg_ban_attack" : null;
        var wonder = Wonder.Of(lord.Tx, target);
        return wonder.Type == WonderType.Temple
            ? toTemple && from != to ? "msg_temple_tips2" : null
            : fromTemple || IsForeignBridge(lord, wonder) ? "msg_road_blocked" : null;
    }

    /// <summary>
    /// Whether a bridge still belongs to another kingdom. The bridge out of a kingdom's birth area opens to others
    /// shortly before the realm closes.
    /// </summary>
    private static bool IsForeignBridge(Player lord, Wonder bridge) =>
        bridge.Row.Int("belong_birth_area") is > 0 and var area
        && lord.Tx.Calendar.Running(AncientRealm.Event) is { } period
        && lord.Now <= period.End - bridge.Row.Long("semi_open")
        && Leaderboard.GetKingdoms(lord.Tables)
            .Find(kingdom => AncientRealm.AreaOf(lord.Tables, kingdom) == area) is > 0 and var owner
        && owner != lord.Home.Kingdom;
}
