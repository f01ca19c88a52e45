namespace Movra.Engine.Templates;

/// <summary>The text colours that are used on one background.</summary>
/// <param name="Plain">Replaces white, black and dark grey, each of which is the normal text colour on some
/// background.</param>
/// <param name="Muted">Replaces medium grey.</param>
/// <param name="Hues">Replace all other colours, each by the one with the most similar hue.</param>
public sealed record Inks(Color Plain, Color Muted, Color[] Hues)
{
    private const float MinChroma = 0.15f;

    public bool Contains(Color color) =>
        color.WithAlpha(1) is var solid && (solid == Plain || solid == Muted || Hues.Contains(solid));

    public Color NearestTo(Color color)
    {
        if (Contains(color))
            return color;
        var (hue, chroma, value) = Measure(color);
        var ink = value is > 0.5f and < 0.8f ? Muted : Plain;
        if (chroma < MinChroma)
            return ink.WithAlpha(color.A);
        var nearest = float.MaxValue;
        foreach (var other in Hues)
        {
            var distance = MathF.Abs(MathF.IEEERemainder(Measure(other).Hue - hue, MathF.Tau));
            if (distance < nearest)
                (ink, nearest) = (other, distance);
        }
        return ink.WithAlpha(color.A);
    }

    private static (float Hue, float Chroma, float Value) Measure(Color c)
    {
        var (max, min) = (Math.Max(c.R, Math.Max(c.G, c.B)), Math.Min(c.R, Math.Min(c.G, c.B)));
        return (MathF.Atan2(MathF.Sqrt(3) * (c.G - c.B), 2 * c.R - c.G - c.B), max - min, max);
    }
}
