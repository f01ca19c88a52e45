using System.Text.Json.Nodes;
using Google.Protobuf;
using Movra.Protocol;
using No = Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// What a turn tells over the sockets, once it is kept. Whoever isn't connected misses it: his next view tells it all.
/// </summary>
internal sealed class Pushes(Transaction tx)
{
    private readonly SocketHub _sockets = tx.Services.Sockets;
    private readonly List<(Func<SocketConnection, bool> Hears, Func<byte[]> Write)> _waiting = [];

    public void ToPlayer(long player, No number, JsonObject body) => _waiting.Add(Message(player, number, body));

    /// <summary>Goes out before the turn's other messages, whose handlers may count on it.</summary>
    public void FirstToPlayer(long player, No number, JsonObject body) =>
        _waiting.Insert(0, Message(player, number, body));

    /// <param name="except">The member whom it is about, where he needn't be told.</param>
    public void ToAlliance(long alliance, No number, JsonObject body, long except = 0)
    {
        var members = tx.Sql.Column<long>(
            "SELECT id FROM lords WHERE alliance = @0 AND alliance <> 0 AND id <> @1", alliance, except);
        To(socket => members.Contains(socket.Player), number, body);
    }

    public void ToKingdom(int kingdom, No number, JsonObject body) =>
        ToListeners("SELECT 1 FROM lords WHERE id = @0 AND kingdom = @1", kingdom, number, body);

    /// <summary>To those who hear a language's channel.</summary>
    public void ToSpeakers(string language, No number, JsonObject body) =>
        ToListeners("SELECT 1 FROM lords WHERE id = @0 AND looks ->> 'chat_l' = @1", language, number, body);

    /// <summary>To those who look at a place of the map.</summary>
    public void ToWatchers(int kingdom, int x, int y, No number, JsonObject body) =>
        To(socket => socket.Watched?.Contains(kingdom, x, y) == true, number, body);

    public void To(Func<SocketConnection, bool> hears, No number, JsonObject body) => To(hears, Frame(number, body));

    /// <summary>A message that travels as protobuf.</summary>
    public void To(Func<SocketConnection, bool> hears, No number, IMessage body) =>
        To(hears, SocketFrame.Write(SocketFrame.Protobuf, (short)number, body.ToByteArray()));

    /// <summary>Writes the messages, once all is saved. The result sends them.</summary>
    public Action Write()
    {
        var written = _waiting.ConvertAll(static message => (message.Hears, Frame: message.Write()));
        return () =>
        {
            foreach (var (hears, frame) in written)
                foreach (var socket in _sockets.Open.Where(hears))
                    socket.Send(frame);
        };
    }

    /// <summary>By their summaries: to load all who are connected would hold up everybody.</summary>
    private void ToListeners(string condition, object value, No number, JsonObject body)
    {
        var those = _sockets.Listeners.Where(id => tx.Sql.First(condition, id, value) != null).ToList();
        To(socket => those.Contains(socket.Player), number, body);
    }

    private void To(Func<SocketConnection, bool> hears, byte[] frame) => _waiting.Add((hears, () => frame));

    private (Func<SocketConnection, bool> Hears, Func<byte[]> Write) Message(long player, No number, JsonObject body) =>
        (socket => socket.Player == player, () =>
        {
            if (tx.FindTracked<Player>(player) is { } told)
                body[Player.RevisionKey] = told.Revision;
            return Frame(number, body);
        });

    private byte[] Frame(No number, JsonObject body) =>
        SocketFrame.Write((short)number, (_sockets.Faults?.Tell($"{number}", body) ?? body).ToJsonString());
}
