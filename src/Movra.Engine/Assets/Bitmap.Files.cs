using Raylib_cs;
using StbImageWriteSharp;

namespace Movra.Engine.Assets;

public sealed partial class Bitmap
{
    /// <summary>
    /// Maximum width and height of an image. Graphics devices support this size. The limit also rejects small files
    /// that claim to contain gigabytes.
    /// </summary>
    public const int MaxSide = 8192;

    // Stops the decoder from logging every image.
    static Bitmap() => Raylib.SetTraceLogLevel(TraceLogLevel.Warning);

    /// <summary>Decodes a PNG or JPEG file. Throws an <see cref="InvalidDataException"/> for anything else.</summary>
    public static Bitmap Decode(ReadOnlySpan<byte> file)
    {
        var (width, height) = ReadSize(file);
        var pixels = new Bitmap(width, height);
        Decode(file, pixels.Rgba);
        return pixels;
    }

    /// <summary>
    /// Same as <see cref="Decode(ReadOnlySpan{byte})"/>, but turns a photo upright if the camera was held at an angle.
    /// </summary>
    public static Bitmap DecodePhoto(ReadOnlySpan<byte> file)
    {
        var (width, height) = ReadSize(file);
        var quarterTurns = ReadQuarterTurns(file);
        var photo = quarterTurns % 2 == 0 ? new Bitmap(width, height) : new Bitmap(height, width);
        Decode(file, photo.Rgba, quarterTurns);
        return photo;
    }

    /// <summary>Decodes a file into the beginning of a buffer, which has to be large enough.</summary>
    /// <param name="quarterTurns">Number of clockwise quarter turns to apply.</param>
    internal static unsafe void Decode(ReadOnlySpan<byte> file, Span<byte> rgba, int quarterTurns = 0)
    {
        var size = ReadSize(file);
        var type = file[0] == 0xff ? ".jpg\0"u8 : ".png\0"u8;
        Image image;
        fixed (byte* data = file)
        fixed (byte* name = type)
            image = Raylib.LoadImageFromMemory((sbyte*)name, data, file.Length);
        if (image.Data == null)
            throw new InvalidDataException("the image is damaged");
        try
        {
            if ((image.Width, image.Height) != size)
                throw new InvalidDataException("the image is damaged");
            Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
            for (; quarterTurns > 0; quarterTurns--)
                Raylib.ImageRotateCW(ref image);
            var stride = image.Width * 4;
            for (var row = 0; row < image.Height; row++)
                new ReadOnlySpan<byte>((byte*)image.Data + row * stride, stride)
                    .CopyTo(rgba[((image.Height - 1 - row) * stride)..]);
        }
        finally
        {
            Raylib.UnloadImage(image);
        }
    }

    /// <summary>
    /// Returns the size of a PNG or JPEG file without decoding it. Throws an <see cref="InvalidDataException"/> for
    /// other files and for images that are too large.
    /// </summary>
    public static (int Width, int Height) ReadSize(ReadOnlySpan<byte> file) => PictureHeader.ReadSize(file) switch
    {
        (<= 0, _) or (_, <= 0) => throw new InvalidDataException("the file is neither PNG nor JPEG"),
        ( > MaxSide, _) or (_, > MaxSide) => throw new InvalidDataException("the image is too large"),
        var size => size,
    };

    public byte[] ToPng() =>
        Encode(static (writer, rows, w, h, stream) =>
            writer.WritePng(rows, w, h, ColorComponents.RedGreenBlueAlpha, stream));

    /// <param name="quality">From 1 to 100.</param>
    public byte[] ToJpeg(int quality = 90) =>
        Encode((writer, rows, w, h, stream) =>
            writer.WriteJpg(rows, w, h, ColorComponents.RedGreenBlueAlpha, stream, quality));

    public byte[] ToTga() =>
        Encode(static (writer, rows, w, h, stream) =>
            writer.WriteTga(rows, w, h, ColorComponents.RedGreenBlueAlpha, stream));

    /// <summary>
    /// Returns how many clockwise quarter turns make a photo upright, according to the orientation stored by the
    /// camera.
    /// </summary>
    private static int ReadQuarterTurns(ReadOnlySpan<byte> file)
    {
        // Searches only the first 64 KB, because cameras store the orientation near the beginning of the file.
        var metadata = file[..Math.Min(file.Length, 1 << 16)];
        // Searches for the tag, type and count of the orientation entry, in little-endian and big-endian order.
        var offset = Math.Max(metadata.IndexOf((ReadOnlySpan<byte>)[0x12, 1, 3, 0, 1, 0, 0, 0]),
            metadata.IndexOf((ReadOnlySpan<byte>)[1, 0x12, 0, 3, 0, 0, 0, 1]));
        return offset < 0 || offset + 10 > metadata.Length
            ? 0
            : (metadata[offset + 8] | metadata[offset + 9]) switch { 5 or 6 => 1, 3 or 4 => 2, 7 or 8 => 3, _ => 0 };
    }

    private byte[] Encode(Action<ImageWriter, byte[], int, int, Stream> encode)
    {
        var topDown = new byte[Rgba.Length];
        var stride = Width * 4;
        for (var row = 0; row < Height; row++)
            Rgba.AsSpan(row * stride, stride).CopyTo(topDown.AsSpan((Height - 1 - row) * stride));
        var file = new MemoryStream();
        encode(new ImageWriter(), topDown, Width, Height, file);
        return file.ToArray();
    }
}
