using System.Buffers.Binary;

namespace Movra.Engine.Assets;

/// <summary>Reads the size of an image from the beginning of a PNG or JPEG file.</summary>
internal static class PictureHeader
{
    /// <summary>Length of a PNG file's signature and first chunk, which contains the size.</summary>
    public const int PngLength = 33;

    private static readonly byte[] s_pngStart = [0x89, .. "PNG\r\n\x1a\n"u8, 0, 0, 0, 13, .. "IHDR"u8];

    /// <summary>Returns the size stated in the file, or (0, 0) if the file is neither PNG nor JPEG.</summary>
    public static (int Width, int Height) ReadSize(ReadOnlySpan<byte> file)
    {
        if (file.Length >= PngLength && file.StartsWith(s_pngStart))
            return (BinaryPrimitives.ReadInt32BigEndian(file[16..]), BinaryPrimitives.ReadInt32BigEndian(file[20..]));
        return FindFrameHeader(file) is > 0 and var offset
            ? (BinaryPrimitives.ReadUInt16BigEndian(file[(offset + 7)..]),
                BinaryPrimitives.ReadUInt16BigEndian(file[(offset + 5)..]))
            : (0, 0);
    }

    /// <summary>
    /// Returns the position of the JPEG segment that contains the image size (the first start of frame), or 0 if there
    /// is none.
    /// </summary>
    public static int FindFrameHeader(ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith((ReadOnlySpan<byte>)[0xff, 0xd8]))
            return 0;
        for (var offset = 2; offset + 9 <= file.Length && file[offset] == 0xff;)
        {
            if (file[offset + 1] is >= 0xc0 and <= 0xcf and not (0xc4 or 0xc8 or 0xcc))
                return offset;
            // Skips one byte if it is a fill byte (0xff), otherwise the whole segment.
            offset += file[offset + 1] == 0xff ? 1 : 2 + BinaryPrimitives.ReadUInt16BigEndian(file[(offset + 2)..]);
        }
        return 0;
    }
}
