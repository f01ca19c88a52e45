using System.Buffers.Binary;
using System.IO.Compression;
using Movra.Engine.Drawing;

namespace Movra.Engine.Assets;

/// <summary>
/// Writes and reads image files that are about as small as PNG files but load several times as fast. A file contains
/// the width and height, then the compressed pixels of all mipmap levels in the graphics device's format.
/// </summary>
public static class PackedPicture
{
    public const string Extension = ".pixels";

    private const int HeaderLength = 8;

    public static byte[] Pack(Bitmap picture)
    {
        var (width, height) = (picture.Width, picture.Height);
        var packed = new MemoryStream();
        Span<byte> header = stackalloc byte[HeaderLength];
        BinaryPrimitives.WriteInt32LittleEndian(header, width);
        BinaryPrimitives.WriteInt32LittleEndian(header[4..], height);
        packed.Write(header);
        using (var levels = Mipmaps.Create(picture))
        using (var pixels = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
            pixels.Write(levels.Bytes);
        return packed.ToArray();
    }

    public static (int Width, int Height) ReadSize(ReadOnlySpan<byte> file) =>
        file.Length > HeaderLength
            && (BinaryPrimitives.ReadInt32LittleEndian(file), BinaryPrimitives.ReadInt32LittleEndian(file[4..]))
                is ( > 0 and <= Bitmap.MaxSide, > 0 and <= Bitmap.MaxSide) size
            ? size
            : throw new InvalidDataException("the image is damaged");

    internal static MipmapMemory Unpack(byte[] file)
    {
        var (width, height) = ReadSize(file);
        var levels = Mipmaps.Allocate(width, height);
        try
        {
            using var pixels = new ZLibStream(new MemoryStream(file, HeaderLength, file.Length - HeaderLength),
                CompressionMode.Decompress);
            pixels.ReadExactly(levels.Bytes);
            return levels;
        }
        catch
        {
            levels.Dispose();
            throw;
        }
    }
}
