using System.Runtime.InteropServices;
using System.Text;

namespace Movra.Engine.Widgets;

/// <summary>
/// Arranges the letters of a text in lines. It reuses its lists, so that repeated layouts allocate no memory.
/// </summary>
internal sealed partial class TextLayout
{
    private readonly List<TextGlyph> _glyphs = [];
    private readonly List<TextLine> _lines = [];
    private readonly List<string> _links = [];
    private TextFormat _format;
    private bool _needsReordering;

    public Span<TextGlyph> Glyphs => CollectionsMarshal.AsSpan(_glyphs);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(_lines);

    /// <summary>The targets of the text's links. <see cref="TextGlyph.Link"/> counts them from 1.</summary>
    public IReadOnlyList<string> Links => _links;

    public float Width { get; private set; }

    public float Height { get; private set; }

    public float LineHeight { get; private set; }

    /// <summary>The distance from a line's upper edge down to its baseline.</summary>
    public float Baseline { get; private set; }

    /// <summary>Whether a word was cut because it is longer than a line.</summary>
    public bool HasCutWords { get; private set; }

    /// <summary>Whether the end of the text has been replaced with an ellipsis.</summary>
    public bool IsTruncated { get; private set; }

    public void Arrange(string text, in TextFormat format)
    {
        _format = format;
        _glyphs.Clear();
        _lines.Clear();
        _links.Clear();
        Width = 0;
        (HasCutWords, IsTruncated, _needsReordering) = (false, false, false);
        var fontSet = FontSet.Current;
        var font = format.Font != null ? format.Font : format.Bold && fontSet.Bold != null
            ? fontSet.Bold : fontSet.Regular;
        LineHeight = (font?.LineHeight ?? 1.36f) * format.Size + format.LineSpacing;
        Baseline = (font?.Ascent ?? 1.07f) * format.Size + format.LineSpacing / 2;
        // If the chosen font has no Chinese characters, a text that contains some is shown entirely in the default
        // font. Otherwise its digits and Latin letters wouldn't match the Chinese ones.
        if (font?.Find('一') is null && text.AsSpan().ContainsAnyInRange('\u4e00', '\u9fff'))
            _format = format with { Font = null };
        ReadText(text, fontSet);
        BreakLines();
        if (format.MaxLines > 0 && _lines.Count > format.MaxLines)
            Truncate(fontSet);
        if (_needsReordering)
            foreach (var line in Lines)
                ReorderLine(line);
        Height = Math.Max(1, _lines.Count) * LineHeight;
    }

    private void ReadText(string text, FontSet fontSet)
    {
        var style = new TextGlyph { Scale = 1, Bold = _format.Bold };
        for (var i = 0; i < text.Length;)
        {
            if (_format.HasMarkup && text[i] == '[' && Markup.TryRead(text, i, out var tag))
            {
                ApplyTag(tag, ref style);
                i += tag.Length;
                continue;
            }
            var glyph = style;
            glyph.SourceIndex = i;
            if (_format.Emoji?.MatchEmoji(text, i) is { Sequence.Length: > 0 } symbol)
            {
                glyph.Emoji = symbol;
                glyph.SourceLength = symbol.Sequence.Length;
                glyph.Character = 0xfffc;
                glyph.Advance = _format.Size * 1.2f;
            }
            else
            {
                Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out glyph.SourceLength);
                glyph.Character = rune.Value;
                if (IsVisible(rune.Value))
                {
                    var character = rune.Value == '\t' ? ' ' : rune.Value;
                    if (IsRightToLeft(character))
                    {
                        _needsReordering = true;
                        character = ArabicShaping.FindForm(text, i, ref glyph.SourceLength);
                    }
                    _needsReordering |= character == ShortI;
                    glyph.Shape = fontSet.Find(_format.Font, glyph.Bold, character);
                    if (_format.TabularDigits && IsDigit(rune.Value) && glyph.Shape.Font is { } font)
                        glyph.Shape = font.ToTabular(glyph.Shape);
                    glyph.Advance = glyph.Shape.Advance * _format.Size * glyph.Scale + _format.LetterSpacing;
                }
            }
            _glyphs.Add(glyph);
            i += glyph.SourceLength;
        }
        _outerStyles.Clear();
    }

    private static bool IsVisible(int character) =>
        character is not ('\n' or '\r' or 0x200b or 0x2060 or 0xfeff or 0x200d) and not (>= 0xfe00 and <= 0xfe0f);
}
