using System.Globalization;

namespace Movra.Engine.Widgets;

public sealed partial class TextInput
{
    private int _anchor;

    /// <summary>Replaces the selection with a text, as if the player had typed it.</summary>
    public void Insert(string text)
    {
        var (from, to) = (Selection.Start.Value, Selection.End.Value);
        var maxLength = Limit > 0 ? Math.Max(0, Limit - (_text.Length - (to - from))) : int.MaxValue;
        var accepted = Filter(text);
        var remainingBreaks = Lines - 1 - _text.AsSpan(..from).Count('\n') - _text.AsSpan(to).Count('\n');
        if (accepted.AsSpan().Count('\n') > remainingBreaks)
            accepted = string.Concat(accepted.Select(c => c == '\n' && --remainingBreaks < 0 ? ' ' : c));
        // If the result is too long, only the new part is cut.
        while (accepted.Length > maxLength)
            accepted = accepted[..^LastElementLength(accepted)];
        SetText(_text[..from] + accepted + _text[to..], from + accepted.Length);
    }

    /// <summary>
    /// Deletes the selection. If nothing is selected, deletes the letter or word after the caret or, if <paramref
    /// name="forward"/> is false, before it.
    /// </summary>
    public void Delete(bool forward, bool word = false)
    {
        if (Caret == _anchor)
            Caret = word ? FindWordEdge(Caret, forward) : FindNextIndex(Caret, forward);
        var (from, to) = (Selection.Start.Value, Selection.End.Value);
        SetText(_text[..from] + _text[to..], from);
    }

    /// <summary>
    /// Moves the caret by a letter or word. If <paramref name="select"/> is true, this extends the selection.
    /// </summary>
    public void MoveCaret(bool forward, bool word = false, bool select = false)
    {
        if (!select && Caret != _anchor)
            SetCaret(forward ? Selection.End.Value : Selection.Start.Value);
        else
            SetCaret(word ? FindWordEdge(Caret, forward) : FindNextIndex(Caret, forward), select);
    }

    public void SetCaret(int index, bool select = false)
    {
        Caret = Math.Clamp(index, 0, _text.Length);
        if (!select)
            _anchor = Caret;
        _blinkStart = Time.RealNow;
        UpdateField();
    }

    public void SelectAll()
    {
        _anchor = 0;
        SetCaret(_text.Length, select: true);
    }

    /// <summary>The selected text; empty for a password, so that it can't be copied.</summary>
    public string SelectedText => Kind == InputKind.Password ? "" : _text[Selection];

    private int FindNextIndex(int index, bool forward)
    {
        if (forward)
            return index < _text.Length ? index + StringInfo.GetNextTextElementLength(_text, index) : index;
        return index > 0 ? index - LastElementLength(_text[..index]) : 0;
    }

    private int FindWordEdge(int index, bool forward)
    {
        if (Kind == InputKind.Password)
            return forward ? _text.Length : 0;
        var step = forward ? 1 : -1;
        var offset = forward ? 0 : -1;
        while (IsInside(index + offset) && !char.IsLetterOrDigit(_text[index + offset]))
            index += step;
        while (IsInside(index + offset) && char.IsLetterOrDigit(_text[index + offset]))
            index += step;
        return index;

        bool IsInside(int i) => i >= 0 && i < _text.Length;
    }

    private Range FindWord(int index)
    {
        var (from, to) = (index, index);
        while (from > 0 && IsInWord(from - 1))
            from--;
        while (to < _text.Length && IsInWord(to))
            to++;
        return from..to;

        bool IsInWord(int i) => Kind == InputKind.Password || char.IsLetterOrDigit(_text[i]);
    }

    private static int LastElementLength(string text)
    {
        var starts = StringInfo.ParseCombiningCharacters(text);
        return starts.Length == 0 ? 0 : text.Length - starts[^1];
    }
}
