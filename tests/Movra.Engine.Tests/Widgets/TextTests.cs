using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public class TextTests : WidgetTest
{
    /// <summary>
    /// A [-] closes the innermost open tag, so the nested colours in the second row need two of
    /// them. Brackets that hold no known tag stay visible, and a tag that is never closed must not
    /// swallow the text behind it.
    /// </summary>
    [Theory]
    [InlineData("[FF0000]red[-] plain", "red plain")]
    [InlineData("[ff0000]a[00FF00]b[-]c[-][-]d", "abcd")]
    [InlineData("[u]link[/u] [B]bold[/b] [s]old[/s]", "link bold old")]
    [InlineData("[url='event:GO,1,2']go[-] on", "go on")]
    [InlineData("[Wolf] Ana [] [1/2] [", "[Wolf] Ana [] [1/2] [")]
    [InlineData("left open [00FF00]here", "left open here")]
    public void Markup_is_hidden_and_other_brackets_are_shown(string text, string visibleText)
    {
        var label = Add<Label>();
        label.Text = text;

        Assert.Equal(visibleText, Markup.Strip(text));
        Assert.Equal(visibleText.Length, label.LetterCount);
        Assert.Equal((int)MathF.Ceiling(visibleText.Length * 11 - 0.01f), label.Width);
    }

    [Fact]
    public void A_name_that_looks_like_markup_can_be_shown()
    {
        // Six hex digits in brackets form a colour tag, so the unescaped name would vanish.
        // Escaping adds U+2060, which takes no width: the eight visible letters still give 8 * 11
        // = 88.
        var name = Markup.Escape("[FACADE]");

        Assert.Equal("[FACADE]", Markup.Strip(name).Replace("\u2060", ""));
        var label = Add<Label>();
        label.Text = name;
        Assert.Equal(88, label.Width);
    }

    /// <summary>
    /// At width 60 a line holds five letters (55), so "unbreakable" is cut into 5 + 5 + 1. The row
    /// with U+2060 would need only two lines, "ab [" and "cd] e", if a break were allowed at that
    /// character. An empty line counts as a line too.
    /// </summary>
    [Theory]
    [InlineData("one two three", 60, 3)]
    [InlineData("one two three", 80, 2)]
    [InlineData("unbreakable", 60, 3)]
    [InlineData("ab [\u2060cd] e", 60, 3)]
    [InlineData("a\n\nb", 60, 3)]
    [InlineData("城堡升级，木头不够", 80, 3)]
    [InlineData("城堡升级，", 80, 2)]
    public void Lines_break_between_words_and_ideographs(string text, int width, int lines)
    {
        var label = Add<Label>();
        label.Overflow = LabelOverflow.ResizeHeight;
        label.Width = width;
        label.Text = text;

        Assert.Equal((int)MathF.Ceiling(lines * 27.2f), label.Height);
    }

    /// <summary>
    /// Four ideographs fit into 80 units. Five are split 3 + 2 instead of 4 + 1, so the widest line
    /// is 60. A closing full stop doesn't count as company, but a lone ideograph after an explicit
    /// line break is accepted.
    /// </summary>
    [Theory]
    [InlineData("城堡升级了", 60)]
    [InlineData("城堡升级了。\n好", 60)]
    [InlineData("城堡升级完成。", 80)]
    public void No_ideograph_is_left_alone_on_the_last_line(string text, int widestLine)
    {
        var label = Add<Label>();
        (label.Overflow, label.Width, label.Text) = (LabelOverflow.ResizeHeight, 80, text);

        Assert.Equal(widestLine, label.TextSize.X);
    }

    [Fact]
    public void A_single_line_shrinks_to_fit_between_its_edges()
    {
        var box = Add<Widget>();
        (box.Width, box.Height) = (100, 40);
        // The two edges leave 100 - 5 - 5 = 90 units, while the text needs 9 * 11 = 99 at full
        // size.
        var label = Add<Label>(box.Object);
        (label.Left, label.Right, label.SingleLine, label.Text) = (5, 5, true, "Resources");

        Assert.InRange(label.TextSize.X, 80, 90);
    }

    [Fact]
    public void Text_shrinks_to_fit()
    {
        var label = Add<Label>();
        (label.Overflow, label.Width, label.Height) = (LabelOverflow.ShrinkContent, 100, 28);
        label.Text = "Resources";
        Assert.Equal(99, label.TextSize.X, 0.5f);

        // Sixteen letters need 176 units, so the font must shrink. The box itself has to keep its
        // 100 x 28.
        label.Text = "Resources of all";

        Assert.InRange(label.TextSize.X, 80, 100);
        Assert.InRange(label.TextSize.Y, 10, 28);
        Assert.Equal((100, 28), (label.Width, label.Height));
    }

    /// <summary>
    /// The text area is 90 - 5 - 5 = 80 wide. One line takes 28 units even if the template says 40.
    /// Two lines need 55: a template height of 52 is stretched to that, whereas 40 stays and the
    /// text shrinks.
    /// </summary>
    [Theory]
    [InlineData("one", 40, 28)]
    [InlineData("one two three", 40, 40)]
    [InlineData("one two three", 52, 55)]
    [InlineData("one two three four five six", 52, 55)]
    public void Text_between_two_edges_stays_within_the_height_in_its_template(string text, int templateHeight,
        int height)
    {
        var template = AssetStore.Current.Templates.Parse(
            "note", $"""<label text="{text}" left="5" right="5" height="{templateHeight}"/>""", []);
        var box = Add<Widget>();
        box.Width = 90;
        var label = template.Instantiate(box.Object);

        // A clone must get the same layout as the label it was made from.
        foreach (var instance in (Label[])[label.Need<Label>(), label.Clone(box.Object).Need<Label>()])
        {
            Assert.Equal((80, height), (instance.Width, instance.Height));
            Assert.InRange(instance.TextSize.Y, 20, height + 0.5f);
        }
    }

    /// <summary>
    /// Twelve letters fit into 100 units only at a font size of about 15 or less. At height 42
    /// there is room for two such lines, "Resources of" and "all the rea…", and the space between
    /// them counts as the 25th letter. In the last row the first line is kept although it is higher
    /// than the box.
    /// </summary>
    [Theory]
    [InlineData("Resources of all the realm", 28, false, "Resources o…")]
    [InlineData("Resources of all the realm", 60, true, "Resources o…")]
    [InlineData("Resources of all the realm and beyond", 42, false, "Resources of all the rea…")]
    [InlineData("one\ntwo", 10, false, "one…")]
    public void Text_that_does_not_fit_at_the_minimum_size_is_truncated(string text, int height, bool singleLine,
        string visibleText)
    {
        var label = Add<Label>();
        (label.Overflow, label.Width, label.Height, label.SingleLine) =
            (LabelOverflow.ShrinkContent, 100, height, singleLine);
        label.Text = text;

        Assert.Equal(visibleText.Length, label.LetterCount);
        Assert.InRange(label.TextSize.X, 30, 100);
    }

    /// <summary>
    /// Colourful inputs go to the ink with the nearest hue. Greys go to the plain or the muted ink,
    /// and lightness alone doesn't decide: 636363 and FFFFFF both become plain, but A6A7A6 becomes
    /// muted.
    /// </summary>
    [Theory]
    [InlineData("FF0000", "C23A2B")]
    [InlineData("DA6070", "C23A2B")]
    [InlineData("00FF00", "3C8A2C")]
    [InlineData("9826AA", "6B3AA0")]
    [InlineData("FFFFFF", "4A3420")]
    [InlineData("636363", "4A3420")]
    [InlineData("A6A7A6", "7C5A34")]
    [InlineData("7C5A34", "7C5A34")]
    public void A_colour_is_replaced_by_the_most_similar_text_colour_for_its_background(string original,
        string replacement)
    {
        var theme = Theme.Parse("""
            <theme>
              <inks ground="FFFFFF" plain="4A3420" muted="7C5A34" hues="3C8A2C, C23A2B, 6B3AA0"/>
            </theme>
            """, []);

        Assert.True(Color.TryParseHex(original, out var color));
        Assert.Equal(replacement, theme.InksOn(Color.White)!.NearestTo(color).ToHex());
    }

    [Fact]
    public void Links_are_found_at_the_position_of_their_letters()
    {
        var label = Add<Label>();
        label.Text = "go [url='event:A']here[-] or [url='event:B'][00FF00]there[-][/url] now";

        // Positions count visible letters from the label's left edge. "here" covers letters 3 to 6
        // and "there" 11 to 15, so 1 and 18 lie in plain text.
        Assert.Equal("'event:A'", LinkAt(4.5f));
        Assert.Equal("'event:B'", LinkAt(13));
        Assert.Null(LinkAt(1));
        Assert.Null(LinkAt(18));

        string? LinkAt(float letter) => label.LinkAt(label.Transform.TransformPoint(new Vector3(letter * 11, 0, 0)));
    }

    [Fact]
    public void Emoji_replace_their_letters_in_the_text()
    {
        Label.DefaultEmoji = new Smileys();
        var label = Add<Label>();

        label.Text = "hi :) and :)";
        // Each emoji counts as one letter, which makes ten, and is 24 wide instead of 11. The
        // first centre is at 3 * 11 + 12 = 45, the second at 33 + 24 + 5 * 11 + 12 = 124.
        Assert.Equal((10 - 2) * 11 + 2 * 24, label.Width);
        Assert.Equal([45, 124], FindEmojiPositions());

        label.Text = ":)";
        label.UpdateLayout();
        Assert.Equal([12], FindEmojiPositions());

        label.Overflow = LabelOverflow.ShrinkContent;
        label.Text = "hi";
        Assert.Equal(2, label.LetterCount);
        Assert.Empty(FindEmojiPositions());

        // Only active children count, so an emoji object that is merely switched off after a text
        // change is not reported.
        IEnumerable<float> FindEmojiPositions() =>
            label.Object.Children.Where(c => c.ActiveSelf).Select(c => c.Transform.LocalPosition.X);
    }

    private sealed class Smileys : IEmojiProvider
    {
        private static readonly EmojiSymbol s_smile = new(":)", "smile");

        /// <summary>
        /// Matches only at the given offset, not further on. An offset at the end of the text
        /// leaves an empty span and gives null.
        /// </summary>
        public EmojiSymbol? MatchEmoji(string text, int offset) =>
            text.AsSpan(offset).StartsWith(s_smile.Sequence) ? s_smile : null;
    }
}
