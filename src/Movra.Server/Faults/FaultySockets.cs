/*
 * Acts out one fault on a socket connection by sending a prepared frame, closing the connection or
 * staying silent. These faults take the place of the real reply and return true; only a slow reply
 * returns false, once its delay is over.
 */
using System.Buffers.Binary;
using System.Text.Json.Nodes;
using Movra.Protocol;

namespace Movra.Server;

internal static class FaultySockets
{
    /// <summary>
    /// Simulates a fault in the reply to a socket message. Returns false if the caller still has to handle the message.
    /// </summary>
    public static async Task<bool> Reply(SocketConnection connection, Fault fault)
    {
        switch (fault)
        {
            case Fault.SlowReply slow:
                await Task.Delay(slow.Delay);
                return false;
            case Fault.NoReply:
                break;
            case Fault.ErrorCode error:
                connection.Send(SocketFrame.Encode(1003, new JsonObject { ["code"] = error.Code }.ToJsonString()));
                break;
            case Fault.Closed:
                connection.Close();
                break;
            case Fault.UnknownNumber:
                connection.Send(SocketFrame.Encode(9999, "{}"));
                break;
            case Fault.Text text:
                connection.Send(SocketFrame.Encode(1003, text.Body));
                break;
            case Fault.TruncatedReply:
                // Nine bytes end before the length field at offset 11, so the client gets an
                // incomplete frame.
                connection.Send(SocketFrame.Encode(1003, "{}")[..9]);
                break;
            case Fault.WrongLength or Fault.HugeReply:
                var frame = SocketFrame.Encode(1003, "{}");
                // Overwrites the four bytes of the length in place, while the body stays "{}".
                BinaryPrimitives.WriteInt32BigEndian(frame.AsSpan(11), fault is Fault.HugeReply ? 100_000_000 : 7);
                connection.Send(frame);
                break;
            default:
                // LostReply and HttpStatus end up here, so callers must not pass them on.
                throw new InvalidOperationException($"{fault} is impossible on a socket");
        }
        return true;
    }
}
