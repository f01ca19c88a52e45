namespace Movra.Engine.Templates;

/// <summary>The colours that texts have on one ground.</summary>
/// <param name="Plain">Stands for white, black and dark grey, which all mean "nothing special" on some ground.</param>
/// <param name="Muted">Stands for light grey.</param>
/// <param name="Hues">Every other colour becomes the nearest of these.</param>
public sealed record Inks(Color Plain, Color Muted, Color[] Hues)
{
    private const float MinChroma = 0.15f;

    public bool Has(Color color) =>
        color.WithAlpha(1) is var solid && (solid == Plain || solid == Muted || Hues.Contains(solid));

    public Color For(Color color)
    {
        if (Has(color))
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
