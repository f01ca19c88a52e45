using System.Buffers.Binary;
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
    private int[] _kerningLookups = [];
    private int _fileLength;

    /// <summary>The height of the font above the baseline, for a font size of 1.</summary>
    public float Ascent { get; private set; } = 1.07f;

    /// <summary>The depth of the font below the baseline, for a font size of 1; negative.</summary>
    public float Descent { get; private set; } = -0.29f;

    /// <summary>The distance between two baselines, for a font size of 1.</summary>
    public float LineHeight { get; private set; } = 1.36f;

    /// <summary>The box that stands for a character which no font has.</summary>
    internal FontGlyph MissingGlyph =>
        _info is { } info ? new FontGlyph(this, 0, AdvanceOf(info, 0), 0) : new FontGlyph(null, -1, 0, 0);

    /// <summary>Returns the glyph of a character, or null if this font has none.</summary>
    internal FontGlyph? Find(int character)
    {
        lock (_lock)
        {
            if (!_glyphs.TryGetValue(character, out var glyph))
                _glyphs.Add(character, glyph = Read(character));
            return glyph.Index > 0 ? glyph : null;
        }
    }

    /// <summary>
    /// Returns a digit's glyph with the width of the font's widest digit, so that all digits are equally wide.
    /// </summary>
    internal FontGlyph ToTabular(FontGlyph digit) =>
        digit with { Advance = _digitAdvance, Shift = (_digitAdvance - digit.Advance) / 2 };

    /// <summary>
    /// Returns how much closer together (negative) or further apart two glyphs are placed, for a font size of 1.
    /// </summary>
    internal float GetKerning(int left, int right)
    {
        if (_info is not { } info || left <= 0 || right <= 0)
            return 0;
        lock (_lock)
        {
            if (!_kerning.TryGetValue((left, right), out var kerning))
                _kerning.Add((left, right), kerning = ReadKerning(info, left, right) * _emScale);
            return kerning;
        }
    }

    partial void Decode(AssetFile file) => Read(file.Bytes);

    /// <summary>Reads the font from the bytes of a TrueType file.</summary>
    private void Read(byte[] file)
    {
        CheckTables(file);
        if (CreateFont(file, 0) is not { } info)
            throw new InvalidDataException("it isn't a TrueType font");
        _info = info;
        _emScale = stbtt_ScaleForMappingEmToPixels(info, 1);
        _alignedHeights = ReadHeights(info);
        _fileLength = file.Length;
        if (info.gpos != 0)
            _kerningLookups = KerningTable.FindLookups(PositioningTable(info));
        int ascent, descent, gap;
        stbtt_GetFontVMetrics(info, &ascent, &descent, &gap);
        Ascent = ascent * _emScale;
        Descent = descent * _emScale;
        LineHeight = Ascent - Descent + gap * _emScale;
        for (var digit = '0'; digit <= '9'; digit++)
            _digitAdvance = Math.Max(_digitAdvance, AdvanceOf(info, stbtt_FindGlyphIndex(info, digit)));
    }

    /// <summary>
    /// Checks that all tables lie within the file. The font library doesn't check this and would read beyond the end of
    /// a truncated file.
    /// </summary>
    private static void CheckTables(ReadOnlySpan<byte> file)
    {
        const int headerSize = 12;
        const int recordSize = 16;
        var tableCount = file.Length < headerSize ? 0 : BinaryPrimitives.ReadUInt16BigEndian(file[4..]);
        if (tableCount == 0 || file.Length < headerSize + tableCount * recordSize)
            throw new InvalidDataException("it isn't a TrueType font");
        for (var i = 0; i < tableCount; i++)
        {
            var tableRange = file[(headerSize + i * recordSize + 8)..];
            if ((long)BinaryPrimitives.ReadUInt32BigEndian(tableRange)
                + BinaryPrimitives.ReadUInt32BigEndian(tableRange[4..]) > file.Length)
                throw new InvalidDataException("the file is truncated");
        }
    }

    private FontGlyph Read(int character)
    {
        if (_info is not { } info)
            return default;
        var index = stbtt_FindGlyphIndex(info, character);
        return new FontGlyph(this, index, AdvanceOf(info, index), 0);
    }

    private int ReadKerning(stbtt_fontinfo info, int left, int right)
    {
        if (_kerningLookups.Length == 0)
            return info.kern != 0 ? stbtt_GetGlyphKernAdvance(info, left, right) : 0;
        try
        {
            return KerningTable.Find(PositioningTable(info), _kerningLookups, left, right);
        }
        catch (ArgumentOutOfRangeException)
        {
            Log.Error($"the kerning of the font {Name} is broken");
            _kerningLookups = [];
            return 0;
        }
    }

    private ReadOnlySpan<byte> PositioningTable(stbtt_fontinfo info) =>
        new(info.data + info.gpos, _fileLength - info.gpos);

    private float AdvanceOf(stbtt_fontinfo info, int glyph)
    {
        int advance, bearing;
        stbtt_GetGlyphHMetrics(info, glyph, &advance, &bearing);
        return advance * _emScale;
    }
}
