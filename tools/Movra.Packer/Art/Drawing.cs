using System.Xml.Linq;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>One sprite or picture of an art file with all the names that the game has for it.</summary>
public sealed class Drawing
{
    private readonly Shape _shape;
    private readonly bool _runsOn;

    internal Drawing(XElement element, ArtTools tools)
    {
        Element = element;
        Names = ((string?)element.Attribute("name") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (Names.Count == 0)
            throw ContentFault.At(element, "a drawing needs a name");
        _shape = Shape.Read(element, tools);
        _runsOn = element.Attribute("run") != null;
        Slice = element.Floats("slice") switch
        {
            [] => null,
            [var all] => [all, all, all, all],
            [var left, var bottom, var right, var top] => [left, bottom, right, top],
            _ => throw ContentFault.At(element, "slice takes one number, or four from the left one on against the clock"),
        };
        if (Slice == null && _shape is BoxShape box && box.Border * 2 < Math.Min(_shape.Size.Width, _shape.Size.Height))
            Slice = [box.Border, box.Border, box.Border, box.Border];
    }

    public XElement Element { get; }

    public IReadOnlyList<string> Names { get; }

    /// <summary>Left, bottom, right, top: the edges that don't stretch, in units. Null: the whole stretches.</summary>
    public float[]? Slice { get; }

    /// <summary>Draws at a number of pixels a unit and cuts empty edges off.</summary>
    public Raster Render(float scale)
    {
        var margin = (int)MathF.Ceiling(_shape.Reach * scale) + 1;
        using var surface = Draw(scale, margin);
        return Raster.Read(surface, margin);
    }

    /// <summary>Draws the box and nothing around it, as a PNG.</summary>
    public byte[] RenderWhole(float scale)
    {
        using var surface = Draw(scale, 0);
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    private SKSurface Draw(float scale, int margin)
    {
        int width = (int)MathF.Round(_shape.Size.Width * scale), height = (int)MathF.Round(_shape.Size.Height * scale);
        var surface = SKSurface.Create(new SKImageInfo(width + margin * 2, height + margin * 2, SKColorType.Rgba8888, SKAlphaType.Premul));
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(margin + width / 2f, margin + height / 2f);
        canvas.Scale(scale);
        if (_runsOn)
            canvas.ClipRect(new SKRect(-_shape.Size.Width / 2, -10_000, _shape.Size.Width / 2, 10_000));
        _shape.Draw(canvas);
        return surface;
    }
}
