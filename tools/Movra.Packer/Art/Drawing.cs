using System.Xml.Linq;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>One sprite or picture of an art file. It can have several names.</summary>
public sealed class Drawing
{
    private readonly Shape _shape;
    private readonly BakeCache? _bakeCache;
    private readonly string _clippedAxes;
    private readonly SKSize? _canvasSize;

    internal Drawing(XElement element, ArtResources resources)
    {
        Element = element;
        Names = NameList.Read((string?)element.Attribute("name") ?? "");
        if (Names.Count == 0)
            throw ContentException.At(element, "a drawing needs a name");
        _shape = Shape.Read(element, resources);
        _bakeCache = element.DescendantsAndSelf().Any(e => e.Name.LocalName is "model" or "ground")
            ? resources.BakeCache : null;
        _clippedAxes = (string?)element.Attribute("cut") ?? "";
        _canvasSize = element.Attribute("canvas") != null ? element.ReadSize("canvas", default) : null;
        Slice = element.ReadNumbers("slice") switch
        {
            [] => null,
            [var all] => [all, all, all, all],
            [var left, var bottom, var right, var top] => [left, bottom, right, top],
            _ => throw ContentException.At(element, "slice takes one number, or four: left, bottom, right, top"),
        };
        // By default, only the part of a box inside its border is stretched, if the box is large enough. An empty
        // "slice" attribute prevents this.
        if (element.Attribute("slice") == null && _shape is BoxShape box
            && box.Border * 2 < Math.Min(_shape.Size.Width, _shape.Size.Height))
            Slice = [box.Border, box.Border, box.Border, box.Border];
    }

    public XElement Element { get; }

    public IReadOnlyList<string> Names { get; }

    /// <summary>
    /// The widths of the left, bottom, right and top edges that aren't stretched, in design units, or null if the whole
    /// picture is stretched.
    /// </summary>
    public float[]? Slice { get; }

    /// <summary>
    /// Draws the picture at the given number of pixels per design unit. Trims transparent edges unless the drawing has
    /// a "canvas".
    /// </summary>
    public Raster Render(float scale)
    {
        // Keeps the transparent edges of a drawing with a "canvas", so that it lines up with other drawings of the same
        // size.
        if (_canvasSize != null)
        {
            using var whole = Draw(scale, 0);
            return Raster.ReadWhole(whole);
        }

        var margin = (int)MathF.Ceiling(_shape.Overflow * scale) + 1;
        using var surface = Draw(scale, margin);
        return Raster.ReadTrimmed(surface, margin);
    }

    /// <summary>
    /// Returns the picture as a PNG, without trimming transparent edges. Shadows beyond the picture's size are cut off.
    /// </summary>
    public byte[] RenderPng(float scale)
    {
        using var surface = Draw(scale, 0);
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    private SKSurface Draw(float scale, int margin)
    {
        var size = _canvasSize ?? _shape.Size;
        int width = (int)MathF.Round(size.Width * scale), height = (int)MathF.Round(size.Height * scale);
        var surface = SKSurface.Create(new SKImageInfo(width + margin * 2, height + margin * 2, SKColorType.Rgba8888, SKAlphaType.Premul));
        if (_bakeCache is null)
        {
            Paint();
            return surface;
        }

        using var pixels = surface.PeekPixels();
        _bakeCache.Fill(pixels.GetPixelSpan(), key =>
            _shape.AddInputs(key.AddText($"{scale} {margin} {Element}")), Paint);
        return surface;

        void Paint() => Draw(surface.Canvas, size, scale, new SKPoint(margin + width / 2f, margin + height / 2f));
    }

    private void Draw(SKCanvas canvas, SKSize size, float scale, SKPoint middle)
    {
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(middle);
        canvas.Scale(scale);
        const float Far = 10_000;
        if (_clippedAxes.Contains('x'))
            canvas.ClipRect(new SKRect(-size.Width / 2, -Far, size.Width / 2, Far));
        if (_clippedAxes.Contains('y'))
            canvas.ClipRect(new SKRect(-Far, -size.Height / 2, Far, size.Height / 2));
        _shape.Draw(canvas);
    }
}
