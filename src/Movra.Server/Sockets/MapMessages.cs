using System.Text.Json.Nodes;
using ZubPb3;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Looking at the world map.</summary>
internal sealed class MapMessages : SocketAction
{
    public void REQ_MAP_GRID_LIST()
    {
        Send(AckMapGridList, Watch());
        SendMarches();
    }

    public void REQ_MAP_GRID_LIST_NEW()
    {
        SendBinary(AckMapGridListNew, ACK_MAP_GRID_LIST_NEW.Parser.ParseJson(Watch().ToJsonString()));
        SendMarches();
    }

    public void REQ_MAP_GRID_DETAIL()
    {
        var cell = Tx.Cells.At(Asked());
        var reply = new CellViews(Tx).Detail(cell, Tx.Lords.Find(Connection.Player)!.Place);
        foreach (var feature in cell.Kind == CellKind.Wonder ? Feature.All : [])
            feature.Describe(Wonder.Of(Tx, cell), Player, reply);
        Send(AckMapGridDetail, reply);
    }

    private Place Asked() => Tables["kingdoms"].ContainsKey(Body.Int("k").ToString())
        ? new Place(Body.Int("k"), Math.Clamp(Body.Int("x"), 0, Terrain.Width),
            Math.Clamp(Body.Int("y"), 0, Terrain.Height))
        : throw RefusalException.Impossible();

    /// <summary>
    /// From now on the sender hears of changes around the place. The result is all there, and the claims that reach in.
    /// </summary>
    private JsonObject Watch()
    {
        var (k, x, y) = Asked();
        var area = Connection.Watched = Area.Around(k, x, y);
        var views = new CellViews(Tx);
        var wide =
            new Area(k, area.Left - LandClaims.Reach, area.Bottom - LandClaims.Reach, area.Right + LandClaims.Reach,
            area.Top + LandClaims.Reach);
        var cells = Tx.Cells.In(wide)
            .Where(cell => LandClaims.IsClaim(cell) || area.Contains(k, cell.Place.X, cell.Place.Y));
        return new JsonObject { ["mapCellData"] = new JsonArray([.. cells.Select(views.Record)]) };
    }

    private void SendMarches()
    {
        var lines = MarchesFeature.Lines(Tx, Connection.Watched!);
        foreach (var rebels in Rebellion.Lines(
            Tx, Tx.Lords.Find(Connection.Player)!.Alliance, Connection.Watched!.Kingdom))
            lines["marchInfo"]!.AsArray().Add(rebels);
        Send(AckMapMarchList, lines);
    }
}
