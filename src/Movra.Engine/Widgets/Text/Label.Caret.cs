using System.Numerics;

namespace Movra.Engine.Widgets;

public partial class Label
{
    private List<Rect>? _selection;
    private Color _selectionColor;
    private Rect _caret;
    private int _firstLine;

    /// <summary>The lines that clamped content has room for.</summary>
    private int Room => Math.Max(1, (int)((Height + 0.5f) / _layout.LineHeight));

    internal float TextLineHeight
    {
        get
        {
            ArrangeText();
            return _layout.LineHeight;
        }
    }

    /// <summary>Moves clamped content by lines until the one with a place of the text is seen.</summary>
    internal void ScrollTo(int index)
    {
        ArrangeText();
        var line = LineOf(GlyphFrom(index));
        var spare = Math.Max(0, _layout.Lines.Length - Room);
        var first = Math.Min(Math.Clamp(_firstLine, Math.Max(0, line - Room + 1), line), spare);
        if (first == _firstLine)
            return;
        _firstLine = first;
        MarkTextChanged();
    }

    /// <summary>The places before the first and after the last letter of the line around a place of the text.</summary>
    internal (int Start, int End) LineAround(int index)
    {
        ArrangeText();
        var line = LineOf(GlyphFrom(index));
        var first = _layout.Lines[line].First;
        return (first < _layout.Glyphs.Length ? _layout.Glyphs[first].Source : Text.Length, EndOf(line));
    }

    /// <summary>
    /// Draws a selection behind the letters and a caret beside them; places count the text's UTF-16 units.
    /// </summary>
    internal void Mark(Range selection, Color color, int? caret)
    {
        var (from, to) = (selection.Start.Value, selection.End.Value);
        _selectionColor = color;
        _selection?.Clear();
        if (from < to)
            MarkLines(_selection ??= [], CaretAt(from), CaretAt(to));
        _caret = default;
        if (caret is { } index)
        {
            var at = CaretAt(index);
            _caret = new Rect(at.X, at.Y + TextLineHeight * 0.08f, 2, TextLineHeight * 0.84f);
        }
        InvalidateMesh();
    }

    /// <summary>
    /// Where the caret stands before a letter of the text, counted in UTF-16 units: the foot of its line, in the
    /// label's space.
    /// </summary>
    internal Vector2 CaretAt(int index)
    {
        ArrangeText();
        var glyphs = _layout.Glyphs;
        var i = GlyphFrom(index);
        var line = LineOf(i);
        var x = i < glyphs.Length ? glyphs[i].Before : _layout.Lines[line].First < i ? glyphs[i - 1].After : 0;
        var origin = Origin(line);
        return new Vector2(origin.X + x, origin.Y + _layout.Baseline - _layout.LineHeight);
    }

    /// <summary>The place in the text that lies nearest to a point of the label's space.</summary>
    internal int IndexAt(Vector2 point)
    {
        ArrangeText();
        var lines = _layout.Lines;
        var line = 0;
        while (line < lines.Length - 1 && point.Y < Origin(line).Y + _layout.Baseline - _layout.LineHeight)
            line++;
        var x = point.X - Origin(line).X;
        if (lines[line].First == lines[line].End)
            return EndOf(line);
        var (place, distance) = (EndOf(line), MathF.Abs(x - _layout.Glyphs[lines[line].End - 1].After));
        for (var i = lines[line].First; i < lines[line].End; i++)
        {
            ref var glyph = ref _layout.Glyphs[i];
            if (MathF.Abs(x - glyph.Before) < distance)
                (place, distance) = (glyph.Source, MathF.Abs(x - glyph.Before));
        }
        return place;
    }

    /// <summary>Where a line ends: before the blank or break that parts it from the next.</summary>
    private int EndOf(int line)
    {
        if (line == _layout.Lines.Length - 1)
            return Text.Length;
        var end = _layout.Lines[line].End;
        return _layout.Glyphs[end - 1].Character is ' ' or '\n'
            ? _layout.Glyphs[end - 1].Source
            : _layout.Glyphs[end].Source;
    }

    private int GlyphFrom(int index)
    {
        var i = 0;
        while (i < _layout.Glyphs.Length && _layout.Glyphs[i].Source < index)
            i++;
        return i;
    }

    /// <summary>After a line break at the very end the caret stands on the next line.</summary>
    private int LineOf(int glyph) =>
        glyph < _layout.Glyphs.Length ? _layout.Glyphs[glyph].Line : _layout.Lines.Length - 1;

    private void MarkLines(List<Rect> areas, Vector2 start, Vector2 end)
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
