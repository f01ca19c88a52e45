using System.Xml.Linq;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>Text that is part of a picture, with a fill and shadows.</summary>
internal sealed class TextShape : Shape
{
    private readonly SKPath _path;
    private readonly Fill _fill;
    private readonly Shadow[] _shadows;
    private readonly float _middle;

    public TextShape(XElement element, ArtResources resources)
        : base(element, resources)
    {
        var face = resources.FindFont((string?)element.Attribute("font") ?? "title") ?? throw ContentException.At(element, "unknown font");
        using var font = new SKFont(face, element.ReadNumber("letters", Size.Height));
        using var outlineBuilder = new SKPathBuilder();
        var x = 0f;
        foreach (var letter in (string?)element.Attribute("text") ?? "")
        {
            var glyph = font.GetGlyph(letter);
            using var outline = font.GetGlyphPath(glyph);
            if (outline != null)
                outlineBuilder.AddPath(outline, x, 0);
            x += font.MeasureText([glyph]) + element.ReadNumber("spacing");
        }

        _path = outlineBuilder.Detach();
        _middle = element.Attribute("even") == null ? _path.TightBounds.MidY : -font.Metrics.CapHeight / 2;
        _fill = Fill.ReadAttribute(element, "fill") ?? throw ContentException.At(element, "a text needs a fill");
        _shadows = Shadow.ReadAttribute(element, "shadow");
    }

    public override float Overflow => Math.Max(base.Overflow, _shadows.Select(s => s.Overflow).Append(0).Max());

    protected override void DrawSelf(SKCanvas canvas, SKRect area)
    {
        var bounds = _path.TightBounds;
        canvas.Translate(area.MidX - bounds.MidX, area.MidY - _middle);
        foreach (var shadow in _shadows.Reverse())
        {
            using var shadowPaint = shadow.CreatePaint();
            var saved = canvas.Save();
            canvas.Translate(shadow.X, shadow.Y);
            canvas.DrawPath(_path, shadowPaint);
            canvas.RestoreToCount(saved);
        }

        using var paint = _fill.CreatePaint(bounds);
        canvas.DrawPath(_path, paint);
        canvas.Translate(bounds.MidX - area.MidX, _middle - area.MidY);
    }
}
