using System.Buffers;

namespace Movra.Engine.Widgets;

/// <summary>Widens and blurs a glyph's coverage, for shadows and outlines.</summary>
internal static class GlyphShadow
{
    public static void Apply(Span<byte> pixels, int width, int height, float spread, float blur)
    {
        var buffer = ArrayPool<byte>.Shared.Rent(pixels.Length);
        var scratch = buffer.AsSpan(0, pixels.Length);
        if (spread > 0)
            Widen(pixels, scratch, width, height, spread);
        // Three box blurs in a row approximate a Gaussian blur with a standard deviation of half the given blur.
        var radius = (MathF.Sqrt(1 + blur * blur) - 1) / 2;
        for (var pass = 0; pass < 3 && radius > 0; pass++)
        {
            Blur(pixels, scratch, width, height, 1, width, radius);
            Blur(scratch, pixels, height, width, width, 1, radius);
        }
        ArrayPool<byte>.Shared.Return(buffer);
    }

    /// <summary>
    /// Sets each pixel to the largest value within a circle around it. The edge of the circle fades over one pixel.
    /// </summary>
    private static void Widen(Span<byte> pixels, Span<byte> source, int width, int height, float radius)
    {
        pixels.CopyTo(source);
        var reach = (int)MathF.Ceiling(radius);
        for (var dy = -reach; dy <= reach; dy++)
            for (var dx = -reach; dx <= reach; dx++)
            {
                var weight = (int)(Math.Clamp(radius + 1 - MathF.Sqrt(dx * dx + dy * dy), 0, 1) * 256);
                if (weight == 0 || (dx == 0 && dy == 0))
                    continue;
                for (var y = Math.Max(0, -dy); y < Math.Min(height, height - dy); y++)
                    for (var x = Math.Max(0, -dx); x < Math.Min(width, width - dx); x++)
                    {
                        var value = source[(y + dy) * width + x + dx] * weight >> 8;
                        ref var target = ref pixels[y * width + x];
                        if (value > target)
                            target = (byte)value;
                    }
            }
    }

    /// <summary>
    /// Averages the pixels of each line over a window. The width of the window needn't be a whole number: its two
    /// outermost pixels count in part.
    /// </summary>
    private static void Blur(Span<byte> from, Span<byte> to, int length, int lines, int step, int lineStep,
        float radius)
    {
        var wholeRadius = (int)radius;
        var fraction = radius - wholeRadius;
        var scale = 1 / (2 * radius + 1);
        for (var line = 0; line < lines; line++)
        {
            var start = line * lineStep;
            for (var i = 0; i < length; i++)
            {
                var sum = 0f;
                for (var k = -wholeRadius; k <= wholeRadius; k++)
                    sum += PixelAt(from, i + k);
                sum += fraction * (PixelAt(from, i - wholeRadius - 1) + PixelAt(from, i + wholeRadius + 1));
                to[start + i * step] = (byte)(sum * scale + 0.5f);
            }

            float PixelAt(Span<byte> pixels, int i) => i < 0 || i >= length ? 0 : pixels[start + i * step];
        }
    }
}
