/*
 * Maps a position to a colour by blending the two stops around it. Templates supply the stops as
 * text, which TryParse turns into an instance and Parse wraps with an exception. The constructor
 * sorts a copy of the stops, and Evaluate relies on that order.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Movra.Engine;

/// <summary>
/// Colours at positions from 0 to 1, blended in between. In templates: "0:FFFFFF 0.5:FF8000 1:FF800000".
/// </summary>
public sealed class Gradient : IParsable<Gradient>
{
    private readonly (float At, Color Color)[] _stops;

    public Gradient(params ReadOnlySpan<(float At, Color Color)> stops)
    {
        _stops = stops.ToArray();
        Array.Sort(_stops, static (a, b) => a.At.CompareTo(b.At));
    }

    public IReadOnlyList<(float At, Color Color)> Stops => _stops;

    public Color Evaluate(float position)
    {
        if (_stops.Length == 0)
            return Color.White;
        if (position <= _stops[0].At)
            return _stops[0].Color;
        // The first stop above the position ends the search, so the previous one is at or below it
        // and the divisor is positive. With stops at 0 and 0.5, position 0.25 blends halfway. Two
        // stops at the same position make a hard edge.
        for (var i = 1; i < _stops.Length; i++)
            if (position < _stops[i].At)
                return Color.Lerp(_stops[i - 1].Color, _stops[i].Color,
                    (position - _stops[i - 1].At) / (_stops[i].At - _stops[i - 1].At));
        return _stops[^1].Color;
    }

    public static Gradient Parse(string s, IFormatProvider? provider = null) =>
        TryParse(s, provider, out var gradient) ? gradient : throw new FormatException($"\"{s}\" is not a gradient");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider,
        [MaybeNullWhen(false)] out Gradient result)
    {
        result = null;
        var words = (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var stops = new (float, Color)[words.Length];
        for (var i = 0; i < words.Length; i++)
        {
            var colon = words[i].IndexOf(':');
            // One malformed word rejects the whole text. The provider is ignored, so "0.5" reads
            // the same in every culture.
            if (colon < 0
                || !float.TryParse(words[i].AsSpan(0, colon), NumberStyles.Float,
                    CultureInfo.InvariantCulture, out var at)
                || !Color.TryParseHex(words[i].AsSpan(colon + 1), out var color))
                return false;
            stops[i] = (at, color);
        }
        if (stops.Length == 0)
            return false;
        result = new Gradient(stops);
        return true;
    }
}
