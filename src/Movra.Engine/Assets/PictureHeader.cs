using System.Buffers.Binary;

namespace Movra.Engine.Assets;

/// <summary>The beginning of PNG and JPEG files.</summary>
internal static class PictureHeader
{
    /// <summary>The size that the file claims; (0, 0) for another kind of file.</summary>
    public static (int Width, int Height) ReadSize(ReadOnlySpan<byte> file)
    {
        if (file.Length >= 24 && file.StartsWith((ReadOnlySpan<byte>)[0x89, (byte)'P', (byte)'N', (byte)'G']))
            return (BinaryPrimitives.ReadInt32BigEndian(file[16..]), BinaryPrimitives.ReadInt32BigEndian(file[20..]));
        if (!file.StartsWith((ReadOnlySpan<byte>)[0xff, 0xd8]))
            return (0, 0);
        // A JPEG's size stands in its first start-of-frame segment.
        for (var at = 2; at + 9 <= file.Length && file[at] == 0xff; at += 2 + BinaryPrimitives.ReadUInt16BigEndian(file[(at + 2)..]))
            if (file[at + 1] is >= 0xc0 and <= 0xcf and not (0xc4 or 0xc8 or 0xcc))
                return (BinaryPrimitives.ReadUInt16BigEndian(file[(at + 7)..]), BinaryPrimitives.ReadUInt16BigEndian(file[(at + 5)..]));
        return (0, 0);
    }
}
