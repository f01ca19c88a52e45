using System.Numerics;

namespace Movra.Engine.Widgets;

public partial class Label
{
    private List<Rect>? _selection;
    private Color _selectionColor;
    private Rect _caret;
    private int _firstLine;

    /// <summary>The number of lines that fit into the label's height.</summary>
    private int VisibleLineCount => Math.Max(1, (int)((Height + 0.5f) / _layout.LineHeight));

    internal float TextLineHeight
    {
        get
        {
            ArrangeText();
            return _layout.LineHeight;
        }
    }

    /// <summary>
    /// Scrolls a text that is taller than the label by whole lines, until the line with the character at <paramref
    /// name="index"/> is visible.
    /// </summary>
    internal void ScrollTo(int index)
    {
        ArrangeText();
        var line = LineOf(FindGlyph(index));
        var maxFirstLine = Math.Max(0, _layout.Lines.Length - VisibleLineCount);
        var firstLine = Math.Min(Math.Clamp(_firstLine, Math.Max(0, line - VisibleLineCount + 1), line), maxFirstLine);
        if (firstLine == _firstLine)
            return;
        _firstLine = firstLine;
        MarkTextChanged();
    }

    /// <summary>
    /// Returns the first and last caret position in the line with the character at <paramref name="index"/>.
    /// </summary>
    internal (int Start, int End) FindLineRange(int index)
    {
        ArrangeText();
        var line = LineOf(FindGlyph(index));
        var first = _layout.Lines[line].First;
        return (first < _layout.Glyphs.Length ? _layout.Glyphs[first].SourceIndex : Text.Length, FindLineEnd(line));
    }

    /// <summary>
    /// Shows a selection behind the letters, and a caret between them unless <paramref name="caret"/> is null.
    /// Positions are indices into <see cref="Text"/>.
    /// </summary>
    internal void ShowSelection(Range selection, Color color, int? caret)
    {
        var (from, to) = (selection.Start.Value, selection.End.Value);
        _selectionColor = color;
        _selection?.Clear();
        if (from < to)
            AddSelectionAreas(_selection ??= [], GetCaretPosition(from), GetCaretPosition(to));
        _caret = default;
        if (caret is { } index)
        {
            var caretPosition = GetCaretPosition(index);
            _caret = new Rect(caretPosition.X, caretPosition.Y + TextLineHeight * 0.08f, 2, TextLineHeight * 0.84f);
        }
        InvalidateMesh();
    }

    /// <summary>
    /// Returns the lower end of the caret in front of the character at an index of <see cref="Text"/>, in the label's
    /// space.
    /// </summary>
    internal Vector2 GetCaretPosition(int index)
    {
        ArrangeText();
        var glyphs = _layout.Glyphs;
        var i = FindGlyph(index);
        var line = LineOf(i);
        var x = i < glyphs.Length ? glyphs[i].CaretBefore : _layout.Lines[line].First < i
            ? glyphs[i - 1].CaretAfter : 0;
        var origin = GetLineOrigin(line);
        return new Vector2(origin.X + x, origin.Y + _layout.Baseline - _layout.LineHeight);
    }

    /// <summary>Returns the text index that is nearest to a point in the label's space.</summary>
    internal int IndexAt(Vector2 point)
    {
        ArrangeText();
        var lines = _layout.Lines;
        var line = 0;
        while (line < lines.Length - 1 && point.Y < GetLineOrigin(line).Y + _layout.Baseline - _layout.LineHeight)
            line++;
        var x = point.X - GetLineOrigin(line).X;
        if (lines[line].First == lines[line].End)
            return FindLineEnd(line);
        var (nearest, distance) = (FindLineEnd(line), MathF.Abs(x - _layout.Glyphs[lines[line].End - 1].CaretAfter));
        for (var i = lines[line].First; i < lines[line].End; i++)
        {
            ref var glyph = ref _layout.Glyphs[i];
            if (MathF.Abs(x - glyph.CaretBefore) < distance)
                (nearest, distance) = (glyph.SourceIndex, MathF.Abs(x - glyph.CaretBefore));
        }
        return nearest;
    }

    /// <summary>
    /// Returns the last caret position of a line, which is before the space or line break at its end if there is one.
    /// </summary>
    private int FindLineEnd(int line)
    {
        if (line == _layout.Lines.Length - 1)
            return Text.Length;
        var end = _layout.Lines[line].End;
        return _layout.Glyphs[end - 1].Character is ' ' or '\n'
            ? _layout.Glyphs[end - 1].SourceIndex
            : _layout.Glyphs[end].SourceIndex;
    }

    private int FindGlyph(int index)
    {
        var i = 0;
        while (i < _layout.Glyphs.Length && _layout.Glyphs[i].SourceIndex < index)
            i++;
        return i;
    }

    /// <summary>
    /// Returns the line of a glyph. The position after the last glyph belongs to the last line, which is empty after a
    /// line break.
    /// </summary>
    private int LineOf(int glyph) =>
        glyph < _layout.Glyphs.Length ? _layout.Glyphs[glyph].Line : _layout.Lines.Length - 1;

    private void AddSelectionAreas(List<Rect> areas, Vector2 start, Vector2 end)
    {
        var (rect, height) = (LocalRect, TextLineHeight);
        if (start.Y == end.Y && start.X > end.X)
            (start, end) = (end, start);
        for (var y = start.Y; y > end.Y - 0.5f; y -= height)
        {
            if (_overflow == LabelOverflow.ClampContent && (y + height / 2 > rect.Top || y + height / 2 < rect.Y))
                continue;
            var left = y == start.Y ? start.X : rect.X;
            var right = y < end.Y + 0.5f ? Math.Min(end.X, rect.Right) : rect.Right;
            areas.Add(Rect.FromEdges(left, y, right, y + height));
        }
    }
}
