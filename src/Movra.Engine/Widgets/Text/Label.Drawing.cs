/*
 * Turns the arranged text into quads and answers which glyph lies at a point. OnBuildMesh arranges
 * the text first, then adds the selection, caret, outline, shadow, letters and underlines in that
 * order, so that the letters come after what belongs behind them. AddLetters and AddShadow both go
 * through AddGlyph, which fetches the glyph from the atlas at the size it has on screen. Positions
 * are in the label's units with y pointing up; _pixelsPerUnit converts them to pixels for rounding
 * and back again for the mesh.
 */
using System.Numerics;

namespace Movra.Engine.Widgets;

public partial class Label
{
    /// <summary>
    /// Stays 0 until the scale is known; GetLineOrigin doesn't round while it is 0.
    /// </summary>
    private float _pixelsPerUnit;

    /// <summary>
    /// Counts glyphs from the start of the whole text, not per line. The default is larger than any
    /// text, so all letters are drawn.
    /// </summary>
    private int _shownLetters = int.MaxValue;

    /// <summary>The number of letters that are drawn. The label keeps the size of its whole text.</summary>
    [NotInTemplate]
    public int ShownLetterCount
    {
        get => _shownLetters;
        set => Redraw(ref _shownLetters, value);
    }

    /// <summary>The number of letters in the text, not counting markup.</summary>
    public int LetterCount
    {
        get
        {
            ArrangeText();
            return _layout.Glyphs.Length;
        }
    }

    /// <summary>
    /// The mesh contains the glyphs' atlas coordinates, which are wrong once the glyphs have moved.
    /// </summary>
    internal override void OnGlyphsMoved() => InvalidateMesh();

    internal override void OnScaleSettled(float pixelsPerUnit)
    {
        // Ignores changes of up to half a percent, which would render the glyphs again for no
        // visible gain: from 2 to 2.005 nothing happens, from 2 to 2.02 the mesh is rebuilt. While
        // the stored scale is 0, any positive scale is accepted.
        if (MathF.Abs(pixelsPerUnit - _pixelsPerUnit) <= 0.005f * _pixelsPerUnit || pixelsPerUnit <= 0)
            return;
        _pixelsPerUnit = pixelsPerUnit;
        InvalidateMesh();
    }

    protected override void OnBuildMesh(WidgetMesh mesh)
    {
        ArrangeText();
        if (_selection is not null)
            foreach (var area in _selection)
                mesh.AddQuad(area, GlyphAtlas.Current.SolidUv, _selectionColor);
        if (_caret.Width > 0)
            mesh.AddQuad(_caret, GlyphAtlas.Current.SolidUv, Color);
        // An empty text can still show a caret, so this check comes after it.
        if (_layout.Glyphs.Length == 0)
            return;
        // Must be set before any glyph is added, as AddGlyph and AddHorizontalLine divide by it.
        if (_pixelsPerUnit == 0)
            _pixelsPerUnit = Panel is { } panel ? panel.TextPixelsPerUnit : 1;
        if (_outline.A > 0)
            AddShadow(mesh, _outline, Vector2.Zero, _outlineWidth, _outlineBlur);
        if (_shadow.A > 0)
            AddShadow(mesh, _shadow, _shadowOffset, 0, _shadowBlur);
        AddLetters(mesh);
        AddUnderlines(mesh);
    }

    /// <summary>Returns the left end of a line's baseline, at a height that falls on whole pixels.</summary>
    private Vector2 GetLineOrigin(int line)
    {
        var r = LocalRect;
        var pivot = Pivot.GetOffset();
        var align = _align switch
        {
            TextAlign.Left => 0,
            TextAlign.Center => 0.5f,
            TextAlign.Right => 1,
            _ => pivot.X,
        };
        var x = r.X + (r.Width - _layout.Lines[line].Width) * align;
        // Shares the spare height out by the pivot: with 10 units to spare, a pivot at 0.5 lowers
        // the text's top by 5, and a pivot at 1 leaves it at the label's top.
        var top = r.Top - (r.Height - _layout.Height) * (1 - pivot.Y);
        // Scrolling moves the text up by whole lines, so that _firstLine takes the top position.
        var y = top - (line - _firstLine) * _layout.LineHeight - _layout.Baseline;
        return _pixelsPerUnit == 0 ? new Vector2(x, y)
            : new Vector2(x, MathF.Round(y * _pixelsPerUnit) / _pixelsPerUnit);
    }

    private void AddLetters(WidgetMesh mesh)
    {
        var textColor = TextColor;
        for (var line = 0; line < _layout.Lines.Length; line++)
        {
            var origin = GetLineOrigin(line);
            // Glyph indices run on through the lines, so the loop is empty for lines that begin
            // after the last shown letter.
            for (var i = _layout.Lines[line].First; i < Math.Min(_layout.Lines[line].End, _shownLetters); i++)
            {
                ref var glyph = ref _layout.Glyphs[i];
                // A letter's own colour replaces the label's, but still fades with the label's
                // alpha.
                var top = glyph.HasColor ? glyph.Color with { A = glyph.Color.A * textColor.A } : textColor;
                var bottom = _gradient.A > 0 && !glyph.HasColor ? _gradient : top;
                AddGlyph(mesh, glyph, origin, bottom, top, 0, 0);
            }
        }
    }

    private void AddShadow(WidgetMesh mesh, Color color, Vector2 offset, float width, float blur)
    {
        color = color with { A = color.A * Color.A };
        // The atlas key counts in quarters of a pixel: a width of 1 unit at 2 pixels per unit
        // becomes 8.
        var spread = (int)MathF.Round(width * _pixelsPerUnit * 4);
        var blurQuarters = (int)MathF.Round(blur * _pixelsPerUnit * 4);
        // Shifts the shadow by whole pixels, so that it is as sharp as the letters.
        offset = new Vector2(MathF.Round(offset.X * _pixelsPerUnit), MathF.Round(offset.Y * _pixelsPerUnit))
            / _pixelsPerUnit;
        for (var line = 0; line < _layout.Lines.Length; line++)
        {
            var origin = GetLineOrigin(line) + offset;
            for (var i = _layout.Lines[line].First; i < Math.Min(_layout.Lines[line].End, _shownLetters); i++)
                AddGlyph(mesh, _layout.Glyphs[i], origin, color, color, spread, blurQuarters);
        }
    }

    private void AddGlyph(WidgetMesh mesh, in TextGlyph glyph, Vector2 origin, Color bottom, Color top, int spread,
        int blur)
    {
        // Skips glyphs that have no font to draw them with.
        if (glyph.Shape.Font is not { } font || !IsShown(glyph))
            return;
        var size = _fittedFontSize * glyph.Scale;
        // Horizontally a glyph may start at a quarter of a pixel, for even spacing; vertically it
        // snaps to whole pixels, which keeps horizontal strokes sharp.
        var x = (origin.X + glyph.X + glyph.Shape.Shift * size) * _pixelsPerUnit;
        var y = MathF.Round((origin.Y + glyph.Rise * _fittedFontSize) * _pixelsPerUnit);
        // Splits the position into a whole pixel and a shift of 0 to 3 quarters that is part of
        // the atlas key. 10.3 becomes 41 quarters, so pixel 10 and shift 1. The shift and mask
        // also work left of zero: -0.3 becomes -1 quarter, so pixel -1 and shift 3.
        var xInQuarters = (int)MathF.Round(x * 4);
        var wholePixelX = xInQuarters >> 2;
        var atlas = GlyphAtlas.Current;
        var sizeInQuarters = (int)MathF.Round(size * _pixelsPerUnit * 4);
        var cell =
            atlas.GetOrRender(new GlyphKey(font, glyph.Shape.Index, sizeInQuarters, xInQuarters & 3, spread, blur));
        if (cell.Width == 0)
            return;
        // The quad has exactly the cell's size in pixels, so a texel covers one pixel on screen.
        var unit = 1 / _pixelsPerUnit;
        var texel = 1f / atlas.Texture.Width;
        mesh.AddQuad(
            new Rect((wholePixelX + cell.OffsetX) * unit, (y + cell.OffsetY) * unit, cell.Width * unit,
                cell.Height * unit),
            new Rect(cell.X * texel, cell.Y * texel, cell.Width * texel, cell.Height * texel),
            bottom, top);
    }

    /// <summary>Adds underlines and strikethroughs. Adjacent letters of the same style share a quad.</summary>
    private void AddUnderlines(WidgetMesh mesh)
    {
        for (var line = 0; line < _layout.Lines.Length; line++)
        {
            var first = _layout.Lines[line].First;
            var end = Math.Min(_layout.Lines[line].End, _shownLetters);
            for (var i = first; i < end;)
            {
                // Advances i before any check, so the loop moves on even if the letter has no
                // line.
                ref var glyph = ref _layout.Glyphs[i++];
                if (!(glyph.Underline || glyph.Strike) || !IsShown(glyph))
                    continue;
                while (i < end && HasSameUnderline(glyph, _layout.Glyphs[i]))
                    i++;
                ref var last = ref _layout.Glyphs[i - 1];
                var color = glyph.HasColor ? glyph.Color with { A = glyph.Color.A * Color.A } : TextColor;
                var origin = GetLineOrigin(line);
                // The caret positions can run from right to left, so the smaller one is taken as
                // the left end.
                var (left, right) =
                    (MathF.Min(glyph.CaretBefore, last.CaretAfter), MathF.Max(glyph.CaretBefore, last.CaretAfter));
                // Heights are fractions of the font size, measured from the baseline; a negative
                // one lies below it.
                if (glyph.Underline)
                    AddHorizontalLine(mesh, origin, left, right, -0.12f, color);
                if (glyph.Strike)
                    AddHorizontalLine(mesh, origin, left, right, 0.27f, color);
            }
        }
    }

    /// <summary>
    /// A line break never continues a line, so no underline is drawn for it at the end of a row of
    /// letters.
    /// </summary>
    private static bool HasSameUnderline(in TextGlyph a, in TextGlyph b) =>
        a.Underline == b.Underline && a.Strike == b.Strike && a.HasColor == b.HasColor && a.Color == b.Color
            && b.Character != '\n';

    private void AddHorizontalLine(WidgetMesh mesh, Vector2 origin, float from, float to, float height, Color color)
    {
        var unit = 1 / _pixelsPerUnit;
        // At least one pixel thick, so that lines don't vanish in small text: a font size of 20 at
        // 1 pixel per unit gives 1.3, rounded to 1.
        var thickness = Math.Max(1, MathF.Round(_fittedFontSize * 0.065f * _pixelsPerUnit)) * unit;
        var y = MathF.Round((origin.Y + height * _fittedFontSize) * _pixelsPerUnit) * unit;
        mesh.AddQuad(new Rect(origin.X + from, y, to - from, thickness), GlyphAtlas.Current.SolidUv, color);
    }

    /// <summary>Whether a letter is visible. Clamped content hides letters that lie beyond the label's edges.</summary>
    private bool IsShown(in TextGlyph glyph)
    {
        if (_overflow != LabelOverflow.ClampContent)
            return true;
        // The half unit allows for rounding, so that a letter that just fits isn't hidden.
        return glyph.Line >= _firstLine && glyph.Line < _firstLine + VisibleLineCount
            && glyph.X + glyph.Advance <= Width + 0.5f;
    }

    /// <summary>Returns the index of the glyph at a point in the label's space, or -1.</summary>
    private int GlyphAt(Vector2 point)
    {
        ArrangeText();
        for (var line = 0; line < _layout.Lines.Length; line++)
        {
            var origin = GetLineOrigin(line);
            // A line reaches from its baseline origin plus Baseline down by LineHeight. Both edges
            // count, so a point between two lines or letters goes to the earlier one.
            if (point.Y > origin.Y + _layout.Baseline || point.Y < origin.Y + _layout.Baseline - _layout.LineHeight)
                continue;
            for (var i = _layout.Lines[line].First; i < _layout.Lines[line].End; i++)
                if (point.X >= origin.X + _layout.Glyphs[i].X
                    && point.X <= origin.X + _layout.Glyphs[i].X + _layout.Glyphs[i].Advance)
                    return i;
        }
        return -1;
    }
}
