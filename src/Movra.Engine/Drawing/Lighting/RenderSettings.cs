namespace Movra.Engine.Drawing;

/// <summary>
/// The light and air of the scene as a whole. It is a plain value: read it from <see cref="Lights.Settings"/>, keep it,
/// and put it back when the scene returns.
/// </summary>
public sealed record RenderSettings
{
    /// <summary>The light from above on faces that look up, and from the ground on those that look down.</summary>
    public Color Sky { get; init; } = new(0.40f, 0.47f, 0.60f);

    public Color Ground { get; init; } = new(0.30f, 0.24f, 0.20f);

    public bool HasFog { get; init; }

    public Color FogColor { get; init; } = new(0.75f, 0.84f, 0.93f);

    /// <summary>The distances at which the haze begins and is thickest.</summary>
    public float FogStart { get; init; } = 34;

    public float FogEnd { get; init; } = 110;

    /// <summary>How much it hides where it is thickest.</summary>
    public float FogDensity { get; init; } = 0.75f;

    /// <summary>The same light from everywhere.</summary>
    public RenderSettings WithFlatAmbient(Color color) => this with { Sky = color, Ground = color };
}
