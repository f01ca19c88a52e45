using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using Movra.Engine.Assets;

namespace Movra.Packer.Maps;

/// <summary>
/// Writes pictures with at most 256 colours as PNG files with a palette. These files are half as large as full-colour
/// ones.
/// </summary>
internal static class PalettePng
{
    /// <param name="pixels">The pixels row by row from the upper left, as 0xAARRGGBB.</param>
    public static byte[] Encode(int width, int height, ReadOnlySpan<uint> pixels)
    {
        var colours = new Dictionary<uint, byte>();
        var rows = new byte[(width + 1) * height];
        for (var i = 0; i < pixels.Length; i++)
        {
            if (!colours.TryGetValue(pixels[i], out var index))
                colours.Add(pixels[i], index = checked((byte)colours.Count));
            // Leaves the first byte of each row at 0, which means that the row has no filter.
            rows[i / width * (width + 1) + 1 + i % width] = index;
        }

        var header = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(header, width);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(4), height);
        (header[8], header[9]) = (8, 3);
        using var packed = new MemoryStream();
        using (var stream = new ZLibStream(packed, CompressionLevel.SmallestSize, leaveOpen: true))
            stream.Write(rows);

        using var file = new MemoryStream();
        file.Write([0x89, .. "PNG\r\n"u8, 0x1A, (byte)'\n']);
        WriteChunk("IHDR", header);
        WriteChunk("PLTE",
            [.. colours.Keys.SelectMany(colour => new[] { (byte)(colour >> 16), (byte)(colour >> 8), (byte)colour })]);
        WriteChunk("tRNS", [.. colours.Keys.Select(colour => (byte)(colour >> 24))]);
        WriteChunk("IDAT", packed.ToArray());
        WriteChunk("IEND", []);
        return file.ToArray();

        void WriteChunk(string kind, byte[] data)
        {
            byte[] chunk = [.. Encoding.ASCII.GetBytes(kind), .. data];
            Span<byte> bytes = stackalloc byte[4];
            BinaryPrimitives.WriteInt32BigEndian(bytes, data.Length);
            file.Write(bytes);
            file.Write(chunk);
            BinaryPrimitives.WriteUInt32BigEndian(bytes, Crc32.Compute(chunk));
            file.Write(bytes);
        }
    }
}
