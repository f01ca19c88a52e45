using System.Buffers.Binary;
using System.Text;

namespace Movra.Protocol;

/// <summary>
/// Writes and reads bytes in network byte order (big-endian). Reading beyond the end throws an <see
/// cref="EndOfStreamException"/>.
/// </summary>
/// <param name="received">The bytes to read. Leave this out to write a new stream.</param>
public sealed class NetStream(Memory<byte> received = default)
{
    private Memory<byte> _buffer = received;
    private int _length = received.Length;
    private int _position;

    public void WriteByte(byte value) => Reserve(1)[0] = value;

    public void WriteInt16(short value) => BinaryPrimitives.WriteInt16BigEndian(Reserve(2), value);

    public void WriteInt32(int value) => BinaryPrimitives.WriteInt32BigEndian(Reserve(4), value);

    /// <summary>Overwrites the number at an offset. The next write continues after it.</summary>
    public void WriteInt32(int value, int offset)
    {
        Seek(offset);
        WriteInt32(value);
    }

    public void WriteInt64(long value) => BinaryPrimitives.WriteInt64BigEndian(Reserve(8), value);

    public void WriteBytes(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Reserve(bytes.Length));

    /// <summary>Writes a UTF-8 text after its length in bytes, which is a 32-bit number.</summary>
    public void WriteString32(string text) => WriteString32(Encoding.UTF8.GetBytes(text));

    public void WriteString32(ReadOnlySpan<byte> bytes)
    {
        WriteInt32(bytes.Length);
        WriteBytes(bytes);
    }

    /// <summary>Writes a UTF-8 text after its length in bytes, which is an 8-bit number.</summary>
    public void WriteString8(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        WriteByte((byte)bytes.Length);
        WriteBytes(bytes);
    }

    public byte ReadByte() => ReadBytes(1).Span[0];

    public short ReadInt16() => BinaryPrimitives.ReadInt16BigEndian(ReadBytes(2).Span);

    public int ReadInt32() => BinaryPrimitives.ReadInt32BigEndian(ReadBytes(4).Span);

    public long ReadInt64() => BinaryPrimitives.ReadInt64BigEndian(ReadBytes(8).Span);

    /// <summary>
    /// Returns the next bytes without copying them, so that a wrong length from the peer can't use up the memory.
    /// </summary>
    public ReadOnlyMemory<byte> ReadBytes(int count)
    {
        if (count < 0 || count > _length - _position)
            throw new EndOfStreamException();
        _position += count;
        return _buffer.Slice(_position - count, count);
    }

    /// <summary>Reads a UTF-8 text that follows its length in bytes, a 32-bit number.</summary>
    public string ReadString32() => Encoding.UTF8.GetString(ReadBytes(ReadInt32()).Span);

    /// <summary>Reads a UTF-8 text that follows its length in bytes, an 8-bit number.</summary>
    public string ReadString8() => Encoding.UTF8.GetString(ReadBytes(ReadByte()).Span);

    public void Seek(int offset) => _position = offset;

    public int GetLength() => _length;

    public byte[] GetBuffer() => _buffer[.._length].ToArray();

    public void Close() => (_buffer, _length, _position) = (default, 0, 0);

    private Span<byte> Reserve(int count)
    {
        var end = _position + count;
        if (end > _buffer.Length)
        {
            var larger = new byte[Math.Max(end, 2 * _buffer.Length + 64)];
            _buffer.CopyTo(larger);
            _buffer = larger;
        }
        _length = Math.Max(_length, end);
        _position = end;
        return _buffer.Span.Slice(end - count, count);
    }
}
