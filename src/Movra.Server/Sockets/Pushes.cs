using System.Text.Json.Nodes;
using Google.Protobuf;
using Movra.Protocol;
using No = Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>The socket messages of a transaction, which are sent once it has been saved.</summary>
internal sealed class Pushes(Transaction tx)
{
    private readonly SocketHub _sockets = tx.Services.Sockets;
    private readonly List<(Func<SocketConnection, bool> IsRecipient, Func<byte[]> Write)> _messages = [];

    public void ToPlayer(long player, No number, JsonObject body) => _messages.Add(CreateMessage(player, number, body));

    /// <summary>
    /// Sends a message before the transaction's other messages, because clients may need it to handle them.
    /// </summary>
    public void FirstToPlayer(long player, No number, JsonObject body) =>
        _messages.Insert(0, CreateMessage(player, number, body));

    /// <param name="except">The id of a member who doesn't get the message; 0 for none.</param>
    public void ToAlliance(long alliance, No number, JsonObject body, long except = 0)
    {
        var members = tx.Sql.Column<long>(
            "SELECT id FROM lords WHERE alliance = @0 AND alliance <> 0 AND id <> @1", alliance, except);
        To(socket => members.Contains(socket.PlayerId), number, body);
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
        To(isRecipient, CreateFrame(number, body));

    /// <summary>Sends a message in the protobuf format.</summary>
    public void To(Func<SocketConnection, bool> isRecipient, No number, IMessage body) =>
        To(isRecipient, SocketFrame.Encode(SocketFrame.Protobuf, (short)number, body.ToByteArray()));

    /// <summary>
    /// Serializes the messages and returns an action that sends them. Called after the players have been saved, because
    /// messages contain their new revisions.
    /// </summary>
    public Action PrepareToSend()
    {
        var written = _messages.ConvertAll(static message => (message.IsRecipient, Frame: message.Write()));
        return () =>
        {
            foreach (var (isRecipient, frame) in written)
                foreach (var socket in _sockets.Connections.Where(isRecipient))
                    socket.Send(frame);
        };
    }

    /// <summary>
    /// Sends a message to the players for whom an SQL query returns a row. A query is used because loading all
    /// connected players would take too long.
    /// </summary>
    private void ToPlayersWhere(string query, object value, No number, JsonObject body)
    {
        var recipients = _sockets.Recipients.Where(id => tx.Sql.First(query, id, value) != null).ToList();
        To(socket => recipients.Contains(socket.PlayerId), number, body);
    }

    private void To(Func<SocketConnection, bool> isRecipient, byte[] frame) =>
        _messages.Add((isRecipient, () => frame));

    private (Func<SocketConnection, bool> IsRecipient, Func<byte[]> Write) CreateMessage(long player, No number,
        JsonObject body) =>
        (socket => socket.PlayerId == player, () =>
        {
            if (tx.FindTracked<Player>(player) is { } recipient)
                body[Player.RevisionKey] = recipient.Revision;
            return CreateFrame(number, body);
        });

    private byte[] CreateFrame(No number, JsonObject body) =>
        SocketFrame.Encode((short)number, (_sockets.Faults?.DistortCopy($"{number}", body) ?? body).ToJsonString());
}
