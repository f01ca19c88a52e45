namespace Movra.Engine.Drawing;

/// <summary>
/// Ambient light and fog of the whole scene. The object is immutable, so code can keep the value of <see
/// cref="Lights.Settings"/> and restore it later.
/// </summary>
public sealed record RenderSettings
{
    /// <summary>
    /// Ambient light on faces that point up. Faces that point down have the colour <see cref="Ground"/>.
    /// </summary>
    public Color Sky { get; init; } = new(0.40f, 0.47f, 0.60f);

    public Color Ground { get; init; } = new(0.30f, 0.24f, 0.20f);

    public bool HasFog { get; init; }

    public Color FogColor { get; init; } = new(0.75f, 0.84f, 0.93f);

    /// <summary>Distance at which the fog begins. It is thickest from <see cref="FogEnd"/> on.</summary>
    public float FogStart { get; init; } = 34;

    public float FogEnd { get; init; } = 110;

    /// <summary>Opacity of the fog where it is thickest, from 0 to 1.</summary>
    public float FogDensity { get; init; } = 0.75f;

    /// <summary>Returns these settings with the same ambient light from all directions.</summary>
    public RenderSettings WithFlatAmbient(Color color) => this with { Sky = color, Ground = color };
}
