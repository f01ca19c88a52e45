using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Pushes each changed march to its lord, to clients that are looking at its route and to the watchtower at its target.
/// </summary>
internal sealed class MarchesFeature : Feature
{
    // Runs after all features whose BeforeCommit may send armies home.
    public override int Order => 900;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS marches (
            id INTEGER PRIMARY KEY, owner INTEGER NOT NULL, victim INTEGER NOT NULL, type INTEGER NOT NULL, leg INTEGER NOT NULL,
            mass TEXT NOT NULL, kingdom INTEGER NOT NULL, x INTEGER NOT NULL, y INTEGER NOT NULL, min_x INTEGER NOT NULL,
            max_x INTEGER NOT NULL, min_y INTEGER NOT NULL, max_y INTEGER NOT NULL, data TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS marches_by_owner ON marches (owner);
        """;

    public static JsonObject GetQueue(Transaction tx, long lordId) =>
        new() { ["marchQueueInfo"] = new JsonArray([.. tx.Marches.Of(lordId).Select(march => march.QueueView())]) };

    /// <summary>Returns the marches that are on their way through an area, as the map shows them.</summary>
    public static JsonObject MapViews(Transaction tx, Area area) => new()
    {
        ["marchInfo"] = new JsonArray([.. tx.Marches
            .Where(
                "kingdom = @0 AND max_x >= @1 AND min_x <= @2 AND max_y >= @3 AND min_y <= @4 AND leg <> @5",
                area.Kingdom, area.Left, area.Right, area.Bottom, area.Top, (int)MarchPhase.Staying)
            .Where(march => Crosses(march.Route, area)).Select(march => march.MapView())]),
    };

    public override void AddLoginData(Player player, JsonObject data) =>
        data.GetOrAdd("info")["firstKillNpc"] = player.GetTally(Deed.Hunt) == 0;

    public override void OnConnected(Player player)
    {
        player.PushMissedReturns();
        new Watchtower(player).Warn();
        if (player.Data["crazy_endtime"] != null)
            new WarFever(player).Push();
        if (player.Tx.Marches.Of(player.Id).Count > 0)
            player.Tx.Pushes.ToPlayer(player.Id, AckMarchQueueList, GetQueue(player.Tx, player.Id));
    }

    public override void BeforeCommit(Transaction tx)
    {
        foreach (var march in tx.Tracked<March>().Where(march => march.HasChanged))
        {
            var route = march.Route;
            tx.Pushes.ToPlayer(march.OwnerId, AckMarchQueueInfo,
                new JsonObject { ["marchQueueInfo"] = march.QueueView() });
            tx.Pushes.To(
                socket => socket.WatchedArea is { } area && Crosses(route, area),
                AckMapMarchSync, new JsonObject { ["marchInfo"] = new JsonArray(march.MapView()) });
            if (march.JoinsOwnTroops)
                tx.Pushes.ToPlayer(march.OwnerId, AckFillSoldier, GetReinforcements(tx, march.OwnerId, march.Target));
            UpdateWarning(march);
        }
        // Cancels the warnings of lords who are no longer at the target of a march.
        if (tx.Cells.Changed.Count > 0)
            tx.Marches.Where("victim <> 0 AND leg = @0", (int)MarchPhase.Out)
                .FindAll(march => tx.Cells.Changed.Contains(march.Target) && !march.IsTargetLordThere)
                .ForEach(UpdateWarning);
    }

    /// <summary>Tells the lord at a march's target when the army will arrive, or 0 if it won't come.</summary>
    private static void UpdateWarning(March march)
    {
        if (march.Handler.Alert != MarchAlert.None && march.TargetLordId != march.OwnerId)
            march.Tx.Pushes.ToPlayer(march.TargetLordId, AckSyncWatchTower, new JsonObject
            {
                ["type"] = (int)march.Handler.Alert, ["marchId"] = $"{march.Id}",
                ["time"] = march.Phase == MarchPhase.Out && march.IsTargetLordThere ? march.End : 0,
            });
    }

    private static JsonObject GetReinforcements(Transaction tx, long lordId, Place place) => new()
    {
        ["k"] = place.Kingdom, ["x"] = place.X, ["y"] = place.Y,
        ["marchList"] = new JsonArray(
            [.. tx.Marches.HeadingFor(place).Where(march => march.OwnerId == lordId && march.JoinsOwnTroops)
                .Select(march => march.QueueView())]),
    };

    private static bool Crosses(List<Place> route, Area area) =>
        Routes.Zones(route)
            .Any(zone => area.Contains(route[0].Kingdom, zone.X * Area.ZoneSize, zone.Y * Area.ZoneSize));
}
