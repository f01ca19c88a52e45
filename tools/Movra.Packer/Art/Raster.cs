using System.Runtime.InteropServices;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>
/// Pixels with straight alpha. The pads are the widths of the transparent edges that were trimmed off the drawing. A
/// pad is negative where a shadow extends beyond the drawing's size.
/// </summary>
public sealed record Raster(uint[] Pixels, int Width, int Height, int PadLeft = 0, int PadBottom = 0, int PadRight = 0, int PadTop = 0)
{
    /// <summary>
    /// Sprites are aligned to a grid of this many pixels, so that they stay sharp when a texture is drawn at a quarter
    /// of its size.
    /// </summary>
    public const int Grid = 4;

    private const uint Alpha = 0xff000000;

    internal static Raster ReadWhole(SKSurface surface)
    {
        using var image = surface.Snapshot();
        int width = image.Width, height = image.Height;
        var pixels = new uint[width * height];
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            image.ReadPixels(info, handle.AddrOfPinnedObject(), info.RowBytes, 0, 0);
        }
        finally
        {
            handle.Free();
        }

        return new Raster(pixels, width, height);
    }

    /// <summary>
    /// Returns what was drawn, without transparent edges. The margin is the space around the drawing on each side of
    /// the surface.
    /// </summary>
    internal static Raster ReadTrimmed(SKSurface surface, int margin)
    {
        var (pixels, width, height, _, _, _, _) = ReadWhole(surface);
        int left = width, right = -1, top = height, bottom = -1;
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                // Ignores the faintest pixels of a blur, which aren't worth the space.
                if (pixels[y * width + x] >> 24 > 1)
                    (left, right, top, bottom) = (Math.Min(left, x), Math.Max(right, x), Math.Min(top, y), Math.Max(bottom, y));
        if (right < 0)
            return new Raster(new uint[Grid * Grid], Grid, Grid, 0, height - 2 * margin - Grid, width - 2 * margin - Grid, 0);

        // Aligns the edges with the grid, so that the drawing also stays sharp in the texture's mipmaps.
        left = RoundDownToGrid(left - margin) + margin;
        top = RoundDownToGrid(top - margin) + margin;
        right = left + (right - left) / Grid * Grid + Grid - 1;
        bottom = top + (bottom - top) / Grid * Grid + Grid - 1;
        int w = right - left + 1, h = bottom - top + 1;
        var trimmed = new uint[w * h];
        for (var y = Math.Max(0, -top); y < Math.Min(h, height - top); y++)
            for (var x = Math.Max(0, -left); x < Math.Min(w, width - left); x++)
                trimmed[y * w + x] = pixels[(top + y) * width + left + x];
        return new Raster(trimmed, w, h, left - margin, height - margin - 1 - bottom, width - margin - 1 - right, top - margin);

        static int RoundDownToGrid(int x) => (int)Math.Floor(x / (double)Grid) * Grid;
    }

    /// <summary>
    /// Gives transparent pixels the colour of their neighbours, one ring at a time, so that scaled or rotated sprites
    /// have no dark rim.
    /// </summary>
    public static void BleedColours(uint[] pixels, int width, int height, int rings)
    {
        for (var ring = 0; ring < rings; ring++)
        {
            var filled = new List<(int Index, uint Colour)>();
            for (var y = 0; y < height; y++)
                for (var x = 0; x < width; x++)
                {
                    var i = y * width + x;
                    if (pixels[i] != 0)
                        continue;
                    var neighbour = (x > 0 ? pixels[i - 1] : 0) is var a && a != 0 ? a
                        : (x < width - 1 ? pixels[i + 1] : 0) is var b && b != 0 ? b
                        : (y > 0 ? pixels[i - width] : 0) is var c && c != 0 ? c
                        : y < height - 1 ? pixels[i + width] : 0;
                    if (neighbour != 0)
                        filled.Add((i, neighbour & ~Alpha));
                }

            foreach (var (index, colour) in filled)
                pixels[index] = colour;
        }
    }
}
