using System.Text;

namespace Movra.Protocol;

/// <summary>
/// One message of the game socket: int32 length of the whole frame, uint8 format, int32 that is always 1, int16 number,
/// int32 length of the payload, payload; big-endian.
/// </summary>
public readonly record struct SocketFrame(byte Format, short Number, ReadOnlyMemory<byte> Payload)
{
    public const byte Json = 1;
    public const byte Protobuf = 2;

    /// <summary>
    /// Whether the message only concerns one connection, like a ping or a login. Such messages aren't sent again on the
    /// next connection.
    /// </summary>
    public bool IsPerConnection => Number is > 0 and <= 1002 or >= 1010 and < 1020;

    public string Text => Encoding.UTF8.GetString(Payload.Span);

    public static byte[] Encode(short number, string json) => Encode(Json, number, Encoding.UTF8.GetBytes(json));

    public static byte[] Encode(byte format, short number, ReadOnlySpan<byte> payload)
    {
        var stream = new NetStream();
        stream.WriteInt32(0);
        stream.WriteByte(format);
        stream.WriteInt32(1);
        stream.WriteInt16(number);
        stream.WriteString32(payload);
        stream.WriteInt32(stream.GetLength(), offset: 0);
        return stream.GetBuffer();
    }

    /// <summary>Returns false if there are fewer bytes than the header and the payload need.</summary>
    public static bool TryRead(Memory<byte> bytes, out SocketFrame frame)
    {
        var stream = new NetStream(bytes);
        try
        {
            stream.ReadInt32();
            var format = stream.ReadByte();
            stream.ReadInt32();
            frame = new SocketFrame(format, stream.ReadInt16(), stream.ReadBytes(stream.ReadInt32()));
            return true;
        }
        catch (EndOfStreamException)
        {
            frame = default;
            return false;
        }
    }
}
