using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Movra.Engine.Assets;

namespace Movra.Engine.Drawing;

/// <summary>
/// Creates the mipmap levels of an image, each half the size of the one before. Colours are weighted by their alpha,
/// and transparent pixels take the colour of their neighbours, so that shapes have no dark edges.
/// </summary>
internal static class Mipmaps
{
    /// <summary>Returns the number of levels down to a single pixel.</summary>
    public static int Count(int width, int height) => 1 + BitOperations.Log2((uint)Math.Max(width, height));

    /// <summary>Allocates memory for an image and all its levels.</summary>
    public static MipmapMemory Allocate(int width, int height)
    {
        var length = width * height;
        for (var (w, h) = (width, height); w > 1 || h > 1;)
        {
            (w, h) = (Math.Max(1, w / 2), Math.Max(1, h / 2));
            length += w * h;
        }
        return new MipmapMemory(length * 4);
    }

    /// <summary>Decodes a PNG or JPEG file and creates all its levels.</summary>
    public static MipmapMemory Create(ReadOnlySpan<byte> file, int width, int height)
    {
        // Decodes straight into this memory. An atlas can have 50 MB, and allocating a second buffer would take much of
        // the total time.
        var levels = Allocate(width, height);
        try
        {
            Bitmap.Decode(file, levels.Bytes);
        }
        catch
        {
            levels.Dispose();
            throw;
        }
        CreateLevels(levels, width, height);
        return levels;
    }

    public static MipmapMemory Create(Bitmap picture)
    {
        var levels = Allocate(picture.Width, picture.Height);
        picture.Rgba.CopyTo(levels.Bytes);
        CreateLevels(levels, picture.Width, picture.Height);
        return levels;
    }

    private static void CreateLevels(MipmapMemory levels, int width, int height)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(levels.Bytes);
        CreateSmallerLevels(pixels, width, height);
        ColorTransparentPixels(pixels, width, height);
    }

    // Optimises this method before its first call, because it is called rarely, but for millions of pixels.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void CreateSmallerLevels(Span<uint> level, int width, int height)
    {
        while (width > 1 || height > 1)
        {
            var next = level[(width * height)..];
            var (w, h) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            var (right, up) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
            for (var y = 0; y < h; y++)
            {
                var sourceRow = level[(Math.Min(y * 2, height - 1) * width)..];
                for (var x = 0; x < w; x++)
                {
                    var sourceX = Math.Min(x * 2, width - 1);
                    next[y * w + x] = Average(sourceRow[sourceX], sourceRow[sourceX + right], sourceRow[sourceX + up],
                        sourceRow[sourceX + up + right]);
                }
            }
            level = next;
            (width, height) = (w, h);
        }
    }

    /// <summary>
    /// Gives transparent pixels the colour of the next smaller level, whose own transparent pixels are coloured first.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void ColorTransparentPixels(Span<uint> level, int width, int height)
    {
        if (width <= 1 && height <= 1)
            return;
        var (w, h) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        var next = level[(width * height)..];
        ColorTransparentPixels(next, w, h);
        for (var y = 0; y < height; y++)
        {
            var row = level.Slice(y * width, width);
            var smallerRow = next.Slice(Math.Min(y / 2, h - 1) * w, w);
            for (var x = 0; x < width; x++)
                if (row[x] < 0x01000000)
                    row[x] = smallerRow[Math.Min(x / 2, w - 1)] & 0xffffff;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static uint Average(uint a, uint b, uint c, uint d)
    {
        if (a == b && a == c && a == d)
            return a;
        var (wa, wb, wc, wd) = (a >> 24, b >> 24, c >> 24, d >> 24);
        var sum = wa + wb + wc + wd;
        if (sum == 0)
            return 0;
        var half = sum / 2;
        var red = ((a & 255) * wa + (b & 255) * wb + (c & 255) * wc + (d & 255) * wd + half) / sum;
        var green =
            ((a >> 8 & 255) * wa + (b >> 8 & 255) * wb + (c >> 8 & 255) * wc + (d >> 8 & 255) * wd + half) / sum;
        var blue = ((a >> 16 & 255) * wa + (b >> 16 & 255) * wb + (c >> 16 & 255) * wc + (d >> 16 & 255) * wd + half)
            / sum;
        return red | green << 8 | blue << 16 | (sum + 2) / 4 << 24;
    }
}
