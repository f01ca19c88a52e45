using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>Reads the number and colour attributes of art files.</summary>
internal static class ArtAttributes
{
    public static float[] ReadNumbers(this XElement element, string attribute)
    {
        if (element.Attribute(attribute) is not { } a)
            return [];
        var parts = a.Value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                throw ContentException.At(a, $"{attribute}=\"{a.Value}\" is not a list of numbers");
        return numbers;
    }

    public static float ReadNumber(this XElement element, string attribute, float fallback = 0) =>
        element.ReadNumbers(attribute) is [var first, ..] ? first : fallback;

    public static SKSize ReadSize(this XElement element, string attribute, SKSize fallback) => element.ReadNumbers(attribute) switch
    {
        [] => fallback,
        [var side] => new SKSize(side, side),
        [var width, var height, ..] => new SKSize(width, height),
    };

    public static SKColor ParseColour(XAttribute attribute, string text)
    {
        // Accepts the notations of CSS: #rgb, #rgba, #rrggbb and #rrggbbaa.
        if (text is ['#', .. var digits] && uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var value))
        {
            if (digits.Length is 3 or 4)
            {
                value = 0;
                foreach (var digit in digits)
                    value = (value << 8) | (uint)(Convert.ToInt32(digit.ToString(), 16) * 17);
            }

            if (digits.Length is 3 or 6)
                value = (value << 8) | 0xff;
            if (digits.Length is 3 or 4 or 6 or 8)
                return new SKColor((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
        }

        throw ContentException.At(attribute, $"\"{text}\" is not a colour");
    }
}
