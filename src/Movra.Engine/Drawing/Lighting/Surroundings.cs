using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>Gives a scene its <see cref="RenderSettings"/> when it appears.</summary>
[TemplateKind("surroundings")]
public sealed class Surroundings : Component
{
    private static readonly RenderSettings s_usual = new();

    public Color Sky { get; set; } = s_usual.Sky;

    public Color Ground { get; set; } = s_usual.Ground;

    public bool HasFog { get; set; } = true;

    public Color FogColor { get; set; } = s_usual.FogColor;

    public float FogStart { get; set; } = s_usual.FogStart;

    public float FogEnd { get; set; } = s_usual.FogEnd;

    public float FogDensity { get; set; } = s_usual.FogDensity;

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
