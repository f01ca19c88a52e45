/*
 * Parses the text of an attribute into colours and their stops, and turns them into a paint for a
 * given area. Shapes start with Parse or ReadAttribute and call CreatePaint when they draw.
 * Positions are kept as fractions, so that one fill suits areas of different sizes. An instance
 * doesn't change: WithSoftGradient creates a new one if it has to.
 */
using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>
/// One colour, or a gradient from top to bottom: "#fff", "#86c85a, #4c9a3a", "#fff6cf, #b5701c 54%, #ffe08a". With
/// "round 50 25" before the first colour, the gradient is radial. Its centre is then at 50 % of the shape's width and
/// 25 % of the height.
/// </summary>
internal sealed class Fill
{
    private readonly SKColor[] _colours;
    private readonly float[] _stops;
    private readonly SKPoint? _centre;

    private Fill(SKColor[] colours, float[] stops, SKPoint? centre)
    {
        _colours = colours;
        _stops = stops;
        _centre = centre;
    }

    /// <summary>
    /// Returns null only if the attribute is missing, so that the caller decides whether it is
    /// required. An empty one throws.
    /// </summary>
    public static Fill? ReadAttribute(XElement element, string attribute) => element.Attribute(attribute) is { } a ? Parse(a, a.Value) : null;

    public static Fill Parse(XAttribute attribute, string text)
    {
        SKPoint? centre = null;
        var parts = text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length > 0 && parts[0].StartsWith("round ", StringComparison.Ordinal))
        {
            var words = parts[0].Split(' ', 4, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length < 4)
                throw ContentException.At(attribute, $"\"{text}\" needs two percentages and a colour after \"round\"");
            centre = new SKPoint(ParsePercent(attribute, words[1]), ParsePercent(attribute, words[2]));
            // Leaves the first colour and its optional stop for the loop below: "round 50 25 #fff
            // 10%" becomes "#fff 10%".
            parts[0] = words[3];
        }

        if (parts.Length == 0)
            throw ContentException.At(attribute, "a fill needs a colour");
        var colours = new SKColor[parts.Length];
        var stops = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            var words = parts[i].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            colours[i] = ArtAttributes.ParseColour(attribute, words[0]);
            // Colours without a percentage are placed by their index: "#fff6cf, #b5701c 54%,
            // #ffe08a" gets 0, 0.54 and 1. A single colour gets 0, which avoids a division by
            // zero.
            stops[i] = words.Length > 1 ? ParsePercent(attribute, words[1]) : parts.Length == 1 ? 0 : i / (parts.Length - 1f);
        }

        return new Fill(colours, stops, centre);
    }

    /// <summary>
    /// Turns a single colour into a soft gradient that looks lit from above. Returns a gradient unchanged.
    /// </summary>
    public Fill WithSoftGradient() => _colours.Length > 1
        ? this
        : new Fill([Mix(_colours[0], SKColors.White, 0.28f), _colours[0], Mix(_colours[0], SKColors.Black, 0.1f)], [0, 0.5f, 1], null);

    /// <summary>
    /// The caller must dispose the paint. The area must be in the coordinates in which the shape is
    /// drawn, since gradients are placed by it.
    /// </summary>
    public SKPaint CreatePaint(SKRect area)
    {
        var paint = new SKPaint { IsAntialias = true, IsDither = true };
        // A single colour ignores the centre. For a centre at 50 % and 25 % of an area of 200 by
        // 100, the farthest corner is 100 across and 75 down, so the radius is 125.
        if (_colours.Length == 1)
            paint.Color = _colours[0];
        else if (_centre is { } c)
            paint.Shader = SKShader.CreateRadialGradient(
                new SKPoint(area.Left + c.X * area.Width, area.Top + c.Y * area.Height),
                // The radius: the distance from the centre to the farthest corner.
                new SKPoint(Math.Max(c.X, 1 - c.X) * area.Width, Math.Max(c.Y, 1 - c.Y) * area.Height).Length,
                _colours, _stops, SKShaderTileMode.Clamp);
        else
            paint.Shader = SKShader.CreateLinearGradient(
                new SKPoint(0, area.Top), new SKPoint(0, area.Bottom), _colours, _stops, SKShaderTileMode.Clamp);
        return paint;
    }

    /// <summary>
    /// Keeps the alpha of the first colour. With 0.28 towards white, a channel of 100 becomes 143.
    /// </summary>
    private static SKColor Mix(SKColor a, SKColor b, float amount) => new(
        (byte)(a.Red + (b.Red - a.Red) * amount),
        (byte)(a.Green + (b.Green - a.Green) * amount),
        (byte)(a.Blue + (b.Blue - a.Blue) * amount),
        a.Alpha);

    /// <summary>
    /// The percent sign is optional: "54%" and "54" both give 0.54.
    /// </summary>
    private static float ParsePercent(XAttribute attribute, string text) =>
        float.TryParse(text.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            ? value / 100
            : throw ContentException.At(attribute, $"\"{text}\" is not a percentage");
}
