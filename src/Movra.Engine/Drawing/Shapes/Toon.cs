namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// Draws the shapes of its object and all descendants as a cartoon character, with two tones of light, a bright rim and
/// outlines. Its properties change the whole figure, including a rider.
/// </summary>
public sealed class Toon : Component
{
    internal const string SolidShader = "Toon";
    internal const string FadingShader = "Toon-Fade";

    private static readonly ShaderProperty s_fade = "_Fade";
    private static readonly ShaderProperty s_tint = "_TintColor";
    private static readonly ShaderProperty s_flash = "_Flash";

    private Material? _material;
    private (BlobShadow Shadow, float Strength)[] _shadows = [];
    private (Billboard Glow, Color Color)[] _glows = [];

    /// <summary>How much of the figure is visible, from 1 down to 0.</summary>
    [NotInTemplate]
    public float Alpha
    {
        get => _material?.GetFloat(s_fade) ?? 1;
        set
        {
            OwnMaterial.Set(s_fade, value);
            OwnMaterial.Shader = Shader.Find(value < 1 ? FadingShader : SolidShader);
            foreach (var (shadow, strength) in _shadows)
                shadow.Strength = strength * value;
            foreach (var (glow, color) in _glows)
                glow.Color = new Color(color.R, color.G, color.B, color.A * value);
        }
    }

    /// <summary>
    /// The colours of the figure are multiplied by twice this colour, so a medium grey changes nothing.
    /// </summary>
    [NotInTemplate]
    public Color Tint
    {
        get => _material?.GetColor(s_tint) ?? new Color(0.5f, 0.5f, 0.5f, 0.5f);
        set => OwnMaterial.Set(s_tint, value);
    }

    /// <summary>How white the figure is, from 0 for its normal colours to 1.</summary>
    [NotInTemplate]
    public float Flash
    {
        get => _material?.GetFloat(s_flash) ?? 0;
        set => OwnMaterial.Set(s_flash, value);
    }

    /// <summary>Position in the drawing order, as in <see cref="Material.RenderQueue"/>.</summary>
    [NotInTemplate]
    public int RenderQueue
    {
        get => _material?.RenderQueue ?? Shader.Find(SolidShader).RenderQueue;
        set => OwnMaterial.RenderQueue = value;
    }

    /// <summary>
    /// The figure's own material, created when one of its properties is first set. Until then, all figures share one.
    /// </summary>
    private Material OwnMaterial => _material ??= CreateOwnMaterial();

    private Material CreateOwnMaterial()
    {
        var material = new Material(SolidShader);
        foreach (var renderer in Object.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
            if (renderer.ShaderName == SolidShader)
                renderer.Material = material;
        _shadows = [.. Object.GetComponentsInChildren<BlobShadow>(includeInactive: true).Select(s => (s, s.Strength))];
        _glows = [.. Object.GetComponentsInChildren<Billboard>(includeInactive: true).Select(g => (g, g.Color))];
        return material;
    }
}
