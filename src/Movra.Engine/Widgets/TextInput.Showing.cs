using System.Numerics;

namespace Movra.Engine.Widgets;

public sealed partial class TextInput
{
    private const char Dot = '\u2022';
    private const float BlinkSeconds = 0.53f;

    private TextMarks? _marks;
    private Color? _textColor;
    private int _firstShown;
    private float _blinkFrom;
    private bool _caretShown;

    void IPressReceiver.OnPress(bool pressed)
    {
        if (pressed)
            SetCaret(IndexUnderPointer());
    }

    bool IDragReceiver.OnDragStarted() => IsFocused;

    void IDragReceiver.OnDragged(Vector2 pixels) => SetCaret(IndexUnderPointer(), select: true);

    void IDragReceiver.OnDragEnded()
    {
    }

    void IDoubleClickReceiver.OnDoubleClick()
    {
        _anchor = WordEdge(Caret, forward: false);
        SetCaret(WordEdge(_anchor, forward: true), select: true);
    }

    private int IndexUnderPointer()
    {
        if (_text.Length == 0 || Label is not { } label || !PointerEvents.Current.TryProject(label.Object, out var point))
            return 0;
        return Math.Min(_text.Length, _firstShown + label.IndexAt(point));
    }

    private void Show()
    {
        if (!_ready || Label is not { } label)
            return;
        _textColor ??= label.Color;
        label.HasMarkup = false;
        label.SingleLine = Lines <= 1;
        label.Overflow = LabelOverflow.ClampContent;
        var isEmpty = _text.Length == 0;
        label.Color = isEmpty ? HintColor : _textColor.Value;
        var shown = isEmpty ? (IsFocused ? "" : Hint) : Kind == InputKind.Password ? new string(Dot, _text.Length) : _text;
        _firstShown = isEmpty ? 0 : FindFirstShown(label, shown);
        label.Text = shown[_firstShown..];
        _caretShown = false;
        ShowMarks(force: true);
    }

    /// <summary>The text of a single line moves under its label so that the caret stays in view.</summary>
    private int FindFirstShown(Label label, string text)
    {
        if (Lines > 1 || !IsFocused)
            return 0;
        var first = Math.Min(_firstShown, Caret);
        while (first < Caret && label.Measure(text[first..Caret]) > label.Width - 2)
            first += System.Globalization.StringInfo.GetNextTextElementLength(text, first);
        // Letters that were deleted make room for those before.
        while (first > 0 && label.Measure(text[(first - 1)..]) <= label.Width - 2)
            first--;
        return first;
    }

    private void ShowMarks(bool force = false)
    {
        var blink = IsFocused && (int)((Time.RealNow - _blinkFrom) / BlinkSeconds) % 2 == 0;
        if ((!force && blink == _caretShown) || Label is not { } label)
            return;
        _caretShown = blink;
        if (_marks == null)
        {
            if (!IsFocused)
                return;
            _marks = WidgetTree.AddWidget<TextMarks>(label.Object, "marks");
        }
        _marks.Clear();
        if (!IsFocused)
            return;
        var height = label.TextLineHeight;
        if (Selection is var range && range.Start.Value < range.End.Value)
            MarkSelection(label, range, height);
        if (!blink)
            return;
        var at = label.CaretAt(Math.Max(0, Caret - _firstShown));
        _marks.Add(new Rect(at.X, at.Y + height * 0.08f, 2, height * 0.84f), _textColor ?? Color.White);
    }

    private void MarkSelection(Label label, Range range, float height)
    {
        var from = Math.Max(0, range.Start.Value - _firstShown);
        var to = Math.Max(0, range.End.Value - _firstShown);
        var rect = label.LocalRect;
        var (start, end) = (label.CaretAt(from), label.CaretAt(to));
        if (start.Y == end.Y)
        {
            Mark(start.X, end.X, start.Y);
            return;
        }
        Mark(start.X, rect.Right, start.Y);
        for (var y = start.Y - height; y > end.Y + 0.5f; y -= height)
            Mark(rect.X, rect.Right, y);
        Mark(rect.X, end.X, end.Y);

        void Mark(float left, float right, float y) =>
            _marks!.Add(Rect.FromEdges(left, y, Math.Min(right, rect.Right), y + height), SelectionColor);
    }
}
