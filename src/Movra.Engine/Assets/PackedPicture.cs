using System.Buffers.Binary;
using System.IO.Compression;
using Movra.Engine.Drawing;

namespace Movra.Engine.Assets;

/// <summary>
/// A picture as the graphics device takes it, in all its sizes: width and height, then the compressed pixels. It is as
/// small as a PNG file and read several times as fast.
/// </summary>
public static class PackedPicture
{
    public const string Extension = ".pixels";

    private const int Header = 8;

    public static byte[] Pack(Pixels picture)
    {
        var (width, height) = (picture.Width, picture.Height);
        var packed = new MemoryStream();
        Span<byte> header = stackalloc byte[Header];
        BinaryPrimitives.WriteInt32LittleEndian(header, width);
        BinaryPrimitives.WriteInt32LittleEndian(header[4..], height);
        packed.Write(header);
        using (var levels = Mipmaps.Create(picture))
        using (var pixels = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
            pixels.Write(levels.Bytes);
        return packed.ToArray();
    }

    public static (int Width, int Height) ReadSize(ReadOnlySpan<byte> file) =>
        file.Length > Header
            && (BinaryPrimitives.ReadInt32LittleEndian(file), BinaryPrimitives.ReadInt32LittleEndian(file[4..]))
                is ( > 0 and <= Pixels.MaxSide, > 0 and <= Pixels.MaxSide) size
            ? size
            : throw new InvalidDataException("damaged picture");

    internal static MipmapMemory Unpack(byte[] file)
    {
        var (width, height) = ReadSize(file);
        var levels = Mipmaps.Allocate(width, height);
        try
        {
            using var pixels = new ZLibStream(new MemoryStream(file, Header, file.Length - Header),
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
