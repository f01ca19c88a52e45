using System.Globalization;
using System.Numerics;
using Movra.Engine.Input;

namespace Movra.Engine.Widgets;

public sealed partial class TextInput
{
    private const char Dot = '\u2022';
    private const float BlinkSeconds = 0.53f;

    private Color? _textColor;
    private int _firstShown;
    private double _blinkStart;
    private bool _caretShown;

    void IPressReceiver.OnPress(bool pressed)
    {
        if (pressed)
            SetCaret(IndexUnderPointer(), InputState.Current.IsShiftDown);
    }

    bool IDragReceiver.OnDragStarted() => IsFocused;

    void IDragReceiver.OnDragged(Vector2 pixels) => SetCaret(IndexUnderPointer(), select: true);

    void IDragReceiver.OnDragEnded()
    {
    }

    void IDoubleClickReceiver.OnDoubleClick()
    {
        var word = FindWord(Caret);
        _anchor = word.Start.Value;
        SetCaret(word.End.Value, select: true);
    }

    private int IndexUnderPointer()
    {
        if (_text.Length == 0 || Label is not { } label
            || !PointerEvents.Current.TryProject(label.Object, out var point))
            return 0;
        return Math.Min(_text.Length, _firstShown + label.IndexAt(point));
    }

    private void UpdateField()
    {
        if (!_ready || Label is not { } label)
            return;
        _textColor ??= label.Color;
        label.HasMarkup = false;
        label.SingleLine = Lines <= 1;
        if (Lines > 1)
            label.Pivot = Pivot.TopLeft;
        label.Overflow = LabelOverflow.ClampContent;
        var isEmpty = _text.Length == 0;
        label.Color = isEmpty ? HintColor : _textColor.Value;
        var shown = isEmpty ? Hint : Kind == InputKind.Password ? new string(Dot, _text.Length) : _text;
        _firstShown = isEmpty ? 0 : FindFirstShown(label, shown);
        label.Text = shown[_firstShown..];
        if (Lines > 1)
            label.ScrollTo(IsFocused ? Caret : 0);
        _caretShown = false;
        UpdateCaret(force: true);
    }

    /// <summary>
    /// Returns the index of the first visible character. A single line scrolls so that its caret stays in view.
    /// </summary>
    private int FindFirstShown(Label label, string text)
    {
        if (Lines > 1 || !IsFocused)
            return 0;
        // Letters are at least one unit wide, so the label can't show more letters than its width in units. Starting
        // that far before the caret saves measuring a long text again and again.
        var first = Math.Max(Math.Min(_firstShown, Caret), Caret - label.Width);
        while (first < Caret && label.Measure(text[first..Caret]) > label.Width - 2)
            first += StringInfo.GetNextTextElementLength(text, first);
        // Shows hidden letters at the start again if a deletion has made room for them.
        while (first > 0 && label.Measure(text[(first - 1)..]) <= label.Width - 2)
            first--;
        return first;
    }

    private void UpdateCaret(bool force = false)
    {
        var isCaretShown = IsFocused && (int)((Time.RealNow - _blinkStart) / BlinkSeconds) % 2 == 0;
        if ((!force && isCaretShown == _caretShown) || Label is not { } label)
            return;
        _caretShown = isCaretShown;
        var selection = IsFocused
            ? Math.Max(0, Selection.Start.Value - _firstShown)..Math.Max(0, Selection.End.Value - _firstShown)
            : 0..0;
        label.ShowSelection(selection, SelectionColor, isCaretShown ? Math.Max(0, Caret - _firstShown) : null);
    }
}
