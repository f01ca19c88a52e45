using System.Xml.Linq;
using Movra.Packer.Steps;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>Part of a drawing: something with a size, placed by its middle, and the shapes that lie upon it.</summary>
internal abstract class Shape
{
    protected Shape(XElement element, ArtTools tools)
    {
        Size = element.Size("size", new SKSize(64, 64));
        Offset = element.Floats("at") is [var x, var y] ? new SKPoint(x, y) : default;
        Turn = element.Float("turn");
        Opacity = element.Float("opacity", 1);
        // What stands in a model is a template, not drawings.
        Inner = this is ModelShape ? [] : [.. element.Elements().Select(e => Read(e, tools))];
    }

    public SKSize Size { get; }

    /// <summary>How far the shape and its shadows reach beyond its size.</summary>
    public virtual float Reach => Inner.Select(i => i.Reach + Math.Max(
        Math.Abs(i.Offset.X) + (i.Size.Width - Size.Width) / 2, Math.Abs(i.Offset.Y) + (i.Size.Height - Size.Height) / 2)).Append(0).Max();

    private SKPoint Offset { get; }

    private float Turn { get; }

    private float Opacity { get; }

    private Shape[] Inner { get; }

    public static Shape Read(XElement element, ArtTools tools) => element.Name.LocalName switch
    {
        "box" => new BoxShape(element, tools),
        "icon" => new IconShape(element, tools),
        "text" => new TextShape(element, tools),
        "model" => new ModelShape(element, tools),
        "ground" => new GroundShape(element, tools),
        var name => throw ContentException.At(element, $"unknown shape <{name}>"),
    };

    /// <summary>Adds what its look depends on besides its element.</summary>
    public virtual void AddInputs(StepKey key)
    {
        foreach (var shape in Inner)
            shape.AddInputs(key);
    }

    /// <summary>Draws around the canvas's origin.</summary>
    public void Draw(SKCanvas canvas)
    {
        var saved = canvas.Save();
        canvas.Translate(Offset);
        canvas.RotateDegrees(Turn);
        if (Opacity < 1)
        {
            using var layer = new SKPaint { Color = SKColors.White.WithAlpha((byte)(Opacity * 255)) };
            canvas.SaveLayer(layer);
        }

        DrawSelf(canvas, new SKRect(-Size.Width / 2, -Size.Height / 2, Size.Width / 2, Size.Height / 2));
        foreach (var shape in Inner)
            shape.Draw(canvas);
        canvas.RestoreToCount(saved);
    }

    protected abstract void DrawSelf(SKCanvas canvas, SKRect area);
}
