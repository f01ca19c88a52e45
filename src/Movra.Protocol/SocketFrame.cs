using System.Buffers.Binary;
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
    public const int HeaderSize = 15;

    public string Text => Encoding.UTF8.GetString(Payload.Span);

    public static byte[] Write(short number, string json) => Write(Json, number, Encoding.UTF8.GetBytes(json));

    public static byte[] Write(byte format, short number, ReadOnlySpan<byte> payload)
    {
        var frame = new byte[HeaderSize + payload.Length];
        BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length);
        frame[4] = format;
        BinaryPrimitives.WriteInt32BigEndian(frame.AsSpan(5), 1);
        BinaryPrimitives.WriteInt16BigEndian(frame.AsSpan(9), number);
        BinaryPrimitives.WriteInt32BigEndian(frame.AsSpan(11), payload.Length);
        payload.CopyTo(frame.AsSpan(HeaderSize));
        return frame;
    }

    /// <summary>False when the bytes are fewer than the frame's own lengths claim.</summary>
    public static bool TryRead(ReadOnlyMemory<byte> bytes, out SocketFrame frame)
    {
        frame = default;
        if (bytes.Length < HeaderSize)
            return false;
        var span = bytes.Span;
        var length = BinaryPrimitives.ReadInt32BigEndian(span[11..]);
        if (length < 0 || length > bytes.Length - HeaderSize)
            return false;
        frame = new SocketFrame(span[4], BinaryPrimitives.ReadInt16BigEndian(span[9..]), bytes.Slice(HeaderSize, length));
        return true;
    }
}
