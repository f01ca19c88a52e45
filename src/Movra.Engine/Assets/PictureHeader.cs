using System.Buffers.Binary;

namespace Movra.Engine.Assets;

/// <summary>The beginning of PNG and JPEG files.</summary>
internal static class PictureHeader
{
    /// <summary>The signature of a PNG file and its first chunk, which has the size.</summary>
    public const int PngLength = 33;

    private static readonly byte[] s_pngStart = [0x89, .. "PNG\r\n\x1a\n"u8, 0, 0, 0, 13, .. "IHDR"u8];

    /// <summary>The size that the file claims; (0, 0) for another kind of file.</summary>
    public static (int Width, int Height) ReadSize(ReadOnlySpan<byte> file)
    {
        if (file.Length >= PngLength && file.StartsWith(s_pngStart))
            return (BinaryPrimitives.ReadInt32BigEndian(file[16..]), BinaryPrimitives.ReadInt32BigEndian(file[20..]));
        return FrameOf(file) is > 0 and var at
            ? (BinaryPrimitives.ReadUInt16BigEndian(file[(at + 7)..]),
                BinaryPrimitives.ReadUInt16BigEndian(file[(at + 5)..]))
            : (0, 0);
    }

    /// <summary>
    /// Where the segment begins in which a JPEG file has its size, the first start of a frame; 0 without one.
    /// </summary>
    public static int FrameOf(ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith((ReadOnlySpan<byte>)[0xff, 0xd8]))
            return 0;
        for (var at = 2; at + 9 <= file.Length && file[at] == 0xff;)
        {
            if (file[at + 1] is >= 0xc0 and <= 0xcf and not (0xc4 or 0xc8 or 0xcc))
                return at;
            // Any number of fill bytes may stand before a marker.
            at += file[at + 1] == 0xff ? 1 : 2 + BinaryPrimitives.ReadUInt16BigEndian(file[(at + 2)..]);
        }
        return 0;
    }
}
