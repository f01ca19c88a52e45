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
    /// The maximum number of scans in a progressive JPEG. About ten are usual; thousands would keep a processor busy
    /// for 15 seconds.
    /// </summary>
    private const int MaxScans = 50;

    /// <summary>
    /// The minimum length of the segment that contains the picture's size, including its marker. In a shorter segment,
    /// decoders would read the bytes after it as the size.
    /// </summary>
    private const int MinFrameSize = 13;

    /// <summary>
    /// Returns a copy of a PNG or JPEG that is safe to decode, or null if the file isn't allowed. The size that was
    /// checked comes first in the copy, so that decoders use no other size. The unpacked data of a PNG can't be larger
    /// than this size allows.
    /// </summary>
    public static byte[]? Sanitize(byte[] file) => PictureHeader.ReadSize(file) switch
    {
        ( <= 0 or > MaxSide, _) or (_, <= 0 or > MaxSide) => null,
        _ when file[0] == 0xff => RewriteJpeg(file),
        // Allows two filter bytes per row, because an interlaced picture has up to twice as many, shorter rows.
        var (width, height) => RewritePng(file, height * (width * MaxBytesPerPixel + 2)),
    };

    private static byte[]? RewriteJpeg(byte[] file)
    {
        var start = PictureHeader.FindFrameHeader(file);
        var end = start + 2 + BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(start + 2));
        // Rejects unusual kinds of frames, a frame header that is too short or cut off, and a wrong number of scans.
        return file[start + 1] > 0xc2 || end < start + MinFrameSize || end > file.Length
            || file.AsSpan().Count((ReadOnlySpan<byte>)[0xff, 0xda]) is 0 or > MaxScans
            ? null
            : [.. file[..2], .. file[start..end], .. file[2..start], .. file[end..]];
    }

    private static byte[]? RewritePng(byte[] file, int maxUnpackedSize)
    {
        using var packedData = new MemoryStream();
        using var output = new MemoryStream();
        output.Write(file, 0, PictureHeader.PngLength);
        for (var offset = PictureHeader.PngLength; offset + 12 <= file.Length;)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(offset));
            if (length < 0 || length > file.Length - offset - 12)
                return null;
            var type = file.AsSpan(offset + 4, 4);
            if (type.SequenceEqual("IEND"u8))
                break;
            if (type.SequenceEqual("IDAT"u8))
                packedData.Write(file, offset + 8, length);
            else if (type.SequenceEqual("PLTE"u8) || type.SequenceEqual("tRNS"u8))
                output.Write(file, offset, length + 12);
            offset += 12 + length;
        }
        packedData.Position = 0;
        var rows = new byte[maxUnpackedSize + 1];
        int count;
        try
        {
            using var unpacked = new ZLibStream(packedData, CompressionMode.Decompress);
            count = unpacked.ReadAtLeast(rows, rows.Length, throwOnEndOfStream: false);
        }
        // ZLibStream throws an IOException for data that needs a separate dictionary.
        catch (Exception exception) when (exception is InvalidDataException or IOException)
        {
            return null;
        }
        if (count > maxUnpackedSize || count < MinUnpackedSize(file))
            return null;
        using var data = new MemoryStream();
        using (var packer = new ZLibStream(data, CompressionLevel.NoCompression, leaveOpen: true))
            packer.Write(rows, 0, count);
        WriteChunk(output, "IDAT"u8, data.ToArray());
        WriteChunk(output, "IEND"u8, []);
        return output.ToArray();
    }

    /// <summary>
    /// Returns the size of all rows of a PNG, including their filter bytes. Decoders reject pictures with less data.
    /// </summary>
    private static int MinUnpackedSize(byte[] file)
    {
        var (width, height) = PictureHeader.ReadSize(file);
        var (depth, channels) = (file[24], file[25] switch { 2 => 3, 4 => 2, 6 => 4, _ => 1 });
        return height * (1 + (width * depth * channels + 7) / 8);
    }

    /// <summary>Writes a PNG chunk. Its checksum is 0, because the clients' decoder doesn't check it.</summary>
    private static void WriteChunk(MemoryStream file, ReadOnlySpan<byte> type, ReadOnlySpan<byte> data)
    {
        Span<byte> numberBytes = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(numberBytes, data.Length);
        file.Write(numberBytes);
        file.Write(type);
        file.Write(data);
        numberBytes.Clear();
        file.Write(numberBytes);
    }
}
