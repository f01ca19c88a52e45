namespace Movra.Server;

/// <summary>
/// Decides which marches are refused in the ancient realm. Armies can't enter or leave a temple island, and can attack
/// or scout nothing but the temple on it. They also can't march to a bridge that is reserved for another kingdom.
/// </summary>
internal static class AncientMarchRules
{
    /// <summary>Returns the error code if a march isn't allowed, else null.</summary>
    public static string? RefusalFor(Player lord, MarchType type, Cell target)
    {
        if (target.Place.Kingdom != AncientRealm.GetKingdom(lord.Tables))
            return null;
        var terrain = lord.Tx.Cells.TerrainOf(target.Place.Kingdom);
        var (from, to) =
            (terrain.IslandAt(lord.Place.X, lord.Place.Y), terrain.IslandAt(target.Place.X, target.Place.Y));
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
    /// Whether a bridge is reserved for another kingdom. Until shortly before the realm closes, only a kingdom's own
    /// lords may use the bridge out of the area in which they arrive.
    /// </summary>
    private static bool IsForeignBridge(Player lord, Wonder bridge) =>
        bridge.Row.Int("belong_birth_area") is > 0 and var area
        && lord.Tx.Calendar.Running(AncientRealm.Event) is { } period
        && lord.Now <= period.End - bridge.Row.Long("semi_open")
        && Leaderboard.GetKingdoms(lord.Tables)
            .Find(kingdom => AncientRealm.AreaOf(lord.Tables, kingdom) == area) is > 0 and var owner
        && owner != lord.Home.Kingdom;
}
