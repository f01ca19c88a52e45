using System.Xml.Linq;
using Movra.Packer.Steps;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>
/// Part of a drawing, such as a box, an icon or a text. It is positioned by its centre and can contain other shapes,
/// which are drawn on top of it.
/// </summary>
internal abstract class Shape
{
    protected Shape(XElement element, ArtResources resources)
    {
        Size = element.ReadSize("size", new SKSize(64, 64));
        Offset = element.ReadNumbers("at") is [var x, var y] ? new SKPoint(x, y) : default;
        Rotation = element.ReadNumber("turn");
        Opacity = element.ReadNumber("opacity", 1);
        // Skips elements inside a model. They belong to a template and aren't shapes.
        Children = this is ModelShape ? [] : [.. element.Elements().Select(e => Read(e, resources))];
    }

    public SKSize Size { get; }

    /// <summary>How far the shape, its shadows and its children extend beyond its size.</summary>
    public virtual float Overflow => Children.Select(child => child.Overflow + Math.Max(
        Math.Abs(child.Offset.X) + (child.Size.Width - Size.Width) / 2, Math.Abs(child.Offset.Y) + (child.Size.Height - Size.Height) / 2)).Append(0).Max();

    private SKPoint Offset { get; }

    private float Rotation { get; }

    private float Opacity { get; }

    private Shape[] Children { get; }

    public static Shape Read(XElement element, ArtResources resources) => element.Name.LocalName switch
    {
        "box" => new BoxShape(element, resources),
        "icon" => new IconShape(element, resources),
        "text" => new TextShape(element, resources),
        "model" => new ModelShape(element, resources),
        "ground" => new GroundShape(element, resources),
        var name => throw ContentException.At(element, $"unknown shape <{name}>"),
    };

    /// <summary>Adds everything to the cache key that affects the look of the shape, except its XML element.</summary>
    public virtual void AddInputs(StepKey key)
    {
        foreach (var shape in Children)
            shape.AddInputs(key);
    }

    /// <summary>Draws the shape and its children. The shape's position is relative to the canvas's origin.</summary>
    public void Draw(SKCanvas canvas)
    {
        var saved = canvas.Save();
        canvas.Translate(Offset);
        canvas.RotateDegrees(Rotation);
        if (Opacity < 1)
        {
            using var layer = new SKPaint { Color = SKColors.White.WithAlpha((byte)(Opacity * 255)) };
            canvas.SaveLayer(layer);
        }

        DrawSelf(canvas, new SKRect(-Size.Width / 2, -Size.Height / 2, Size.Width / 2, Size.Height / 2));
        foreach (var shape in Children)
            shape.Draw(canvas);
        canvas.RestoreToCount(saved);
    }

    protected abstract void DrawSelf(SKCanvas canvas, SKRect area);
}
