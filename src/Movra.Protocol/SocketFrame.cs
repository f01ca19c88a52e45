using System.Text;

namespace Movra.Protocol;

/// <summary>
/// One message of the game socket: int32 length of the whole frame, uint8 format, int32 1, int16 number,
/// int32 length of the payload, payload; big-endian.
/// </summary>
public readonly record struct SocketFrame(byte Format, short Number, ReadOnlyMemory<byte> Payload)
{
    public const byte Json = 1;
    public const byte Protobuf = 2;

    /// <summary>Pings and logins concern one line only: on the next one they mean nothing.</summary>
    public bool IsPerConnection => Number is > 0 and <= 1002 or >= 1010 and < 1020;

    public string Text => Encoding.UTF8.GetString(Payload.Span);

    public static byte[] Write(short number, string json) => Write(Json, number, Encoding.UTF8.GetBytes(json));

    public static byte[] Write(byte format, short number, ReadOnlySpan<byte> payload)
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

    /// <summary>False when the bytes are fewer than the header and the payload that it announces.</summary>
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
