using System.Collections.Concurrent;
using Movra.Protocol;

namespace Movra.Server;

/// <summary>All open socket connections, and those that ended recently.</summary>
internal sealed class SocketHub(LoopbackOptions options, ILogger log)
{
    /// <summary>How long the server keeps messages for a client whose connection has broken.</summary>
    private static readonly TimeSpan s_reconnectTimeout = TimeSpan.FromMinutes(2);

    private readonly ConcurrentDictionary<SocketConnection, byte> _connections = new();

    public FaultPlan? Faults => options.Faults;

    /// <summary>
    /// The open connections, and those that ended recently, because their clients will probably reconnect.
    /// </summary>
    public IEnumerable<SocketConnection> Connections => _connections.Keys;

    /// <summary>The players who are connected now.</summary>
    public IEnumerable<long> ConnectedPlayerIds => PlayersOf(Connections.Where(socket => !socket.HasEnded));

    /// <summary>The players who get messages, including those who will only get them after reconnecting.</summary>
    public IEnumerable<long> Recipients => PlayersOf(Connections);

    public bool IsConnected(long player) => ConnectedPlayerIds.Contains(player);

    public async Task Serve(HttpContext context, TransactionRunner transactions)
    {
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        var connection = new SocketConnection(socket, transactions, options, log);
        _connections.TryAdd(connection, 0);
        try
        {
            await connection.Run(context.RequestAborted);
        }
        finally
        {
            _ = RemoveLater(connection);
        }
    }

    /// <summary>Assigns the connection to a player, and closes his earlier one.</summary>
    /// <param name="receivedCount">The number of messages that the client has received so far; null if it doesn't count
    /// them.</param>
    /// <returns>Whether the client gets all messages that it has missed.</returns>
    public bool SignIn(SocketConnection connection, long player, long? receivedCount)
    {
        Outbox? outbox = null;
        foreach (var earlier in Connections.Where(socket => socket.PlayerId == player && socket != connection))
        {
            (outbox, connection.WatchedArea) = (earlier.Outbox, earlier.WatchedArea);
            earlier.PlayerId = 0;
            earlier.Close();
            _connections.TryRemove(earlier, out _);
        }
        connection.PlayerId = player;
        var isResumed = receivedCount is { } count && outbox?.Acknowledge(count) == true;
        connection.Outbox = isResumed ? outbox : receivedCount != null ? new Outbox(receivedCount.Value) : null;
        connection.Outbox?.SwitchTo(connection);
        return isResumed;
    }

    /// <summary>
    /// Called when the player has signed in on another client. Informs the old client and signs it out.
    /// </summary>
    public void Kick(long player)
    {
        foreach (var connection in Connections.Where(socket => socket.PlayerId == player))
        {
            (connection.PlayerId, connection.WatchedArea) = (0, null);
            connection.Send(SocketFrame.Encode((short)Shell.Pb3.Proto.Types.No.AckGateUserLoginTick, "{}"));
        }
    }

    private static IEnumerable<long> PlayersOf(IEnumerable<SocketConnection> sockets) =>
        sockets.Select(socket => socket.PlayerId).Where(player => player != 0).Distinct();

    private async Task RemoveLater(SocketConnection connection)
    {
        if (connection is { PlayerId: not 0, Outbox: not null })
            await Task.Delay(s_reconnectTimeout);
        _connections.TryRemove(connection, out _);
    }

    public void CloseAll()
    {
        foreach (var connection in Connections)
            connection.Close();
    }
}
