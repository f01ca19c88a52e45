using System.Text;

namespace Movra.Engine.Widgets;

internal sealed partial class TextLayout
{
    /// <summary>The Hindi vowel sign for a short i. It is written after its consonant but shown before it.</summary>
    private const int ShortI = 0x093f;

    /// <summary>Whether a letter belongs to a script that is read from right to left.</summary>
    public static bool IsRightToLeft(int character) =>
        character is (>= 0x0590 and <= 0x08ff) or (>= 0xfb1d and <= 0xfdff) or (>= 0xfe70 and <= 0xfefc)
        && !IsNumber(character);

    /// <summary>
    /// Puts the letters of right-to-left words in their visible order, including the spaces between the words. Numbers
    /// in between stay left to right.
    /// </summary>
    private void ReorderLine(in TextLine line)
    {
        var glyphs = Glyphs[line.First..line.End];
        for (var i = 0; i < glyphs.Length; i++)
        {
            if (glyphs[i].Character == ShortI && i > 0)
                MoveBefore(glyphs[..(i + 1)]);
            if (!IsRightToLeft(glyphs[i].Character))
                continue;
            var end = i + 1;
            for (var j = end; j < glyphs.Length && !IsLeftToRight(glyphs[j].Character); j++)
                if (IsRightToLeft(glyphs[j].Character))
                    end = j + 1;
            Mirror(glyphs[i..end]);
            for (var number = i; number < end; number++)
            {
                var last = number;
                while (last < end && IsNumber(glyphs[last].Character))
                    last++;
                if (last > number + 1)
                    Mirror(glyphs[number..last]);
                number = Math.Max(number, last - 1);
            }
            i = end - 1;
        }
    }

    /// <summary>
    /// Moves the last glyph in front of the letter that it belongs to. Glyphs without a width are marks on that letter.
    /// </summary>
    private static void MoveBefore(Span<TextGlyph> glyphs)
    {
        ref var sign = ref glyphs[^1];
        var letter = glyphs.Length - 2;
        while (letter > 0 && glyphs[letter].Advance == 0)
            letter--;
        sign.X = glyphs[letter].X;
        foreach (ref var glyph in glyphs[letter..^1])
            glyph.X += sign.Advance;
    }

    private static void Mirror(Span<TextGlyph> glyphs)
    {
        var (first, last) = (glyphs[0], glyphs[^1]);
        var sum = Math.Min(first.X, last.X) + Math.Max(first.X + first.Advance, last.X + last.Advance);
        foreach (ref var glyph in glyphs)
            glyph.X = sum - glyph.X - glyph.Advance;
    }

    private static bool IsNumber(int character) =>
        Rune.TryCreate(character, out var rune) && Rune.IsDigit(rune);

    private static bool IsLeftToRight(int character) =>
        Rune.TryCreate(character, out var rune) && Rune.IsLetter(rune) && !IsRightToLeft(character);
}
