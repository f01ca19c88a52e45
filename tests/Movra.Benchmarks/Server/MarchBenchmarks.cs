using System.Diagnostics;
using System.Net.WebSockets;
using Movra.Engine;
using Movra.Protocol;
using Movra.Server;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Benchmarks.Server;

/// <summary>What a client waits for at the socket while armies are out, and after a long absence.</summary>
public static class MarchBenchmarks
{
    private const int Marches = 200, OwnMarches = 5;

    public static void Run()
    {
        var (folder, clock) = (Directory.CreateTempSubdirectory("movra-server-").FullName, new ShiftedClock());
        var server = LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = Path.Combine(new HostOptions().ContentFolder, "..", "download"),
            DatabaseFile = Path.Combine(folder, "players.db"), Stage = "late", Clock = clock, HasHabits = false,
        }).Result;
        var (id, home, ticket) = server.Turns.Run(turn => Player.Create(turn) is var player
            ? (player.Id, player.Place, turn.Services.Accounts.StartSession(turn.Rows, player.Id).Ticket) : default);
        using var socket = new ClientWebSocket();
        socket.ConnectAsync(new UriBuilder(server.Address) { Scheme = "ws", Path = "socket" }.Uri, default).Wait();
        Send(socket, ReqGateUserLogin, $$"""{"uidk": "{{Player.UidkOf(id)}}", "ticket": "{{ticket}}"}""");
        Await(socket, AckGateUserLoginSucc);

        var arrival = server.Turns.Run(turn => Camp(turn.PlayerOf(id), home).End);
        clock.Shift = DateTimeOffset.FromUnixTimeSeconds(arrival - 2) - DateTimeOffset.UtcNow;
        server.Turns.Run(_ => { });
        while (clock.GetUtcNow().ToUnixTimeSeconds() < arrival)
            Await(socket, AckMarchQueueInfo);
        Print("a push after its time", clock.GetUtcNow() - DateTimeOffset.FromUnixTimeSeconds(arrival));

        server.Turns.Run(turn =>
        {
            for (var i = 0; i < Marches; i++)
                if (turn.PlayerOf(Lords.FirstSeeded + i) is var lord)
                    Camp(lord, turn.Cells.FreePlace(lord.Place.Kingdom, turn.Dice));
        });
        Benchmark.Time($"an area and its share of {Marches} marches", () =>
        {
            Send(socket, ReqMapGridListNew, $$"""{"k": {{home.Kingdom}}, "x": {{home.X}}, "y": {{home.Y}}}""");
            Await(socket, AckMapMarchList);
        });
        socket.Abort();

        clock.Shift += TimeSpan.FromDays(1);
        server.Turns.Run(turn =>
        {
            var player = turn.PlayerOf(id);
            turn.Marches.Of(id).ForEach(turn.Marches.Disband);
            for (var i = 0; i < Math.Min(OwnMarches, player.MarchLimit); i++)
                Camp(player, turn.Cells.FreePlace(home.Kingdom, turn.Dice));
        });
        clock.Shift += TimeSpan.FromDays(30);
        var start = Stopwatch.GetTimestamp();
        server.Turns.Run(turn => turn.PlayerOf(id).Visit());
        Print("the first turn after 30 days", Stopwatch.GetElapsedTime(start));

        server.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, recursive: true);
    }

    private static March Camp(Player lord, Place near) => lord.Turn.Marches.Send(
        lord, MarchType.Camp, lord.Turn.Cells.FreeNear(near)!.Value, new Army([(lord.SoldiersAtHome[0].Id, 1)], []));

    private static void Send(ClientWebSocket socket, Shell.Pb3.Proto.Types.No number, string body) =>
        socket.SendAsync(SocketFrame.Write((short)number, body), WebSocketMessageType.Binary, true, default).Wait();

    private static void Await(ClientWebSocket socket, Shell.Pb3.Proto.Types.No number)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        var buffer = new byte[1 << 18];
        for (var length = 0; !SocketFrame.TryRead(buffer.AsMemory(0, length), out var frame)
            || frame.Number != (short)number;)
        {
            length = 0;
            for (var isWhole = false; !isWhole;)
            {
                var part = socket.ReceiveAsync(buffer.AsMemory(length), limit.Token).AsTask().Result;
                (length, isWhole) = (length + part.Count, part.EndOfMessage);
            }
        }
    }

    private static void Print(string name, TimeSpan time) =>
        Console.WriteLine(FormattableString.Invariant($"{name}: {time.TotalMilliseconds:F0} ms"));

    private sealed class ShiftedClock : TimeProvider
    {
        public TimeSpan Shift { get; set; }

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Shift;
    }
}
