/*
 * Splits the glyphs that ReadText has measured into lines and sets the X and Line of each.
 * BreakLines calls EndLine for every finished line, which also widens Width; if there are more
 * than MaxLines, Truncate then lays out the last allowed line again. Both work in source order, so
 * Arrange lets ReorderLine mirror right-to-left words only afterwards.
 */
namespace Movra.Engine.Widgets;

internal sealed partial class TextLayout
{
    private const string NeverFirst = ",.!?;:%)]}»›”’、。，．！？；：％）］｝〉》」』】〕…—ー々";
    // The last character is the word joiner that Markup.Escape adds after brackets.
    private const string NeverLast = "([{«‹“‘（［｛〈《「『【〔\u2060";

    /// <summary>
    /// Fills each line as far as possible; breakAt is the last permitted break in it. With a
    /// MaxWidth of 40 and glyphs 10 wide, the d of "ab cd" would end at 50, so the line ends before
    /// c with a width of 20, and c and d move to 0 and 10.
    /// </summary>
    private void BreakLines()
    {
        var glyphs = Glyphs;
        // The tolerance keeps rounding errors from breaking a line that is exactly as wide as the
        // limit.
        var limit = _format.MaxWidth > 0 ? _format.MaxWidth + 0.01f : float.MaxValue;
        var first = 0;
        var breakAt = 0;
        var x = 0f;
        for (var i = 0; i < glyphs.Length; i++)
        {
            ref var glyph = ref glyphs[i];
            if (glyph.Character == '\n')
            {
                glyph.X = x;
                EndLine(first, i + 1);
                first = breakAt = i + 1;
                x = 0;
                continue;
            }
            if (i > first && MayBreak(glyphs[i - 1].Character, glyph.Character) && !IsLastIdeograph(glyphs[i..]))
                breakAt = i;
            if (i > first)
                x += Kerning(glyphs[i - 1], glyph);
            // Blanks may pass the limit, since EndLine leaves trailing ones out of the width. A
            // first glyph wider than the limit stays, so that no line ends empty here.
            if (x + glyph.Advance > limit && i > first && !IsBlank(glyph.Character))
            {
                // Breaks the line before the current word, or within the word if it is longer than a whole line.
                var nextFirst = breakAt > first ? breakAt : i;
                // Label rejects a font size at which this is set, so it tries smaller letters
                // before it accepts a cut word.
                HasCutWords |= breakAt <= first;
                EndLine(first, nextFirst);
                x = 0;
                for (var j = nextFirst; j < i; j++)
                {
                    if (j > nextFirst)
                        x += Kerning(glyphs[j - 1], glyphs[j]);
                    glyphs[j].X = x;
                    x += glyphs[j].Advance;
                }
                if (i > nextFirst)
                    x += Kerning(glyphs[i - 1], glyph);
                first = breakAt = nextFirst;
            }
            glyph.X = x;
            x += glyph.Advance;
        }
        EndLine(first, glyphs.Length);
    }

    /// <summary>Removes the lines beyond the maximum and ends the last remaining one with an ellipsis.</summary>
    private void Truncate(FontSet fontSet)
    {
        IsTruncated = true;
        var first = _lines[_format.MaxLines - 1].First;
        _lines.RemoveRange(_format.MaxLines - 1, _lines.Count - _format.MaxLines + 1);
        var glyphs = Glyphs;
        var ellipsis = glyphs[first] with { Character = '…', Emoji = null,
            Shape = fontSet.Find(_format.Font, glyphs[first].Bold, '…') };
        ellipsis.Advance = ellipsis.Shape.Advance * _format.Size * ellipsis.Scale;
        var end = first;
        var x = 0f;
        ellipsis.X = 0;
        // Continues up to the paragraph's end and remembers the last letter after which the
        // ellipsis still fits. If there is none, the ellipsis stands alone at 0.
        for (var i = first; i < glyphs.Length && glyphs[i].Character != '\n'; i++)
        {
            glyphs[i].X = x + (i > first ? Kerning(glyphs[i - 1], glyphs[i]) : 0);
            x = glyphs[i].X + glyphs[i].Advance;
            if (x + ellipsis.Advance > _format.MaxWidth)
                break;
            if (!IsBlank(glyphs[i].Character))
                (end, ellipsis.X, ellipsis.Color, ellipsis.HasColor) = (i + 1, x, glyphs[i].Color, glyphs[i].HasColor);
        }
        _glyphs.RemoveRange(end, _glyphs.Count - end);
        _glyphs.Add(ellipsis);
        // Width still covers the removed lines, so it is built again from the remaining ones.
        Width = 0;
        foreach (var line in _lines)
            Width = Math.Max(Width, line.Width);
        EndLine(first, _glyphs.Count);
    }

    private void EndLine(int first, int end)
    {
        var glyphs = Glyphs;
        var visibleEnd = end;
        while (visibleEnd > first && IsBlank(glyphs[visibleEnd - 1].Character))
            visibleEnd--;
        // ReadText adds the letter spacing to a letter's advance, but behind the last one it isn't
        // part of the visible width.
        var width = visibleEnd > first
            ? glyphs[visibleEnd - 1].X + glyphs[visibleEnd - 1].Advance - _format.LetterSpacing : 0;
        for (var i = first; i < end; i++)
            glyphs[i].Line = _lines.Count;
        _lines.Add(new TextLine(first, end, width));
        Width = Math.Max(Width, width);
    }

    /// <summary>
    /// Pairs of digits get no kerning, which would make tabular digits unequally spaced.
    /// </summary>
    private float Kerning(in TextGlyph left, in TextGlyph right) =>
        left.Shape.Font is { } font && ReferenceEquals(font, right.Shape.Font)
            && !(IsDigit(left.Character) && IsDigit(right.Character))
            ? font.GetKerning(left.Shape.Index, right.Shape.Index) * _format.Size * right.Scale
            : 0;

    private static bool MayBreak(int left, int right)
    {
        if (IsBlank(right))
            return false;
        if (IsBlank(left) || left == 0x200b)
            return true;
        // A line can end after the slash in "and/or", but "1/2" and "-5" stay whole.
        if (left is '-' or '/')
            return !IsDigit(right);
        if (!Ideographs.Contains(left) && !Ideographs.Contains(right))
            return false;
        return !IsClosing(right) && !(left < 0xffff && NeverLast.Contains((char)left));
    }

    /// <summary>
    /// Whether the rest of the paragraph is a single ideograph with its closing punctuation. No line is broken before
    /// it, so that it doesn't stand alone.
    /// </summary>
    private static bool IsLastIdeograph(ReadOnlySpan<TextGlyph> rest)
    {
        if (!Ideographs.Contains(rest[0].Character))
            return false;
        // In "天地。" no break is allowed before 地, so if it doesn't fit, an earlier break is used.
        var end = 1;
        while (end < rest.Length && IsClosing(rest[end].Character))
            end++;
        return end == rest.Length || rest[end].Character == '\n';
    }

    /// <summary>
    /// The cast keeps only the low 16 bits, so without the range check 0x13001 would pass for the
    /// comma 0x3001.
    /// </summary>
    private static bool IsClosing(int c) => c < 0xffff && NeverFirst.Contains((char)c);

    private static bool IsBlank(int c) => c is ' ' or '\t' or '\n' or '\r' or 0x3000;

    private static bool IsDigit(int c) => c is >= '0' and <= '9';
}
