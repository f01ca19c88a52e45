/*
 * Measures a loopback server under marching armies through a real WebSocket and a clock that can
 * be moved forward. Run logs a new player in and times the push at the end of a march, then map
 * requests among 200 marches, and finally the first transaction after 30 days away. Send and
 * WaitFor form the client side, while SendToCamp starts marches directly in a server transaction.
 * The steps share one server and one clock, so their order matters.
 */
using System.Diagnostics;
using System.Net.WebSockets;
using Movra.Engine;
using Movra.Protocol;
using Movra.Server;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Benchmarks.Server;

/// <summary>
/// Measures how long a client waits for socket messages while armies are marching, and how long the server takes to
/// process a player's long absence.
/// </summary>
public static class MarchBenchmarks
{
    private const int Marches = 200, PlayerMarches = 5;

    public static void Run()
    {
        var (folder, clock) = (Directory.CreateTempSubdirectory("movra-server-").FullName, new ShiftedClock());
        var server = LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = Path.Combine(new HostOptions().ContentFolder, "..", "download"),
            DatabaseFile = Path.Combine(folder, "players.db"), Stage = "late", Clock = clock, HasNpcActivity = false,
        }).Result;
        // The pattern only gives the new player a name inside the expression; it matches anything,
        // so the default isn't used. The ticket comes straight from the account service and serves
        // for the login over the socket.
        var (id, home, ticket) = server.Transactions.Run(tx => Player.Create(tx) is var player
            ? (player.Id, player.Place, tx.Services.Accounts.StartSession(tx.Sql, player.Id).Ticket) : default);
        using var socket = new ClientWebSocket();
        socket.ConnectAsync(new UriBuilder(server.Address) { Scheme = "ws", Path = "socket" }.Uri, default).Wait();
        Send(socket, ReqGateUserLogin, $$"""{"uidk": "{{Player.UidkOf(id)}}", "ticket": "{{ticket}}"}""");
        WaitFor(socket, AckGateUserLoginSucc);

        var arrival = server.Transactions.Run(tx => SendToCamp(tx.GetPlayer(id), home).End);
        // Moves the clock to two seconds before the arrival. If the march ends at 1000 and the
        // real time is 900, the shift is 98 seconds.
        clock.Shift = DateTimeOffset.FromUnixTimeSeconds(arrival - 2) - DateTimeOffset.UtcNow;
        // Moving the clock triggers nothing by itself, so this empty transaction makes the server
        // run once at the new time.
        server.Transactions.Run(_ => { });
        // Messages about the march can also come before it ends. They are skipped until one is
        // received at or after the arrival.
        while (clock.GetUtcNow().ToUnixTimeSeconds() < arrival)
            WaitFor(socket, AckMarchQueueInfo);
        Print("delay of a push", clock.GetUtcNow() - DateTimeOffset.FromUnixTimeSeconds(arrival));

        // Each march belongs to another NPC lord, with consecutive ids from FirstNpcId, and goes
        // to a random free place in that lord's kingdom.
        server.Transactions.Run(tx =>
        {
            for (var i = 0; i < Marches; i++)
                if (tx.GetPlayer(Lords.FirstNpcId + i) is var lord)
                    SendToCamp(lord, tx.Cells.RandomFreePlace(lord.Place.Kingdom, tx.Random));
        });
        Benchmark.PrintShortestTime($"a map area and its part of {Marches} marches", () =>
        {
            Send(socket, ReqMapGridListNew, $$"""{"k": {{home.Kingdom}}, "x": {{home.X}}, "y": {{home.Y}}}""");
            WaitFor(socket, AckMapMarchList);
        });
        socket.Abort();

        // The socket is closed by now, so the player is absent during both jumps in time. After
        // the first, the old marches are disbanded to make room for new ones, at most as many as
        // the player's limit allows.
        clock.Shift += TimeSpan.FromDays(1);
        server.Transactions.Run(tx =>
        {
            var player = tx.GetPlayer(id);
            tx.Marches.Of(id).ForEach(tx.Marches.Disband);
            for (var i = 0; i < Math.Min(PlayerMarches, player.MarchLimit); i++)
                SendToCamp(player, tx.Cells.RandomFreePlace(home.Kingdom, tx.Random));
        });
        clock.Shift += TimeSpan.FromDays(30);
        var start = Stopwatch.GetTimestamp();
        // Only this transaction is timed. It is the first since the clock moved by 30 days, so it
        // has to deal with what happened in between.
        server.Transactions.Run(tx => tx.GetPlayer(id).RecordRequest());
        Print("the first transaction after 30 days", Stopwatch.GetElapsedTime(start));

        server.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Sends a single soldier of the first kind at home, so the lord must have soldiers left there.
    /// The target is the free place nearest to the given one.
    /// </summary>
    private static March SendToCamp(Player lord, Place near) => lord.Tx.Marches.Send(
        lord, MarchType.Camp, lord.Tx.Cells.NearestFreePlace(near)!.Value,
        new Army([(lord.SoldiersAtHome[0].Id, 1)], []));

    private static void Send(ClientWebSocket socket, Shell.Pb3.Proto.Types.No number, string body) =>
        socket.SendAsync(SocketFrame.Encode((short)number, body), WebSocketMessageType.Binary, true, default).Wait();

    /// <summary>
    /// Reads whole messages until one has the given number and discards the others. The limit of 30
    /// seconds applies to the entire wait, not to each message.
    /// </summary>
    private static void WaitFor(ClientWebSocket socket, Shell.Pb3.Proto.Types.No number)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        var buffer = new byte[1 << 18];
        for (var length = 0; !SocketFrame.TryRead(buffer.AsMemory(0, length), out var frame)
            || frame.Number != (short)number;)
        {
            length = 0;
            // A message can arrive in several chunks, which are appended in the buffer until the
            // end of the message.
            for (var isComplete = false; !isComplete;)
            {
                var chunk = socket.ReceiveAsync(buffer.AsMemory(length), limit.Token).AsTask().Result;
                (length, isComplete) = (length + chunk.Count, chunk.EndOfMessage);
            }
        }
    }

    private static void Print(string name, TimeSpan time) =>
        Console.WriteLine(FormattableString.Invariant($"{name}: {time.TotalMilliseconds:F0} ms"));

    /// <summary>
    /// Shifts only the current time. Timers and timestamps still come from the base class and run
    /// at real speed.
    /// </summary>
    private sealed class ShiftedClock : TimeProvider
    {
        public TimeSpan Shift { get; set; }

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Shift;
    }
}
