namespace Movra.Engine.Templates;

/// <summary>
/// The text colours for one background. <see cref="NearestTo"/> replaces any other colour by one of them.
/// </summary>
/// <param name="Plain">The normal text colour. Replaces black, white and all greys except medium grey.</param>
/// <param name="Muted">The colour of less important texts. Replaces medium grey.</param>
/// <param name="Hues">The colours with a hue. Any other colour is replaced by the one with the most similar
/// hue.</param>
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
