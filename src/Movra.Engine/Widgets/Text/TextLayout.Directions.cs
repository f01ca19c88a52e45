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
                MoveSignBeforeConsonant(glyphs[..(i + 1)]);
            if (!IsRightToLeft(glyphs[i].Character))
                continue;
            var end = i + 1;
            for (var j = end; j < glyphs.Length && !IsLeftToRight(glyphs[j].Character); j++)
                if (IsRightToLeft(glyphs[j].Character))
                    end = j + 1;
            Mirror(glyphs[i..end]);
            for (var numberStart = i; numberStart < end; numberStart++)
            {
                var numberEnd = numberStart;
                while (numberEnd < end && IsNumber(glyphs[numberEnd].Character))
                    numberEnd++;
                if (numberEnd > numberStart + 1)
                    Mirror(glyphs[numberStart..numberEnd]);
                numberStart = Math.Max(numberStart, numberEnd - 1);
            }
            i = end - 1;
        }
    }

    /// <summary>
    /// Moves the last glyph, a vowel sign, in front of its consonant. Skips glyphs without a width, which are marks on
    /// the consonant.
    /// </summary>
    private static void MoveSignBeforeConsonant(Span<TextGlyph> glyphs)
    {
        ref var sign = ref glyphs[^1];
        var consonant = glyphs.Length - 2;
        while (consonant > 0 && glyphs[consonant].Advance == 0)
            consonant--;
        sign.X = glyphs[consonant].X;
        foreach (ref var glyph in glyphs[consonant..^1])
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
