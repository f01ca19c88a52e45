/*
 * Reads a box's attributes once, in the constructor, and paints them in DrawSelf from back to
 * front: outer shadows, fill, inner shadows, edge. The outlines of the box and its shadows come
 * from CreateRoundRect, which grows or shrinks the same corners. Drawing uses Overflow for the
 * margin around the picture and Border for the part that it may stretch.
 */
using System.Xml.Linq;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>
/// A rounded rectangle with a fill, an edge (a width and a fill), and shadows outside and inside the edge. "radius"
/// takes one number for all corners, or four: clockwise from the upper left.
/// </summary>
internal sealed class BoxShape : Shape
{
    private readonly float[] _radii;
    private readonly Fill? _fill;
    private readonly Fill? _edge;
    private readonly Shadow[] _shadows;
    private readonly Shadow[] _innerShadows;

    public BoxShape(XElement element, ArtResources resources)
        : base(element, resources)
    {
        _radii = element.ReadNumbers("radius") switch
        {
            [] => [0, 0, 0, 0],
            [var all] => [all, all, all, all],
            [var a, var b, var c, var d] => [a, b, c, d],
            _ => throw ContentException.At(element, "radius takes one number or four"),
        };
        _fill = Fill.ReadAttribute(element, "fill");
        if (element.Attribute("edge") is { } edge)
        {
            // Splits only at the first space, because the fill can contain spaces: "2 #fff, #ccc
            // 40%" gives the width 2 and the fill "#fff, #ccc 40%".
            var words = edge.Value.Split(' ', 2);
            if (words.Length < 2 || !float.TryParse(words[0], System.Globalization.CultureInfo.InvariantCulture, out var width))
                throw ContentException.At(edge, "edge takes a width and a fill");
            EdgeWidth = width;
            _edge = Fill.Parse(edge, words[1]);
        }

        _shadows = Shadow.ReadAttribute(element, "shadow");
        _innerShadows = Shadow.ReadAttribute(element, "inner");
    }

    public float EdgeWidth { get; }

    /// <summary>
    /// Inner shadows don't count, since DrawSelf clips them to the inside. The appended 0 keeps Max
    /// from throwing if there are no shadows.
    /// </summary>
    public override float Overflow => Math.Max(base.Overflow, _shadows.Select(s => s.Overflow).Append(0).Max());

    /// <summary>
    /// The width of the border that must not be stretched. It covers the corners, the edge and the shadows inside the
    /// box.
    /// </summary>
    public float Border =>
        MathF.Ceiling(Math.Max(_radii.Max(), EdgeWidth + _innerShadows.Select(s => s.Overflow).Append(0).Max())) + 1;

    protected override void DrawSelf(SKCanvas canvas, SKRect area)
    {
        using var outline = CreateRoundRect(area, 0);
        // In reverse, so that the first shadow of the list ends up on top.
        foreach (var shadow in _shadows.Reverse())
        {
            var saved = canvas.Save();
            // Excludes the box itself, so that its shadow doesn't show through a transparent fill.
            canvas.ClipRoundRect(outline, SKClipOperation.Difference, antialias: true);
            using var shadowOutline = CreateRoundRect(area, shadow.Spread);
            shadowOutline.Offset(shadow.X, shadow.Y);
            using var paint = shadow.CreatePaint();
            canvas.DrawRoundRect(shadowOutline, paint);
            canvas.RestoreToCount(saved);
        }

        if (_fill != null)
        {
            using var paint = _fill.CreatePaint(area);
            canvas.DrawRoundRect(outline, paint);
        }

        // With a radius of 10 and an edge of 3, the inner corners get a radius of 7. Without an
        // edge, this equals the outline.
        using var inside = CreateRoundRect(area, -EdgeWidth);
        foreach (var shadow in _innerShadows.Reverse())
        {
            var saved = canvas.Save();
            canvas.ClipRoundRect(inside, antialias: true);
            // The shadow is a large frame around this hole, of which the clip keeps only what
            // reaches inside the edge. A larger spread shrinks the hole and so widens the shadow.
            using var hole = CreateRoundRect(area, -EdgeWidth - shadow.Spread);
            hole.Offset(shadow.X, shadow.Y);
            var farArea = area;
            // Only the hole is offset. The frame's outer rim must stay well clear of the clip, or
            // it would show inside the box.
            farArea.Inflate(shadow.Overflow + 40, shadow.Overflow + 40);
            using var outerArea = new SKRoundRect(farArea);
            using var paint = shadow.CreatePaint();
            canvas.DrawRoundRectDifference(outerArea, hole, paint);
            canvas.RestoreToCount(saved);
        }

        if (_edge != null)
        {
            using var paint = _edge.CreatePaint(area);
            canvas.DrawRoundRectDifference(outline, inside, paint);
        }
    }

    private SKRoundRect CreateRoundRect(SKRect area, float growth)
    {
        area.Inflate(growth, growth);
        var max = Math.Min(area.Width, area.Height) / 2;
        var round = new SKRoundRect();
        round.SetRectRadii(area, [.. _radii.Select(r =>
        {
            // A square corner stays square at any growth. Others get at most half the shorter
            // side: at 40 by 20, a radius of 30 becomes 10.
            var radius = r <= 0 ? 0 : Math.Clamp(r + growth, 0, max);
            return new SKPoint(radius, radius);
        })]);
        return round;
    }
}
