using StbTrueTypeSharp;
using static StbTrueTypeSharp.StbTrueType;

namespace Movra.Engine.Assets;

public unsafe partial class Font
{
    private readonly Lock _lock = new();
    private readonly Dictionary<int, FontGlyph> _glyphs = [];
    private readonly Dictionary<(int, int), float> _kerning = [];
    private stbtt_fontinfo? _info;
    private float _emScale;
    private float _digitAdvance;

    /// <summary>How far the letters reach above the line they stand on, for a size of 1.</summary>
    public float Ascent { get; private set; } = 1.07f;

    /// <summary>How far they reach below it; negative.</summary>
    public float Descent { get; private set; } = -0.29f;

    /// <summary>From one line to the next.</summary>
    public float LineHeight { get; private set; } = 1.36f;

    /// <summary>The glyph of a character, or null when this font has none.</summary>
    internal FontGlyph? Find(int character)
    {
        lock (_lock)
        {
            if (!_glyphs.TryGetValue(character, out var glyph))
                _glyphs.Add(character, glyph = Read(character));
            return glyph.Index > 0 ? glyph : null;
        }
    }

    /// <summary>What brings two glyphs closer together, for a size of 1.</summary>
    internal float Kerning(int left, int right)
    {
        if (_info is not { } info || left <= 0 || right <= 0)
            return 0;
        lock (_lock)
        {
            if (!_kerning.TryGetValue((left, right), out var kerning))
                _kerning.Add((left, right), kerning = stbtt_GetGlyphKernAdvance(info, left, right) * _emScale);
            return kerning;
        }
    }

    /// <summary>The box that a glyph covers in pixels, from its origin on the line; y grows downwards.</summary>
    internal (int X, int Y, int Width, int Height) Measure(int glyph, float pixels, float shift)
    {
        if (_info is not { } info)
            return default;
        int x0, y0, x1, y1;
        var scale = pixels * _emScale;
        stbtt_GetGlyphBitmapBoxSubpixel(info, glyph, scale, scale, shift, 0, &x0, &y0, &x1, &y1);
        return (x0, y0, x1 - x0, y1 - y0);
    }

    /// <summary>Draws a glyph's coverage into a picture of one byte a pixel, the top row first.</summary>
    internal void Render(int glyph, float pixels, float shift, Span<byte> into, int width, int height, int stride)
    {
        if (_info is not { } info)
            return;
        var scale = pixels * _emScale;
        fixed (byte* target = into)
            stbtt_MakeGlyphBitmapSubpixel(info, target, width, height, stride, scale, scale, shift, 0, glyph);
    }

    partial void Decode(AssetFile file) => Read(file.Bytes);

    /// <summary>Takes the letters from the bytes of a TrueType file.</summary>
    private void Read(byte[] file)
    {
        if (CreateFont(file, 0) is not { } info)
            throw new InvalidDataException("it is no TrueType font");
        _info = info;
        _emScale = stbtt_ScaleForMappingEmToPixels(info, 1);
        int ascent, descent, gap;
        stbtt_GetFontVMetrics(info, &ascent, &descent, &gap);
        Ascent = ascent * _emScale;
        Descent = descent * _emScale;
        LineHeight = Ascent - Descent + gap * _emScale;
        for (var digit = '0'; digit <= '9'; digit++)
            _digitAdvance = Math.Max(_digitAdvance, AdvanceOf(info, stbtt_FindGlyphIndex(info, digit)));
    }

    private FontGlyph Read(int character)
    {
        if (_info is not { } info)
            return default;
        var index = stbtt_FindGlyphIndex(info, character);
        var advance = AdvanceOf(info, index);
        // Digits of equal width: a number that counts doesn't make its text jump.
        return character is >= '0' and <= '9'
            ? new FontGlyph(this, index, _digitAdvance, (_digitAdvance - advance) / 2)
            : new FontGlyph(this, index, advance, 0);
    }

    private float AdvanceOf(stbtt_fontinfo info, int glyph)
    {
        int advance, bearing;
        stbtt_GetGlyphHMetrics(info, glyph, &advance, &bearing);
        return advance * _emScale;
    }
}
