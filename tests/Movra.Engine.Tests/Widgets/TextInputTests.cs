/*
 * Edits a text field through simulated typing, key chords and clicks, and checks its text, caret,
 * selection and focus. The constructor clicks into the field, because typed text and keys only
 * reach a focused one. Type and Press pass input to the shared InputState and run frames, in which
 * the field handles it. Tests that need several keys within one frame use InputState directly.
 */
using System.Numerics;
using Movra.Engine.Input;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public class TextInputTests : WidgetTest
{
    private readonly TextInput _input;

    public TextInputTests()
    {
        _input = AddAt<Sprite>(Root.Object, "input", 100, 100, 300, 40).Object.AddComponent<TextInput>();
        Pointer.Click(new Vector2(380, 120));
    }

    /// <summary>
    /// In the keys, ^ stands for Control and + for Shift. Letters without Control feed the input
    /// method: in "N I H A" with five times Backspace, four remove those letters and only the fifth
    /// deletes a character of the text. Enter after "N I H A O" keeps the field focused, so "nihao"
    /// still arrives, whereas after a lone "D" it ends the input and "e" is lost. The repeated ^C
    /// must not count as such letters, or Backspace would not delete the selection. An emoji with
    /// its skin tone is deleted as one character.
    /// </summary>
    [Theory]
    [InlineData("Ana", "Left Left", "m", "Amna")]
    [InlineData("one two", "^Left", "big ", "one big two")]
    [InlineData("one two", "+^Left", "2", "one 2")]
    [InlineData("one two", "^Backspace", "", "one ")]
    [InlineData("abc", "Home Delete End", "d", "bcd")]
    [InlineData("abc", "^A", "", "abc")]
    [InlineData("abc", "^A ^C End ^V", "", "abcabc")]
    [InlineData("abc", "+Left ^X Home ^V", "", "cab")]
    [InlineData("a👍🏽b", "Left Backspace", "", "ab")]
    [InlineData("one two", "^A", "x", "x")]
    [InlineData("one two", "+Home", "x", "x")]
    [InlineData("你好", "N I H A Backspace Backspace Backspace Backspace Backspace", "", "你")]
    [InlineData("好", "N I H A O Enter", "nihao", "好nihao")]
    [InlineData("abc", "D Enter", "e", "abc")]
    [InlineData("abc", "^A ^C ^C ^C ^C Backspace", "", "")]
    public void Keyboard_shortcuts_edit_text_as_on_any_desktop(string typed, string keys, string typedAfterwards,
        string expected)
    {
        InputState.Current.HasInputMethod = true;
        Type(typed);
        foreach (var key in keys.Split(' '))
            Press(key);
        Type(typedAfterwards);

        Assert.Equal(expected, _input.Text);
    }

    [Fact]
    public void Typed_text_is_reported_and_limited_in_length()
    {
        var changes = new List<string>();
        string? submitted = null;
        _input.Handlers.Add(changes.Add);
        _input.Submitted = text => submitted = text;
        (_input.Limit, _input.Kind) = (4, InputKind.Number);

        Type("12a");
        Type("3456");
        Press("Enter");

        // The number field drops the "a", and the limit of 4 cuts off "56". Each typed portion is
        // reported once, with the resulting text.
        Assert.Equal(["12", "1234"], changes);
        Assert.Equal("1234", submitted);
        Assert.False(_input.IsFocused);
        Assert.False(InputState.Current.IsTyping);
        // Enter has taken the focus away, so this must have no effect.
        Type("5");
        Assert.Equal("1234", _input.Text);
    }

    [Fact]
    public void A_password_is_neither_shown_nor_copied()
    {
        _input.Kind = InputKind.Password;
        Type("secret");
        Press("^A");
        Press("^C");

        // The label gets one dot per character, while Text keeps the real password.
        Assert.Equal("••••••", _input.Label!.Text);
        Assert.Equal("", InputState.Current.Clipboard);
        Assert.Equal("secret", _input.Text);
    }

    [Fact]
    public void A_long_text_scrolls_to_keep_the_caret_visible()
    {
        var text = string.Concat(Enumerable.Range(0, 10).Select(i => $"word{i}"));
        Type(text);
        // The 50 characters don't fit into the field, so the label holds only the part around the
        // caret, first the end and after Home the beginning.
        Assert.EndsWith("word9", _input.Label!.Text);
        Assert.True(_input.Label.Text.Length < text.Length);

        Press("Home");
        Assert.StartsWith("word0", _input.Label.Text);

        Host.Run(1);
        // The field starts at 100 and its text 12 further in. Another 44 units are four characters
        // of 11, so the caret lands behind "word".
        Pointer.Click(new Vector2(100 + 12 + 44, 120));
        Assert.Equal(4, _input.Caret);
    }

    [Fact]
    public void All_keys_pressed_within_one_long_frame_count()
    {
        Type("one");
        var input = InputState.Current;
        // Both presses happen before a single frame and must both count, taking the caret from 3
        // to 1.
        for (var i = 0; i < 2; i++)
        {
            input.Press(Key.Left);
            input.Release(Key.Left);
        }
        Host.RunFrame(0.2f);
        Assert.Equal(1, _input.Caret);

        input.Press(Key.LeftControl);
        Host.RunFrame(0.2f);
        // Control is released before A goes down, but within the same long frame, and must still
        // make this a select-all.
        input.Release(Key.LeftControl);
        input.Press(Key.A);
        Host.RunFrame(0.2f);
        Assert.Equal(0..3, _input.Selection);
    }

    [Fact]
    public void Caret_moves_between_lines_that_are_out_of_view()
    {
        (_input.Lines, _input.Text) = (4, "a\nb\nc\nd");
        // Goes to the start of the whole text, so three times Down leads to the start of the
        // fourth line, in front of the "d".
        Press("^Home");
        Press("Down");
        Press("Down");
        Press("Down");
        Type("!");
        Assert.Equal("a\nb\nc\n!d", _input.Text);
        Assert.True(_input.IsEdited);
    }

    [Fact]
    public void Tab_moves_between_the_inputs_of_a_form()
    {
        // The field from the constructor is outside this form, so Tab has to go back and forth
        // between the two inputs in it.
        var form = AddAt<Sprite>(Root.Object, "form", 0, 200, 600, 400).Object;
        var (first, second) = (Add("first"), Add("second"));
        first.Focus();
        Press("Tab");
        Assert.True(second.IsFocused);
        Press("+Tab");
        Assert.True(first.IsFocused);

        TextInput Add(string name) => AddAt<Sprite>(form, name, 0, 0, 300, 40).Object.AddComponent<TextInput>();
    }

    private void Type(string text)
    {
        InputState.Current.Type(text);
        Host.RunFrame(0.02f);
    }

    /// <summary>
    /// Presses a key such as "+^Left", with modifiers in any order before the key's name. They go
    /// down first and are held during the frame that handles the key. The frame after the release
    /// lets the same key count as a new press next time.
    /// </summary>
    private void Press(string chord)
    {
        var input = InputState.Current;
        var (shift, command) = (chord.Contains('+'), chord.Contains('^'));
        var key = Enum.Parse<Key>(chord.TrimStart('+', '^'));
        if (shift)
            input.Press(Key.LeftShift);
        if (command)
            input.Press(Key.LeftControl);
        input.Press(key);
        Host.RunFrame(0.02f);
        input.Release(key);
        input.Release(Key.LeftShift);
        input.Release(Key.LeftControl);
        Host.RunFrame(0.02f);
    }
}
