using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using Movra.Protocol;

namespace Movra.Server;

/// <summary>The open sockets, and the way to push messages to the players.</summary>
internal sealed class SocketHub(Database database, Accounts accounts, GameTables tables, LoopbackOptions options, ILogger log)
{
    private readonly ConcurrentDictionary<SocketConnection, byte> _open = new();
    private readonly ConcurrentDictionary<long, SocketConnection> _players = new();

    public Database Database => database;

    public GameTables Tables => tables;

    public TimeProvider Clock => options.Clock;

    public async Task Serve(HttpContext context)
    {
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        var connection = new SocketConnection(socket, this, options, log);
        _open.TryAdd(connection, 0);
        try
        {
            await connection.Run(context.RequestAborted);
        }
        finally
        {
            _open.TryRemove(connection, out _);
            _players.TryRemove(KeyValuePair.Create(connection.Player, connection));
        }
    }

    /// <summary>Binds the connection to the player whom the ticket names, if that is the one it asks for.</summary>
    public async Task<bool> SignIn(SocketConnection connection, string uidk, string ticket)
    {
        var player = await database.InTransaction(rows => accounts.PlayerOfTicket(rows, ticket));
        if (player == 0 || Player.UidkOf(player) != uidk)
            return false;
        _players.TryRemove(KeyValuePair.Create(connection.Player, connection));
        connection.Player = player;
        if (_players.TryGetValue(player, out var earlier) && earlier != connection)
            earlier.Close();
        _players[player] = connection;
        return true;
    }

    /// <summary>Tells of what a transaction did, once that is kept. A player who isn't connected misses it.</summary>
    public void Push(Rows rows, long player, short number, JsonObject body) => rows.AfterCommit(() =>
    {
        if (_players.TryGetValue(player, out var connection))
            connection.Send(SocketFrame.Write(number, body.ToJsonString()));
    });

    public void PushToAll(short number, JsonObject body)
    {
        var frame = SocketFrame.Write(number, body.ToJsonString());
        foreach (var connection in _players.Values)
            connection.Send(frame);
    }

    /// <summary>The player's client signed in anew elsewhere: the old one is told so, and no longer speaks for the player.</summary>
    public void Kick(long player)
    {
        if (!_players.TryRemove(player, out var connection))
            return;
        connection.Player = 0;
        connection.Send(SocketFrame.Write((short)Shell.Pb3.Proto.Types.No.AckGateUserLoginTick, "{}"));
    }

    public void CloseAll()
    {
        foreach (var connection in _open.Keys)
            connection.Close();
    }
}
