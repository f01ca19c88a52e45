using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using Movra.Engine.Assets;

namespace Movra.Protocol;

/// <summary>What a portrait that a player uploads may be: everybody who meets him reads it.</summary>
public static class Portrait
{
    /// <summary>Clients cut theirs out of a picture that fits their window.</summary>
    public const int LargestSide = 640;

    private const int MostBytesPerPixel = 8;

    /// <summary>Whether a file is a PNG or JPEG of a usual size, also once it is unpacked.</summary>
    public static bool IsFit(byte[] file) =>
        PictureHeader.ReadSize(file) is (> 0 and <= LargestSide, > 0 and <= LargestSide) size
        && (file[0] == 0xff || IsUnpackedSize(file, 2L * size.Item2 * (size.Item1 * MostBytesPerPixel + 1)));

    /// <summary>A small PNG can claim a small size and unpack to gigabytes.</summary>
    private static bool IsUnpackedSize(byte[] png, long most)
    {
        using var packed = new MemoryStream();
        for (var at = 8; at + 12 <= png.Length;)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(png.AsSpan(at));
            if (length < 0 || length > png.Length - at - 12)
                return false;
            if (Encoding.ASCII.GetString(png, at + 4, 4) == "IDAT")
                packed.Write(png, at + 8, length);
            at += 12 + length;
        }
        packed.Position = 0;
        try
        {
            using var unpacked = new ZLibStream(packed, CompressionMode.Decompress);
            var buffer = new byte[16384];
            int count;
            while (most >= 0 && (count = unpacked.Read(buffer)) > 0)
                most -= count;
            return most >= 0;
        }
        catch (InvalidDataException)
        {
            return false;
        }
    }
}
