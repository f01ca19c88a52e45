using System.Runtime.InteropServices;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>A picture that is calculated pixel by pixel and then drawn onto a canvas.</summary>
internal sealed class Layer(int width, int height)
{
    private readonly uint[] _pixels = GC.AllocateUninitializedArray<uint>(width * height);

    /// <summary>Returns a colour in the layer's format, with premultiplied alpha.</summary>
    public static uint PackPixel(uint red, uint green, uint blue, uint alpha)
    {
        return Premultiply(red) | Premultiply(green) << 8 | Premultiply(blue) << 16 | alpha << 24;

        uint Premultiply(uint colour) => (colour * alpha + 127) / 255;
    }

    /// <summary>
    /// Returns a row of pixels. The pixels of a new layer are undefined, so each row has to be cleared when it is first
    /// used.
    /// </summary>
    public Span<uint> GetRow(int y, bool mustClear)
    {
        var row = _pixels.AsSpan(y * width, width);
        if (mustClear)
            row.Clear();
        return row;
    }

    public void Draw(SKCanvas canvas, SKRect area, SKPaint? paint)
    {
        var handle = GCHandle.Alloc(_pixels, GCHandleType.Pinned);
        try
        {
            var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
            using var image = SKImage.FromPixels(info, handle.AddrOfPinnedObject());
            canvas.DrawImage(image, area, new SKSamplingOptions(SKFilterMode.Linear), paint);
        }
        finally
        {
            handle.Free();
        }
    }
}
