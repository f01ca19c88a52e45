using Raylib_cs;
using StbImageWriteSharp;

namespace Movra.Engine.Assets;

public sealed partial class Pixels
{
    /// <summary>The longest side that is read: what graphics devices take. A small file can claim gigabytes.</summary>
    public const int MaxSide = 8192;

    // The decoder tells of each picture otherwise.
    static Pixels() => Raylib.SetTraceLogLevel(TraceLogLevel.Warning);

    /// <summary>Reads a PNG or JPEG file; throws an <see cref="InvalidDataException"/> for anything else.</summary>
    public static Pixels Decode(ReadOnlySpan<byte> file)
    {
        var (width, height) = ReadSize(file);
        var pixels = new Pixels(width, height);
        Decode(file, pixels.Rgba);
        return pixels;
    }

    /// <summary>As <see cref="Decode(ReadOnlySpan{byte})"/>, but upright, however the camera was held.</summary>
    public static Pixels DecodePhoto(ReadOnlySpan<byte> file)
    {
        var (width, height) = ReadSize(file);
        var quarters = QuartersOf(file);
        var photo = quarters % 2 == 0 ? new Pixels(width, height) : new Pixels(height, width);
        Decode(file, photo.Rgba, quarters);
        return photo;
    }

    /// <summary>
    /// As <see cref="Decode(ReadOnlySpan{byte})"/>, into the beginning of memory that has room for its size.
    /// </summary>
    /// <param name="quarters">How often it is turned to the right.</param>
    internal static unsafe void Decode(ReadOnlySpan<byte> file, Span<byte> rgba, int quarters = 0)
    {
        var size = ReadSize(file);
        var type = file[0] == 0xff ? ".jpg\0"u8 : ".png\0"u8;
        Image image;
        fixed (byte* data = file)
        fixed (byte* name = type)
            image = Raylib.LoadImageFromMemory((sbyte*)name, data, file.Length);
        if (image.Data == null)
            throw new InvalidDataException("damaged picture");
        try
        {
            if ((image.Width, image.Height) != size)
                throw new InvalidDataException("damaged picture");
            Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
            for (; quarters > 0; quarters--)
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
    /// The size of a PNG or JPEG file, without decoding it; throws as <see cref="Decode(ReadOnlySpan{byte})"/>.
    /// </summary>
    public static (int Width, int Height) ReadSize(ReadOnlySpan<byte> file) => PictureHeader.ReadSize(file) switch
    {
        (<= 0, _) or (_, <= 0) => throw new InvalidDataException("neither PNG nor JPEG"),
        ( > MaxSide, _) or (_, > MaxSide) => throw new InvalidDataException("too large a picture"),
        var size => size,
    };

    public byte[] ToPng() =>
        Write(static (writer, rows, w, h, to) => writer.WritePng(rows, w, h, ColorComponents.RedGreenBlueAlpha, to));

    /// <param name="quality">From 1 to 100.</param>
    public byte[] ToJpeg(int quality = 90) =>
        Write((writer, rows, w, h, to) => writer.WriteJpg(rows, w, h, ColorComponents.RedGreenBlueAlpha, to, quality));

    public byte[] ToTga() =>
        Write(static (writer, rows, w, h, to) => writer.WriteTga(rows, w, h, ColorComponents.RedGreenBlueAlpha, to));

    /// <summary>How many quarters to the right turn a photo upright, as its camera has noted.</summary>
    private static int QuartersOf(ReadOnlySpan<byte> file)
    {
        // The notes stand in one of the first segments, none of which is longer.
        var notes = file[..Math.Min(file.Length, 1 << 16)];
        // Tag, type and count of the entry, whose numbers begin with their lowest or with their highest byte.
        var at = Math.Max(notes.IndexOf((ReadOnlySpan<byte>)[0x12, 1, 3, 0, 1, 0, 0, 0]),
            notes.IndexOf((ReadOnlySpan<byte>)[1, 0x12, 0, 3, 0, 0, 0, 1]));
        return at < 0 || at + 10 > notes.Length
            ? 0
            : (notes[at + 8] | notes[at + 9]) switch { 5 or 6 => 1, 3 or 4 => 2, 7 or 8 => 3, _ => 0 };
    }

    private byte[] Write(Action<ImageWriter, byte[], int, int, Stream> write)
    {
        var topDown = new byte[Rgba.Length];
        var stride = Width * 4;
        for (var row = 0; row < Height; row++)
            Rgba.AsSpan(row * stride, stride).CopyTo(topDown.AsSpan((Height - 1 - row) * stride));
        var file = new MemoryStream();
        write(new ImageWriter(), topDown, Width, Height, file);
        return file.ToArray();
    }
}
