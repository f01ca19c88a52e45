using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>
/// A directional light, like the sun, which shines along its object's forward axis. Each layer is lit by one light
/// only. If several lights include the layer, the one with the fewest layers is used.
/// </summary>
[TemplateKind("light")]
public sealed class Light : Component
{
    public Color Color { get; set; } = new(1, 0.85f, 0.66f);

    public float Strength { get; set; } = 1;

    /// <summary>The layers that are lit, as a bit mask.</summary>
    public int CullingMask { get; set; } = Layers.AllMask;

    public bool CastsShadows { get; set; }

    protected internal override void OnEnabled() => Lights.Current.Add(this);

    protected internal override void OnDisabled() => Lights.Current.Remove(this);
}
