using System.Collections.Concurrent;
using Movra.Protocol;

namespace Movra.Server;

/// <summary>The open sockets, and whose they are.</summary>
internal sealed class SocketHub(LoopbackOptions options, ILogger log)
{
    /// <summary>How long a client whose line has broken is told all that happens.</summary>
    private static readonly TimeSpan s_timeout = TimeSpan.FromMinutes(2);

    private readonly ConcurrentDictionary<SocketConnection, byte> _open = new();

    public FaultPlan? Faults => options.Faults;

    /// <summary>Those that have just ended are among them, as their clients will come back.</summary>
    public IEnumerable<SocketConnection> Open => _open.Keys;

    /// <summary>The players who are there.</summary>
    public IEnumerable<long> Connected => PlayersOf(Open.Where(socket => !socket.HasEnded));

    /// <summary>The players who hear what is sent, some of them on their next line.</summary>
    public IEnumerable<long> Listeners => PlayersOf(Open);

    public bool IsConnected(long player) => Connected.Contains(player);

    public async Task Serve(HttpContext context, TransactionRunner transactions)
    {
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        var connection = new SocketConnection(socket, transactions, options, log);
        _open.TryAdd(connection, 0);
        try
        {
            await connection.Run(context.RequestAborted);
        }
        finally
        {
            _ = Forget(connection);
        }
    }

    /// <summary>Binds the connection to a player, in place of his earlier one.</summary>
    /// <param name="heard">
    /// How many messages his client has had until now; null for one that doesn't count them.
    /// </param>
    /// <returns>Whether it lacks none of the earlier ones any more.</returns>
    public bool SignIn(SocketConnection connection, long player, long? heard)
    {
        Outbox? outbox = null;
        foreach (var earlier in Open.Where(socket => socket.Player == player && socket != connection))
        {
            (outbox, connection.Watched) = (earlier.Outbox, earlier.Watched);
            earlier.Player = 0;
            earlier.Close();
            _open.TryRemove(earlier, out _);
        }
        connection.Player = player;
        var isWhole = heard is { } count && outbox?.Confirm(count) == true;
        connection.Outbox = isWhole ? outbox : heard != null ? new Outbox(heard.Value) : null;
        connection.Outbox?.SwitchTo(connection);
        return isWhole;
    }

    /// <summary>
    /// The player's client signed in anew elsewhere: the old one is told so, and no longer speaks for the player.
    /// </summary>
    public void Kick(long player)
    {
        foreach (var connection in Open.Where(socket => socket.Player == player))
        {
            (connection.Player, connection.Watched) = (0, null);
            connection.Send(SocketFrame.Write((short)Shell.Pb3.Proto.Types.No.AckGateUserLoginTick, "{}"));
        }
    }

    private static IEnumerable<long> PlayersOf(IEnumerable<SocketConnection> sockets) =>
        sockets.Select(socket => socket.Player).Where(player => player != 0).Distinct();

    private async Task Forget(SocketConnection connection)
    {
        if (connection is { Player: not 0, Outbox: not null })
            await Task.Delay(s_timeout);
        _open.TryRemove(connection, out _);
    }

    public void CloseAll()
    {
        foreach (var connection in Open)
            connection.Close();
    }
}
