using System.Text.Json.Nodes;
using Movra.Protocol;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>
/// Base of a module of socket messages. Its public methods answer the messages of their names; an instance serves one message.
/// </summary>
internal abstract class SocketAction
{
    protected SocketConnection Connection { get; private set; } = null!;

    protected JsonObject Body { get; private set; } = null!;

    public void Begin(SocketConnection connection, JsonObject body)
    {
        Connection = connection;
        Body = body;
    }

    protected void Send(Proto.Types.No number, JsonObject body) => Connection.Send(SocketFrame.Write((short)number, body.ToJsonString()));
}
