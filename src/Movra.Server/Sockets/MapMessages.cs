/*
 * Answers map requests with cell records and the marches in view. Both list requests first call
 * Subscribe, which checks the position and stores the watched area on the connection. SendMarches
 * reads that area, so it must run second. The stored area also decides which later map changes are
 * pushed to this client.
 */
using System.Text.Json.Nodes;
using ZubPb3;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Requests for parts of the world map and for the details of a cell.</summary>
internal sealed class MapMessages : SocketAction
{
    public void REQ_MAP_GRID_LIST()
    {
        Send(AckMapGridList, Subscribe());
        SendMarches();
    }

    public void REQ_MAP_GRID_LIST_NEW()
    {
        // The parser rejects unknown field names, so the JSON records must keep to the schema of
        // this message.
        SendBinary(AckMapGridListNew, ACK_MAP_GRID_LIST_NEW.Parser.ParseJson(Subscribe().ToJsonString()));
        SendMarches();
    }

    public void REQ_MAP_GRID_DETAIL()
    {
        var cell = Tx.Cells.At(GetRequestedPlace());
        var reply = new CellViews(Tx).GetDetails(cell, Tx.Lords.Find(Connection.PlayerId)!.Place);
        foreach (var feature in cell.Kind == CellKind.Wonder ? Feature.All : [])
            feature.Describe(Wonder.Of(Tx, cell), Player, reply);
        Send(AckMapGridDetail, reply);
    }

    /// <summary>
    /// Refuses an unknown kingdom, but moves coordinates outside the map to its edge: x = -5
    /// becomes 0.
    /// </summary>
    private Place GetRequestedPlace() => Tables["kingdoms"].ContainsKey(Body.Int("k").ToString())
        ? new Place(Body.Int("k"), Math.Clamp(Body.Int("x"), 0, Terrain.Width),
            Math.Clamp(Body.Int("y"), 0, Terrain.Height))
        : throw RefusalException.Impossible();

    /// <summary>
    /// Subscribes the client to changes around the requested position. Returns all cells there, and nearby land claims,
    /// which can extend into this area.
    /// </summary>
    private JsonObject Subscribe()
    {
        var (kingdom, x, y) = GetRequestedPlace();
        var area = Connection.WatchedArea = Area.Around(kingdom, x, y);
        var views = new CellViews(Tx);
        var extendedArea =
            new Area(kingdom, area.Left - LandClaims.MaxReach, area.Bottom - LandClaims.MaxReach,
                area.Right + LandClaims.MaxReach,
            area.Top + LandClaims.MaxReach);
        // Claims from the larger area are kept, while other cells must lie in the watched area
        // itself. With a reach of 3 and a left edge of 10, the search starts at 7.
        var cells = Tx.Cells.In(extendedArea)
            .Where(cell => LandClaims.IsClaim(cell) || area.Contains(kingdom, cell.Place.X, cell.Place.Y));
        return new JsonObject { ["mapCellData"] = new JsonArray([.. cells.Select(views.GetRecord)]) };
    }

    private void SendMarches()
    {
        var marches = MarchesFeature.MapViews(Tx, Connection.WatchedArea!);
        foreach (var rebels in Rebellion.MapViews(
            Tx, Tx.Lords.Find(Connection.PlayerId)!.AllianceId, Connection.WatchedArea!.Kingdom))
            marches["marchInfo"]!.AsArray().Add(rebels);
        Send(AckMapMarchList, marches);
    }
}
