using System.Xml.Linq;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>
/// A blurred copy of a shape's outline in one colour, written as "x y blur spread colour". Several shadows are
/// separated by commas, the topmost first.
/// </summary>
internal sealed record Shadow(float X, float Y, float Blur, float Spread, SKColor Colour)
{
    /// <summary>How far the shadow can extend beyond the shape.</summary>
    public float Overflow => Math.Max(Math.Abs(X), Math.Abs(Y)) + Math.Max(0, Spread) + Blur * 1.5f;

    public static Shadow[] ReadAttribute(XElement element, string attribute)
    {
        if (element.Attribute(attribute) is not { Value.Length: > 0 } a)
            return [];
        return [.. a.Value.Split(',').Select(text =>
        {
            var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length != 5)
                throw ContentException.At(a, $"\"{text.Trim()}\" is not \"x y blur spread colour\"");
            var numbers = new float[4];
            for (var i = 0; i < 4; i++)
                if (!float.TryParse(words[i], System.Globalization.CultureInfo.InvariantCulture, out numbers[i]))
                    throw ContentException.At(a, $"\"{words[i]}\" is not a number");
            return new Shadow(numbers[0], numbers[1], numbers[2], numbers[3], ArtAttributes.ParseColour(a, words[4]));
        })];
    }

    public SKPaint CreatePaint()
    {
        var paint = new SKPaint { IsAntialias = true, Color = Colour };
        if (Blur > 0)
            paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Blur / 2);
        return paint;
    }
}
