using static StbTrueTypeSharp.StbTrueType;

namespace Movra.Engine.Assets;

public unsafe partial class Font
{
    private const float Flatness = 0.35f;

    private readonly Dictionary<float, GlyphHinting> _fits = [];
    private float[] _heights = [];

    /// <summary>The box that a glyph covers in pixels, from its origin on the line; y grows downwards.</summary>
    internal (int X, int Y, int Width, int Height) Measure(int glyph, float pixels, float shift)
    {
        if (_info is not { } info)
            return default;
        int x0, y0, x1, y1;
        var scale = pixels * _emScale;
        stbtt_GetGlyphBitmapBoxSubpixel(info, glyph, scale, scale, shift, 0, &x0, &y0, &x1, &y1);
        // Bending moves edges by less than a pixel.
        return x1 <= x0 || y1 <= y0 ? default : (x0, y0 - 1, x1 - x0, y1 - y0 + 2);
    }

    /// <summary>
    /// Draws a glyph's coverage into a picture of one byte a pixel, the top row first, which begins at the glyph's box.
    /// </summary>
    internal void Render(int glyph, float pixels, float shift, Span<byte> into, int width, int height, int stride)
    {
        if (_info is not { } info)
            return;
        var scale = pixels * _emScale;
        var (x, y, _, _) = Measure(glyph, pixels, shift);
        stbtt_vertex* outline;
        var count = stbtt_GetGlyphShape(info, glyph, &outline);
        if (count == 0)
            return;
        if (pixels < GlyphHinting.MaxSize && _heights.Length > 0)
            Bend(outline, count, FitOf(pixels));
        fixed (byte* target = into)
        {
            var picture = new stbtt__bitmap { w = width, h = height, stride = stride, pixels = target };
            stbtt_Rasterize(&picture, Flatness, outline, count, scale, scale, shift, 0, x, y, 1, null, false);
        }
        stbtt_FreeShape(info, outline);
    }

    private static void Bend(stbtt_vertex* outline, int count, in GlyphHinting fit)
    {
        for (var i = 0; i < count; i++)
        {
            ref var v = ref outline[i];
            (v.y, v.cy, v.cy1) = (Bent(v.y, fit), Bent(v.cy, fit), Bent(v.cy1, fit));
        }

        static short Bent(short y, in GlyphHinting fit) => (short)MathF.Round(fit.Bend(y));
    }

    private GlyphHinting FitOf(float pixels)
    {
        if (!_fits.TryGetValue(pixels, out var fit))
            _fits.Add(pixels, fit = new GlyphHinting(_heights, pixels * _emScale, 1 / _emScale));
        return fit;
    }

    /// <summary>The heights of small letters, capitals and tall small letters; none for a font without such.</summary>
    private static float[] ReadHeights(stbtt_fontinfo info)
    {
        var heights = new SortedSet<float>();
        foreach (var letter in "xHd")
        {
            int x0, y0, x1, y1;
            if (stbtt_FindGlyphIndex(info, letter) is var glyph and > 0
                && stbtt_GetGlyphBox(info, glyph, &x0, &y0, &x1, &y1) != 0)
                heights.Add(y1);
        }
        return [.. heights];
    }
}
