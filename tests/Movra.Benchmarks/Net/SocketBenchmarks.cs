/*
 * Sends encoded frames through the client's receiving path: SocketFrame.TryRead,
 * SocketInbox.ParseBody and ZubMsgDispatch.Dispatch. Run measures many small JSON messages first
 * and then one large Protobuf message. Both handlers add to one sum, which shows at the end
 * whether anything arrived.
 */
using Google.Protobuf;
using Movra.Engine;
using Movra.Game;
using Movra.Protocol;
using ZubPb3;

namespace Movra.Benchmarks.Net;

/// <summary>Measures the processing of socket messages, from the received bytes to their handlers.</summary>
public static class SocketBenchmarks
{
    private const int MessageCount = 50_000;
    private const int CellCount = 1000;

    public static void Run()
    {
        using var host = new GameHost();
        var player = new SceneObject("player");
        player.AddComponent<EventController>();
        var dispatch = player.AddComponent<ZubMsgDispatch>();
        var sum = 0;
        dispatch.RegisterHandler(ZubMsgNo.ACK_SYNC_SWORD, dispatch, e => sum += e.ps.GetInt("sword"));
        var frame = SocketFrame.Encode(ZubMsgNo.ACK_SYNC_SWORD, """{"sword":48210,"uidk":"12_7"}""");
        Benchmark.PrintShortestTime($"{MessageCount} small messages read and dispatched", () =>
        {
            for (var i = 0; i < MessageCount; i++)
                Receive(frame);
        });

        var grid = new ACK_MAP_GRID_LIST_NEW();
        // The cells fill rows of 40, so the last one, i = 999, is at X = 39 and Y = 24.
        for (var i = 0; i < CellCount; i++)
            grid.MapCellData.Add(new MapCellData
            {
                Uid = "12_7", K = 1, X = i % 40, Y = i / 40, Lv = 7, Tp = 1, UN = "Aldermark", Gid = "g1",
                GN = "Wolves",
                Info = new MapCellInfo { Id = "c1", Power = 48210, Hp = 100, CountryCode = "GB", GKid = 1 },
            });
        // ToList makes the lazy Select convert each cell. Without it, counting could skip the
        // conversion that is to be measured.
        dispatch.RegisterHandler(1032, dispatch,
            e => sum += ((ACK_MAP_GRID_LIST_NEW)e.ps["info"]!).MapCellData.Select(cell => cell.ToTree())
                .ToList().Count);
        // The first action reads this same variable, so it may only change after that measurement.
        frame = SocketFrame.Encode(SocketFrame.Protobuf, 1032, grid.ToByteArray());
        Benchmark.PrintShortestTime($"a map of {CellCount} cells read and turned into trees", () => Receive(frame));
        if (sum == 0)
            throw new InvalidOperationException("no message reached its handler");

        // A frame that can't be read or has no body is skipped silently, which is why the sum is
        // checked above.
        void Receive(byte[] bytes)
        {
            if (SocketFrame.TryRead(bytes, out var received) && SocketInbox.ParseBody(received) is { } body)
                dispatch.Dispatch(received.Number, body);
        }
    }
}
