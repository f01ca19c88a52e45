using System.Collections.Concurrent;
using Movra.Protocol;

namespace Movra.Server;

/// <summary>The open sockets, and whose they are.</summary>
internal sealed class SocketHub(LoopbackOptions options, ILogger log)
{
    private readonly ConcurrentDictionary<SocketConnection, byte> _open = new();

    public FaultPlan? Faults => options.Faults;

    public IEnumerable<SocketConnection> Open => _open.Keys;

    /// <summary>The players who are there.</summary>
    public IEnumerable<long> Connected => Open.Select(socket => socket.Player).Where(player => player != 0).Distinct();

    public bool IsConnected(long player) => Connected.Contains(player);

    public async Task Serve(HttpContext context, Turns turns)
    {
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        var connection = new SocketConnection(socket, turns, options, log);
        _open.TryAdd(connection, 0);
        try
        {
            await connection.Run(context.RequestAborted);
        }
        finally
        {
            _open.TryRemove(connection, out _);
        }
    }

    /// <summary>Binds the connection to a player, in place of his earlier one.</summary>
    public void SignIn(SocketConnection connection, long player)
    {
        foreach (var earlier in Open.Where(socket => socket.Player == player && socket != connection))
        {
            earlier.Player = 0;
            earlier.Close();
        }
        connection.Player = player;
    }

    /// <summary>The player's client signed in anew elsewhere: the old one is told so, and no longer speaks for the player.</summary>
    public void Kick(long player)
    {
        foreach (var connection in Open.Where(socket => socket.Player == player))
        {
            (connection.Player, connection.Watched) = (0, null);
            connection.Send(SocketFrame.Write((short)Shell.Pb3.Proto.Types.No.AckGateUserLoginTick, "{}"));
        }
    }

    public void CloseAll()
    {
        foreach (var connection in Open)
            connection.Close();
    }
}
