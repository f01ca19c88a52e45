using Movra.Engine.Input;

namespace Movra.Engine.Widgets;

public sealed partial class TextInput
{
    internal void Read(InputState input)
    {
        if (input.IsCommandDown)
        {
            ReadCommands(input);
            if (!input.WasTyped(Key.Left) && !input.WasTyped(Key.Right) && !input.WasTyped(Key.Backspace) && !input.WasTyped(Key.Delete))
                return;
        }
        else if (input.Text.Count > 0)
            Insert(string.Concat(input.Text));
        var word = input.IsCommandDown || input.IsDown(Key.LeftAlt);
        var select = input.IsShiftDown;
        if (input.WasTyped(Key.Backspace))
            Delete(forward: false, word);
        if (input.WasTyped(Key.Delete))
            Delete(forward: true, word);
        if (input.WasTyped(Key.Left))
            MoveCaret(forward: false, word, select);
        if (input.WasTyped(Key.Right))
            MoveCaret(forward: true, word, select);
        if (input.WasTyped(Key.Up))
            MoveLine(1, select);
        if (input.WasTyped(Key.Down))
            MoveLine(-1, select);
        if (input.WasTyped(Key.Home))
            SetCaret(_text.LastIndexOf('\n', Math.Max(0, Caret - 1), Caret > 0 ? Caret : 0) + 1, select);
        if (input.WasTyped(Key.End))
            SetCaret(_text.IndexOf('\n', Caret) is var end and >= 0 ? end : _text.Length, select);
        if (input.WasTyped(Key.Enter) || input.WasTyped(Key.PadEnter))
            Enter();
    }

    private void ReadCommands(InputState input)
    {
        if (input.WasPressed(Key.A))
            SelectAll();
        if (input.WasPressed(Key.C) || input.WasPressed(Key.X))
        {
            if (SelectedText.Length > 0)
                input.Clipboard = SelectedText;
            if (input.WasPressed(Key.X) && SelectedText.Length > 0)
                Insert("");
        }
        if (input.WasTyped(Key.V) && input.Clipboard is { Length: > 0 } pasted)
            Insert(Lines > 1 ? pasted.ReplaceLineEndings("\n") : pasted.ReplaceLineEndings(" "));
    }

    private void Enter()
    {
        if (Lines > 1 && _text.Count(c => c == '\n') < Lines - 1)
        {
            Insert("\n");
            return;
        }
        Submitted?.Invoke(_text);
        if (Lines <= 1)
            PointerEvents.Current.Focused = null;
    }

    private void MoveLine(int up, bool select)
    {
        if (Lines <= 1 || Label is not { } label)
            return;
        var at = label.CaretAt(Caret);
        SetCaret(label.IndexAt(at with { Y = at.Y + label.TextLineHeight * (up + 0.5f) }), select);
    }
}
