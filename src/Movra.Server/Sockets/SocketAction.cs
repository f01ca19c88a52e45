using System.Text.Json.Nodes;
using Google.Protobuf;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>
/// Base of classes that handle socket messages. Each public method of a subclass handles the message of the same name.
/// An instance handles one message, in a transaction of its own. A <see cref="RefusalException"/> undoes the
/// transaction, and the client gets an error message.
/// </summary>
internal abstract class SocketAction
{
    protected SocketConnection Connection { get; private set; } = null!;

    protected JsonObject Body { get; private set; } = null!;

    protected Transaction Tx { get; private set; } = null!;

    /// <summary>The player who sent the message. Changes to his goods are pushed automatically.</summary>
    protected Player Player => field ??= Tx.GetPlayer(Connection.PlayerId).RecordRequest();

    protected GameTables Tables => Tx.Tables;

    protected long Now => Tx.Now;

    public void Initialize(Transaction tx, SocketConnection connection, JsonObject body) =>
        (Tx, Connection, Body) = (tx, connection, body);

    /// <summary>
    /// Returns a field whose value selects a row or a part of the player's data. Refuses invalid keys.
    /// </summary>
    protected string GetId(string name) => ActionForm.CheckId(Body.Text(name));

    protected void Send(Proto.Types.No number, JsonObject body) =>
        Tx.Pushes.To(socket => socket == Connection, number, body);

    protected void SendBinary(Proto.Types.No number, IMessage body) =>
        Tx.Pushes.To(socket => socket == Connection, number, body);
}
