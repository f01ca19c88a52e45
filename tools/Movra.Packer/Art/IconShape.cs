/*
 * Takes a path from the element itself or from the icon set, scales it to the area and draws it
 * over its shadows. The constructor throws if the icon or its tint is missing, so DrawSelf can
 * rely on both.
 */
using System.Xml.Linq;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>
/// An icon with a tint and shadows. "of" names an icon of the icon set; "path" is an SVG path in a square of 512 units.
/// </summary>
internal sealed class IconShape : Shape
{
    private const float IconSize = 512;

    private readonly SKPath _path;
    private readonly Fill _tint;
    private readonly Shadow[] _shadows;
    private readonly bool _flip;

    public IconShape(XElement element, ArtResources resources)
        : base(element, resources)
    {
        if (element.Attribute("path") is { } path)
            _path = SKPath.ParseSvgPathData(path.Value) ?? throw ContentException.At(path, "this is no valid SVG path");
        else if (element.Attribute("of") is { } name)
            _path = resources.FindIcon(name.Value)
                ?? throw ContentException.At(name, $"there is no icon \"{name.Value}\"");
        else
            throw ContentException.At(element, "an icon needs \"of\" or \"path\"");
        _tint = (Fill.ReadAttribute(element, "tint") ?? throw ContentException.At(element, "an icon needs a tint"))
            .WithSoftGradient();
        _shadows = Shadow.ReadAttribute(element, "shadow");
        // The presence of the attribute is enough: even flip="false" mirrors the icon.
        _flip = element.Attribute("flip") != null;
    }

    public override float Overflow => Math.Max(base.Overflow, _shadows.Select(s => s.Overflow).Append(0).Max());

    protected override void DrawSelf(SKCanvas canvas, SKRect area)
    {
        var scale = Math.Min(area.Width, area.Height) / IconSize;
        // Works on a copy, because Transform changes a path in place and the icon may be drawn
        // again.
        using var outline = new SKPath(_path);
        // Moves the centre of the square to the origin. In an area of 64 by 64, the scale is 0.125
        // and x runs from -32 to 32, or from 32 to -32 if flipped.
        outline.Transform(new SKMatrix(
            _flip ? -scale : scale, 0, _flip ? IconSize / 2 * scale : -IconSize / 2 * scale,
            0, scale, -IconSize / 2 * scale,
            0, 0, 1));
        foreach (var shadow in _shadows.Reverse())
        {
            var saved = canvas.Save();
            canvas.Translate(shadow.X, shadow.Y);
            using var shadowPaint = shadow.CreatePaint();
            if (shadow.Spread > 0)
            {
                shadowPaint.Style = SKPaintStyle.StrokeAndFill;
                // Half of the stroke lies inside the outline, so a spread of 3 needs a stroke of
                // 6.
                shadowPaint.StrokeWidth = shadow.Spread * 2;
                shadowPaint.StrokeJoin = SKStrokeJoin.Round;
            }

            canvas.DrawPath(outline, shadowPaint);
            canvas.RestoreToCount(saved);
        }

        // The gradient spans the bounds of the scaled icon, not the area, so that a low, wide icon
        // still shows all of it.
        using var paint = _tint.CreatePaint(outline.Bounds);
        canvas.DrawPath(outline, paint);
    }
}
