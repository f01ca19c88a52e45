using static StbTrueTypeSharp.StbTrueType;

namespace Movra.Engine.Assets;

public unsafe partial class Font
{
    private const float Flatness = 0.35f;

    private readonly Dictionary<float, GlyphHinting> _hintings = [];
    private float[] _alignedHeights = [];

    /// <summary>
    /// Returns the rectangle of pixels that a glyph covers, relative to its origin on the baseline; y grows downwards.
    /// </summary>
    internal (int X, int Y, int Width, int Height) Measure(int glyph, float fontSize, float shift)
    {
        if (_info is not { } info)
            return default;
        int x0, y0, x1, y1;
        var scale = fontSize * _emScale;
        stbtt_GetGlyphBitmapBoxSubpixel(info, glyph, scale, scale, shift, 0, &x0, &y0, &x1, &y1);
        // Adds one row above and below, because hinting moves edges by less than a pixel.
        return x1 <= x0 || y1 <= y0 ? default : (x0, y0 - 1, x1 - x0, y1 - y0 + 2);
    }

    /// <summary>
    /// Draws a glyph with one byte per pixel, which holds how much of the pixel is covered. The buffer begins at the
    /// upper left corner of the glyph's box.
    /// </summary>
    internal void Render(int glyph, float fontSize, float shift, Span<byte> buffer, int width, int height, int stride)
    {
        if (_info is not { } info)
            return;
        var scale = fontSize * _emScale;
        var (x, y, _, _) = Measure(glyph, fontSize, shift);
        stbtt_vertex* outline;
        var count = stbtt_GetGlyphShape(info, glyph, &outline);
        if (count == 0)
            return;
        if (fontSize < GlyphHinting.MaxSize && _alignedHeights.Length > 0)
            HintOutline(outline, count, FindHinting(fontSize));
        fixed (byte* target = buffer)
        {
            var bitmap = new stbtt__bitmap { w = width, h = height, stride = stride, pixels = target };
            stbtt_Rasterize(&bitmap, Flatness, outline, count, scale, scale, shift, 0, x, y, 1, null, false);
        }
        stbtt_FreeShape(info, outline);
    }

    private static void HintOutline(stbtt_vertex* outline, int count, in GlyphHinting hinting)
    {
        for (var i = 0; i < count; i++)
        {
            ref var v = ref outline[i];
            (v.y, v.cy, v.cy1) = (Adjusted(v.y, hinting), Adjusted(v.cy, hinting), Adjusted(v.cy1, hinting));
        }

        static short Adjusted(short y, in GlyphHinting hinting) => (short)MathF.Round(hinting.Adjust(y));
    }

    private GlyphHinting FindHinting(float fontSize)
    {
        if (!_hintings.TryGetValue(fontSize, out var hinting))
            _hintings.Add(fontSize, hinting = new GlyphHinting(_alignedHeights, fontSize * _emScale, 1 / _emScale));
        return hinting;
    }

    /// <summary>
    /// Returns the heights of x, H and d, which hinting aligns with whole pixels; empty for a font without these
    /// letters.
    /// </summary>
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
