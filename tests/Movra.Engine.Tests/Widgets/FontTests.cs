/*
 * Judges how texts are laid out from the outside, by measuring labels. Most tests compare widths
 * from WidthOf, since kerning, joined letters and fallback fonts show in the width of a text. The
 * order of letters is found by asking a label for the link at each position.
 */
using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Tests.Assets;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

/// <summary>Tests texts in the fonts that ship with the game.</summary>
public class FontTests : HostTest
{
    [Theory]
    [InlineData("fonts/default_font")]
    [InlineData("fonts/title")]
    public void Tabular_digits_have_equal_widths_and_letter_pairs_are_kerned(string font)
    {
        // Ten equal digits and ten different ones can only be equally wide if all digits are.
        Assert.Equal(
            WidthOf(font, "1111111111", isTabular: true), WidthOf(font, "0123456789", isTabular: true), 0.01f);
        // Both sides contain three of each letter, so the difference of more than 5 comes from
        // moving A and V together.
        Assert.True(WidthOf(font, "AVAVAV") < WidthOf(font, "AAA") + WidthOf(font, "VVV") - 5);
    }

    [Fact]
    public void Digits_are_only_as_wide_as_needed_unless_they_are_tabular() =>
        Assert.True(WidthOf("fonts/title", "11") < 0.7f * WidthOf("fonts/title", "11", isTabular: true));

    /// <summary>
    /// The texts use letters that the first font lacks, so they must measure exactly as in the font
    /// that supplies them.
    /// </summary>
    [Theory]
    [InlineData("fonts/title", "Жи", "fonts/default_font")]
    [InlineData("fonts/title", "محمد", "fonts/arabic")]
    [InlineData("fonts/title", "דוד", "fonts/hebrew")]
    [InlineData("fonts/bold", "이순신", "fonts/korean")]
    [InlineData("fonts/default_font", "สมชาย", "fonts/thai")]
    public void Missing_letters_come_from_another_font(string font, string text, string fallbackFont) =>
        Assert.Equal(WidthOf(fallbackFont, text), WidthOf(font, text));

    /// <summary>
    /// Joined forms are narrower than the same letters measured one by one, so the whole word must
    /// stay below 80 percent of their sum.
    /// </summary>
    [Fact]
    public void Arabic_letters_join() => Assert.True(
        WidthOf("fonts/arabic", "بيت") < 0.8f * "بيت".Sum(letter => WidthOf("fonts/arabic", $"{letter}")));

    /// <summary>
    /// Right-to-left runs appear reversed while numbers inside them keep their order, as with 12 in
    /// the first row. In the last row the vowel sign is written after its consonant but displayed
    /// before it.
    /// </summary>
    [Theory]
    [InlineData("Aب12م", "Aم12ب")]
    [InlineData("Aדוד5ל", "Aל5דוד")]
    [InlineData("रवि", "रिव")]
    public void Letters_have_the_order_that_their_script_requires(string written, string displayed)
    {
        var label = new SceneObject().AddComponent<Label>();
        (label.FontSize, label.Text) = (40, string.Concat(written.Select((letter, i) => $"[url={i}]{letter}[-]")));

        // Each letter is a link whose name is its index, so scanning from left to right gives the
        // indices in displayed order. Distinct drops the repeats from letters wider than one unit,
        // while equal letters stay apart by their index. Only the first digit is read, so a text
        // may have ten letters at most.
        var order = Enumerable.Range(0, label.Width).Select(x => label.LinkAt(new Vector3(x, 0, 0)))
            .Where(link => link != null).Distinct().Select(link => written[link![0] - '0']);

        Assert.Equal(displayed, string.Concat(order));
    }

    [Fact]
    public void A_truncated_font_file_is_reported_once_and_texts_still_have_a_size()
    {
        var source = new MemorySource();
        // Keeps only the first 300,000 bytes. The source is mounted on top of the present ones, so
        // its damaged copy is the one that gets loaded.
        source.Add("fonts/default_font.ttf", AssetStore.Current.Read("fonts/default_font.ttf")![..300_000]);
        AssetStore.Current.Mount(source);

        var label = new SceneObject().AddComponent<Label>();
        label.Text = "still here";

        Assert.True(label.Width > 50);
        // Measuring needs the font repeatedly, but the damage may be logged only once.
        Assert.Single(Logged, l => l.Text.Contains("fonts/default_font"));
    }

    /// <summary>
    /// Uses the same size of 40 for each label, so that widths can be compared and fixed limits
    /// such as 5 keep their meaning.
    /// </summary>
    private static float WidthOf(string font, string text, bool isTabular = false)
    {
        var label = new SceneObject().AddComponent<Label>();
        (label.Font, label.FontSize, label.Text) = (AssetStore.Current.Load<Font>(font), 40, text);
        label.TabularDigits = isTabular;
        return label.TextSize.X;
    }
}
