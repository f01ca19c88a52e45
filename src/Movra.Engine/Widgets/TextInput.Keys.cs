using Movra.Engine.Input;

namespace Movra.Engine.Widgets;

public sealed partial class TextInput
{
    internal void HandleInput(InputState input)
    {
        // Keys that are pressed together with Control are commands. If letters were typed in the same frame, Control
        // had already been released.
        var isCommand = input.IsCommandDown && input.Text.Count == 0;
        if (input.Text.Count > 0)
            Insert(string.Concat(input.Text));
        for (var i = 0; i < input.TypedKeys.Count && IsFocused; i++)
            if (isCommand)
                HandleCommand(input, input.TypedKeys[i]);
            else
                HandleKey(input.TypedKeys[i], word: input.IsDown(Key.LeftAlt), input.IsShiftDown);
    }

    private void HandleCommand(InputState input, Key key)
    {
        switch (key)
        {
            case Key.A:
                SelectAll();
                break;
            case Key.C or Key.X when SelectedText.Length > 0:
                input.Clipboard = SelectedText;
                if (key == Key.X)
                    Insert("");
                break;
            case Key.V:
                Paste(input.Clipboard ?? "");
                break;
            case Key.Home or Key.End:
                SetCaret(key == Key.End ? _text.Length : 0, input.IsShiftDown);
                break;
            case Key.Left or Key.Right or Key.Backspace or Key.Delete:
                HandleKey(key, word: true, input.IsShiftDown);
                break;
        }
    }

    private void HandleKey(Key key, bool word, bool select)
    {
        switch (key)
        {
            case Key.Backspace or Key.Delete:
                Delete(forward: key == Key.Delete, word);
                break;
            case Key.Left or Key.Right:
                MoveCaret(forward: key == Key.Right, word, select);
                break;
            case Key.Up or Key.Down:
                MoveLine(key == Key.Up ? 1 : -1, select);
                break;
            case Key.Home or Key.End:
                var line = Lines > 1 && Label is { } label && _text.Length > 0
                    ? label.FindLineRange(Caret)
                    : (Start: 0, End: _text.Length);
                SetCaret(key == Key.Home ? line.Start : line.End, select);
                break;
            case Key.Tab:
                FocusNext(back: select);
                break;
            case Key.Enter or Key.NumpadEnter:
                HandleEnter();
                break;
        }
    }

    /// <summary>
    /// Inserts text from the clipboard without line breaks at its end, which are often copied along from documents and
    /// tables.
    /// </summary>
    private void Paste(string text)
    {
        text = text.TrimEnd('\r', '\n').Replace('\t', ' ');
        if (text.Length > 0)
            Insert(text.ReplaceLineEndings(Lines > 1 ? "\n" : " "));
    }

    private void HandleEnter()
    {
        if (Lines > 1 && _text.Count(c => c == '\n') < Lines - 1)
        {
            Insert("\n");
            return;
        }
        if (Submitted is null && FocusNext(back: false))
            return;
        // Removes the focus before the handler runs: the handler may focus an input again, and a second Enter must not
        // submit twice.
        if (Lines <= 1 && _text.Length > 0)
            PointerEvents.Current.Focused = null;
        Submitted?.Invoke(_text);
    }

    private void MoveLine(int linesUp, bool select)
    {
        if (Lines <= 1 || _text.Length == 0 || Label is not { } label)
            return;
        var caretPosition = label.GetCaretPosition(Caret);
        SetCaret(label.IndexAt(caretPosition with { Y = caretPosition.Y + label.TextLineHeight * (linesUp + 0.5f) }),
            select);
    }

    /// <summary>
    /// Moves the focus to the next or previous input, within the nearest parent object that contains several. Returns
    /// false if there is no other input.
    /// </summary>
    private bool FocusNext(bool back)
    {
        for (var o = Object.Parent; o != null && o.GetComponent<UIRoot>() is null; o = o.Parent)
        {
            var inputs = o.GetComponentsInChildren<TextInput>(includeInactive: false)
                .Where(input => input.IsRunning).ToList();
            if (inputs.Count < 2)
                continue;
            var next = inputs[(inputs.IndexOf(this) + (back ? inputs.Count - 1 : 1)) % inputs.Count];
            next.Focus();
            next.SelectAll();
            return true;
        }
        return false;
    }
}
