using System.Text.Json.Nodes;
using Google.Protobuf;
using Movra.Protocol;
using No = Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>What a turn tells over the sockets, once it is kept. Whoever isn't connected misses it: his next view tells it all.</summary>
internal sealed class Pushes(Rows rows, SocketHub sockets)
{
    private readonly List<(Func<SocketConnection, bool> Hears, byte[] Frame)> _waiting = [];

    public void ToPlayer(long player, No number, JsonObject body) => To(socket => socket.Player == player, number, body);

    /// <summary>Goes out before the turn's other messages, whose handlers may count on it.</summary>
    public void FirstToPlayer(long player, No number, JsonObject body) =>
        _waiting.Insert(0, (socket => socket.Player == player, Frame(number, body)));

    public void ToAlliance(long alliance, No number, JsonObject body)
    {
        var members = rows.Column<long>("SELECT id FROM lords WHERE alliance = @0 AND alliance <> 0", alliance);
        To(socket => members.Contains(socket.Player), number, body);
    }

    public void ToKingdom(int kingdom, No number, JsonObject body)
    {
        var there = sockets.Connected.Where(id => rows.Value<long>("SELECT kingdom FROM lords WHERE id = @0", id) == kingdom).ToList();
        To(socket => there.Contains(socket.Player), number, body);
    }

    /// <summary>To those who look at a place of the map.</summary>
    public void ToWatchers(int kingdom, int x, int y, No number, JsonObject body) =>
        To(socket => socket.Watched?.Holds(kingdom, x, y) == true, number, body);

    public void To(Func<SocketConnection, bool> hears, No number, JsonObject body) => _waiting.Add((hears, Frame(number, body)));

    /// <summary>A message that travels as protobuf.</summary>
    public void To(Func<SocketConnection, bool> hears, No number, IMessage body) =>
        _waiting.Add((hears, SocketFrame.Write(SocketFrame.Protobuf, (short)number, body.ToByteArray())));

    public void Deliver()
    {
        foreach (var (hears, frame) in _waiting)
            foreach (var socket in sockets.Open.Where(hears))
                socket.Send(frame);
    }

    private byte[] Frame(No number, JsonObject body) =>
        SocketFrame.Write((short)number, (sockets.Faults?.Tell($"{number}", body) ?? body).ToJsonString());
}
