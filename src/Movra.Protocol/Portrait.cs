using System.Buffers.Binary;
using System.IO.Compression;
using Movra.Engine.Assets;

namespace Movra.Protocol;

/// <summary>Checks the portraits that players upload, because the clients of other players decode them.</summary>
public static class Portrait
{
    /// <summary>
    /// The maximum width and height in pixels. Clients cut portraits out of a picture that fits their window.
    /// </summary>
    public const int MaxSide = 640;

    /// <summary>Four channels of 8 bits.</summary>
    private const int MaxBytesPerPixel = 4;

    /// <summary>
    /// The maximum number of scans in a JPEG, each of which makes the picture sharper. Ten are usual. Thousands would
    /// keep a processor busy for 15 seconds.
    /// </summary>
    private const int MaxScans = 50;

    /// <summary>
    /// The minimum length of the segment that contains the picture's size. In a shorter segment, decoders would read
    /// the bytes after it as the size.
    /// </summary>
    private const int MinFrameSize = 13;

    /// <summary>
    /// Rewrites a PNG or JPEG so that it is safe to decode, or returns null if the file isn't allowed. The checked size
    /// comes first in the file, so that decoders find no other one. The data of a PNG can't be larger than this size
    /// needs.
    /// </summary>
    public static byte[]? Sanitize(byte[] file) => PictureHeader.ReadSize(file) switch
    {
        ( <= 0 or > MaxSide, _) or (_, <= 0 or > MaxSide) => null,
        _ when file[0] == 0xff => RewriteJpeg(file),
        // Each row has a filter byte. An interlaced picture has up to twice as many rows, which are shorter.
        var (width, height) => RewritePng(file, height * (width * MaxBytesPerPixel + 2)),
    };

    private static byte[]? RewriteJpeg(byte[] file)
    {
        var start = PictureHeader.FindFrameHeader(file);
        var end = start + 2 + BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(start + 2));
        // Only allows the three usual kinds of frames, which decoders support.
        return file[start + 1] > 0xc2 || end < start + MinFrameSize || end > file.Length
            || file.AsSpan().Count((ReadOnlySpan<byte>)[0xff, 0xda]) is 0 or > MaxScans
            ? null
            : [.. file[..2], .. file[start..end], .. file[2..start], .. file[end..]];
    }

    private static byte[]? RewritePng(byte[] file, int maxUnpackedSize)
    {
        using var packed = new MemoryStream();
        using var written = new MemoryStream();
        written.Write(file, 0, PictureHeader.PngLength);
        for (var at = PictureHeader.PngLength; at + 12 <= file.Length;)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(at));
            if (length < 0 || length > file.Length - at - 12)
                return null;
            var type = file.AsSpan(at + 4, 4);
            if (type.SequenceEqual("IEND"u8))
                break;
            if (type.SequenceEqual("IDAT"u8))
                packed.Write(file, at + 8, length);
            else if (type.SequenceEqual("PLTE"u8) || type.SequenceEqual("tRNS"u8))
                written.Write(file, at, length + 12);
            at += 12 + length;
        }
        packed.Position = 0;
        var rows = new byte[maxUnpackedSize + 1];
        int count;
        try
        {
            using var unpacked = new ZLibStream(packed, CompressionMode.Decompress);
            count = unpacked.ReadAtLeast(rows, rows.Length, throwOnEndOfStream: false);
        }
        // An IOException means that the data can't be unpacked without a dictionary.
        catch (Exception fault) when (fault is InvalidDataException or IOException)
        {
            return null;
        }
        if (count > maxUnpackedSize || count < MinUnpackedSize(file))
            return null;
        using var data = new MemoryStream();
        using (var packer = new ZLibStream(data, CompressionLevel.NoCompression, leaveOpen: true))
            packer.Write(rows, 0, count);
        WriteChunk(written, "IDAT"u8, data.ToArray());
        WriteChunk(written, "IEND"u8, []);
        return written.ToArray();
    }

    /// <summary>
    /// Returns the size of all rows of a PNG, including their filter bytes. Decoders reject pictures with less data.
    /// </summary>
    private static int MinUnpackedSize(byte[] file)
    {
        var (width, height) = PictureHeader.ReadSize(file);
        var (depth, values) = (file[24], file[25] switch { 2 => 3, 4 => 2, 6 => 4, _ => 1 });
        return height * (1 + (width * depth * values + 7) / 8);
    }

    /// <summary>Writes a chunk with a checksum of 0, which decoders ignore.</summary>
    private static void WriteChunk(MemoryStream file, ReadOnlySpan<byte> type, ReadOnlySpan<byte> data)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        file.Write(number);
        file.Write(type);
        file.Write(data);
        number.Clear();
        file.Write(number);
    }
}
