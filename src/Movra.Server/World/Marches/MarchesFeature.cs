using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Tells of the marches that a turn has changed: their lords, those who look at their way, and watchtowers.
/// </summary>
internal sealed class MarchesFeature : Feature
{
    // After all whose turn ends by sending an army home.
    public override int Order => 900;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS marches (
            id INTEGER PRIMARY KEY, owner INTEGER NOT NULL, victim INTEGER NOT NULL, type INTEGER NOT NULL, leg INTEGER NOT NULL,
            mass TEXT NOT NULL, kingdom INTEGER NOT NULL, x INTEGER NOT NULL, y INTEGER NOT NULL, min_x INTEGER NOT NULL,
            max_x INTEGER NOT NULL, min_y INTEGER NOT NULL, max_y INTEGER NOT NULL, data TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS marches_by_owner ON marches (owner);
        """;

    public static JsonObject Queue(Turn turn, long lord) =>
        new() { ["marchQueueInfo"] = new JsonArray([.. turn.Marches.Of(lord).Select(march => march.Entry())]) };

    /// <summary>The marches that are on their way through an area.</summary>
    public static JsonObject Lines(Turn turn, Area area) => new()
    {
        ["marchInfo"] = new JsonArray([.. turn.Marches
            .Where(
                "kingdom = @0 AND max_x >= @1 AND min_x <= @2 AND max_y >= @3 AND min_y <= @4 AND leg <> @5",
                area.Kingdom, area.Left, area.Right, area.Bottom, area.Top, (int)Leg.Staying)
            .Where(march => Crosses(march.Route, area)).Select(march => march.Line())]),
    };

    public override void AddLoginData(Player player, JsonObject data) =>
        data.Need("info")["firstKillNpc"] = player.Tally(Deed.Hunt) == 0;

    public override void OnConnected(Player player)
    {
        player.TellWhoIsHome();
        new Watchtower(player).Warn();
        if (player.Data["crazy_endtime"] != null)
            new WarFever(player).Tell();
        if (player.Turn.Marches.Of(player.Id).Count > 0)
            player.Turn.Pushes.ToPlayer(player.Id, AckMarchQueueList, Queue(player.Turn, player.Id));
    }

    public override void EndTurn(Turn turn)
    {
        foreach (var march in turn.Held<March>().Where(march => march.HasChanged))
        {
            var route = march.Route;
            turn.Pushes.ToPlayer(march.Owner, AckMarchQueueInfo, new JsonObject { ["marchQueueInfo"] = march.Entry() });
            turn.Pushes.To(
                socket => socket.Watched is { } area && Crosses(route, area),
                AckMapMarchSync, new JsonObject { ["marchInfo"] = new JsonArray(march.Line()) });
            if (march.IsSupply)
                turn.Pushes.ToPlayer(march.Owner, AckFillSoldier, Supplies(turn, march.Owner, march.Target));
            Warn(march);
        }
        // Who has left a place needn't fear the armies that still march there.
        if (turn.Cells.Changed.Count > 0)
            turn.Marches.Where("victim <> 0 AND leg = @0", (int)Leg.Out)
                .FindAll(march => turn.Cells.Changed.Contains(march.Target) && !march.HasTarget).ForEach(Warn);
    }

    /// <summary>Tells the lord at its target when it will be there; 0 when it doesn't come.</summary>
    private static void Warn(March march)
    {
        if (march.Kind.Warning != Warning.None && march.Victim != march.Owner)
            march.Turn.Pushes.ToPlayer(march.Victim, AckSyncWatchTower, new JsonObject
            {
                ["type"] = (int)march.Kind.Warning, ["marchId"] = $"{march.Id}",
                ["time"] = march.Leg == Leg.Out && march.HasTarget ? march.End : 0,
            });
    }

    private static JsonObject Supplies(Turn turn, long lord, Place place) => new()
    {
        ["k"] = place.Kingdom, ["x"] = place.X, ["y"] = place.Y,
        ["marchList"] = new JsonArray(
            [.. turn.Marches.HeadingFor(place).Where(march => march.Owner == lord && march.IsSupply)
                .Select(march => march.Entry())]),
    };

    private static bool Crosses(List<Place> route, Area area) =>
        Routes.Zones(route).Any(zone => area.Holds(route[0].Kingdom, zone.X * Area.Zone, zone.Y * Area.Zone));
}
