using System.Text.Json.Nodes;
using Google.Protobuf;
using Movra.Protocol;
using No = Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The socket messages of a transaction, which are sent once it has been saved. Players who aren't connected miss them,
/// but get the current state when they next request it.
/// </summary>
internal sealed class Pushes(Transaction tx)
{
    private readonly SocketHub _sockets = tx.Services.Sockets;
    private readonly List<(Func<SocketConnection, bool> Hears, Func<byte[]> Write)> _waiting = [];

    public void ToPlayer(long player, No number, JsonObject body) => _waiting.Add(Message(player, number, body));

    /// <summary>
    /// Sends a message before the transaction's other messages, because clients may need it to handle them.
    /// </summary>
    public void FirstToPlayer(long player, No number, JsonObject body) =>
        _waiting.Insert(0, Message(player, number, body));

    /// <param name="except">The id of a member who is left out because he already knows; 0 for none.</param>
    public void ToAlliance(long alliance, No number, JsonObject body, long except = 0)
    {
        var members = tx.Sql.Column<long>(
            "SELECT id FROM lords WHERE alliance = @0 AND alliance <> 0 AND id <> @1", alliance, except);
        To(socket => members.Contains(socket.Player), number, body);
    }

    public void ToKingdom(int kingdom, No number, JsonObject body) =>
        ToPlayersWhere("SELECT 1 FROM lords WHERE id = @0 AND kingdom = @1", kingdom, number, body);

    /// <summary>Sends a message to all players who use a language's chat.</summary>
    public void ToLanguage(string language, No number, JsonObject body) =>
        ToPlayersWhere("SELECT 1 FROM lords WHERE id = @0 AND looks ->> 'chat_l' = @1", language, number, body);

    /// <summary>Sends a message to all players who are viewing the map around a position.</summary>
    public void ToWatchers(int kingdom, int x, int y, No number, JsonObject body) =>
        To(socket => socket.WatchedArea?.Contains(kingdom, x, y) == true, number, body);

    public void To(Func<SocketConnection, bool> isRecipient, No number, JsonObject body) =>
        To(isRecipient, Frame(number, body));

    /// <summary>Sends a message in the protobuf format.</summary>
    public void To(Func<SocketConnection, bool> isRecipient, No number, IMessage body) =>
        To(isRecipient, SocketFrame.Write(SocketFrame.Protobuf, (short)number, body.ToByteArray()));

    /// <summary>Serializes the messages after everything has been saved. The returned action sends them.</summary>
    public Action Write()
    {
        var written = _waiting.ConvertAll(static message => (message.Hears, Frame: message.Write()));
        return () =>
        {
            foreach (var (isRecipient, frame) in written)
                foreach (var socket in _sockets.Connections.Where(isRecipient))
                    socket.Send(frame);
        };
    }

    /// <summary>
    /// Sends a message to the players for whom an SQL query of the table of lords returns a row. Loading all connected
    /// players instead would delay everybody.
    /// </summary>
    private void ToPlayersWhere(string condition, object value, No number, JsonObject body)
    {
        var recipients = _sockets.Recipients.Where(id => tx.Sql.First(condition, id, value) != null).ToList();
        To(socket => recipients.Contains(socket.Player), number, body);
    }

    private void To(Func<SocketConnection, bool> isRecipient, byte[] frame) => _waiting.Add((isRecipient, () => frame));

    private (Func<SocketConnection, bool> Hears, Func<byte[]> Write) Message(long player, No number, JsonObject body) =>
        (socket => socket.Player == player, () =>
        {
            if (tx.FindTracked<Player>(player) is { } recipient)
                body[Player.RevisionKey] = recipient.Revision;
            return Frame(number, body);
        });

    private byte[] Frame(No number, JsonObject body) =>
        SocketFrame.Write((short)number, (_sockets.Faults?.Apply($"{number}", body) ?? body).ToJsonString());
}
