using System.Buffers.Binary;
using System.IO.Compression;
using Movra.Engine.Assets;

namespace Movra.Protocol;

/// <summary>What a portrait that a player uploads may be: everybody who meets him reads it.</summary>
public static class Portrait
{
    /// <summary>Clients cut theirs out of a picture that fits their window.</summary>
    public const int MaxSide = 640;

    /// <summary>Four colours of 8 bits.</summary>
    private const int MaxBytesPerPixel = 4;

    /// <summary>
    /// In which a JPEG becomes sharper. Ten are usual; thousands keep a processor busy for a quarter of a minute.
    /// </summary>
    private const int MaxScans = 50;

    /// <summary>The frame's segment with one colour. What follows a shorter one would be taken for its size.</summary>
    private const int MinFrameSize = 13;

    /// <summary>
    /// Writes a PNG or JPEG of a usual size anew, beginning with the size that was found fit: whatever else the file
    /// held, a decoder sees no other size and unpacks no more than that takes. Null for any other file.
    /// </summary>
    public static byte[]? Sanitize(byte[] file) => PictureHeader.ReadSize(file) switch
    {
        ( <= 0 or > MaxSide, _) or (_, <= 0 or > MaxSide) => null,
        _ when file[0] == 0xff => RewriteJpeg(file),
        // Each row has its filter, and an interlaced picture up to twice as many rows, which are shorter.
        var (width, height) => RewritePng(file, height * (width * MaxBytesPerPixel + 2)),
    };

    private static byte[]? RewriteJpeg(byte[] file)
    {
        var start = PictureHeader.FrameOf(file);
        var end = start + 2 + BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(start + 2));
        // Decoders know the three usual kinds of frames.
        return file[start + 1] > 0xc2 || end < start + MinFrameSize || end > file.Length
            || file.AsSpan().Count((ReadOnlySpan<byte>)[0xff, 0xda]) is 0 or > MaxScans
            ? null
            : [.. file[..2], .. file[start..end], .. file[2..start], .. file[end..]];
    }

    private static byte[]? RewritePng(byte[] file, int mostUnpacked)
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
        var rows = new byte[mostUnpacked + 1];
        int count;
        try
        {
            using var unpacked = new ZLibStream(packed, CompressionMode.Decompress);
            count = unpacked.ReadAtLeast(rows, rows.Length, throwOnEndOfStream: false);
        }
        // The latter for data that can't be unpacked without a dictionary.
        catch (Exception fault) when (fault is InvalidDataException or IOException)
        {
            return null;
        }
        if (count > mostUnpacked || count < MinUnpackedSize(file))
            return null;
        using var data = new MemoryStream();
        using (var packer = new ZLibStream(data, CompressionLevel.NoCompression, leaveOpen: true))
            packer.Write(rows, 0, count);
        WriteChunk(written, "IDAT"u8, data.ToArray());
        WriteChunk(written, "IEND"u8, []);
        return written.ToArray();
    }

    /// <summary>What all rows of a PNG take, each with its filter. Decoders refuse a picture with less.</summary>
    private static int MinUnpackedSize(byte[] file)
    {
        var (width, height) = PictureHeader.ReadSize(file);
        var (depth, values) = (file[24], file[25] switch { 2 => 3, 4 => 2, 6 => 4, _ => 1 });
        return height * (1 + (width * depth * values + 7) / 8);
    }

    /// <summary>Without its checksum, over which the decoder passes.</summary>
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
