/*
 * Copies ambient light and fog values into the current lights when the component is enabled, so
 * later changes to its properties have no effect until it is enabled again.
 */
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>Sets the scene's <see cref="RenderSettings"/> when the component is enabled.</summary>
[TemplateKind("surroundings")]
public sealed class Surroundings : Component
{
    private static readonly RenderSettings s_defaults = new();

    public Color Sky { get; set; } = s_defaults.Sky;

    public Color Ground { get; set; } = s_defaults.Ground;

    /// <summary>
    /// Differs from the default of the settings, where fog is off.
    /// </summary>
    public bool HasFog { get; set; } = true;

    public Color FogColor { get; set; } = s_defaults.FogColor;

    public float FogStart { get; set; } = s_defaults.FogStart;

    public float FogEnd { get; set; } = s_defaults.FogEnd;

    public float FogDensity { get; set; } = s_defaults.FogDensity;

    /// <summary>
    /// Replaces the whole object, since it is immutable; the new reference also changes the result
    /// of Lights.GetVisualHash.
    /// </summary>
    protected internal override void OnEnabled() => Lights.Current.Settings = new RenderSettings
    {
        Sky = Sky,
        Ground = Ground,
        HasFog = HasFog,
        FogColor = FogColor,
        FogStart = FogStart,
        FogEnd = FogEnd,
        FogDensity = FogDensity,
    };
}
