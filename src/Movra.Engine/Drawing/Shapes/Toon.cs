namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// The shapes below it are a character's: lit in two tones with a rim, and drawn round with ink. Its settings change
/// the look of the whole figure, a rider included.
/// </summary>
public sealed class Toon : Component
{
    internal const string Solid = "Toon";
    internal const string Fading = "Toon-Fade";

    private static readonly ShaderProperty s_fade = "_Fade";
    private static readonly ShaderProperty s_tint = "_TintColor";
    private static readonly ShaderProperty s_flash = "_Flash";

    private Material? _material;
    private (BlobShadow Shadow, float Strength)[] _shadows = [];
    private (Billboard Glow, Color Color)[] _glows = [];

    /// <summary>How much of it shows, from 1 down to 0.</summary>
    [NotInTemplate]
    public float Fade
    {
        get => _material?.GetFloat(s_fade) ?? 1;
        set
        {
            Own.Set(s_fade, value);
            Own.Shader = Shader.Find(value < 1 ? Fading : Solid);
            foreach (var (shadow, strength) in _shadows)
                shadow.Strength = strength * value;
            foreach (var (glow, color) in _glows)
                glow.Color = new Color(color.R, color.G, color.B, color.A * value);
        }
    }

    /// <summary>Its colours are multiplied by twice this: a middle grey changes nothing.</summary>
    [NotInTemplate]
    public Color Tint
    {
        get => _material?.GetColor(s_tint) ?? new Color(0.5f, 0.5f, 0.5f, 0.5f);
        set => Own.Set(s_tint, value);
    }

    /// <summary>How far it has turned white, from 0 to 1.</summary>
    [NotInTemplate]
    public float Flash
    {
        get => _material?.GetFloat(s_flash) ?? 0;
        set => Own.Set(s_flash, value);
    }

    /// <summary>As <see cref="Material.RenderQueue"/>.</summary>
    [NotInTemplate]
    public int RenderQueue
    {
        get => _material?.RenderQueue ?? Shader.Find(Solid).RenderQueue;
        set => Own.RenderQueue = value;
    }

    /// <summary>Figures share one material until one of them looks different.</summary>
    private Material Own => _material ??= Separate();

    private Material Separate()
    {
        var material = new Material(Solid);
        foreach (var renderer in Object.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
            if (renderer.ShaderName == Solid)
                renderer.Material = material;
        _shadows = [.. Object.GetComponentsInChildren<BlobShadow>(includeInactive: true).Select(s => (s, s.Strength))];
        _glows = [.. Object.GetComponentsInChildren<Billboard>(includeInactive: true).Select(g => (g, g.Color))];
        return material;
    }
}
