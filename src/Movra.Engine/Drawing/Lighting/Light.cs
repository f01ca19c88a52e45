using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>
/// A sun: it shines along its object's forward axis from everywhere. Each layer is lit by the one that is for the
/// fewest layers, else by the first.
/// </summary>
[TemplateKind("light")]
public sealed class Light : Component
{
    public Color Color { get; set; } = new(1, 0.85f, 0.66f);

    public float Strength { get; set; } = 1;

    /// <summary>The layers that it lights, one bit each.</summary>
    public int CullingMask { get; set; } = Layers.AllMask;

    public bool CastsShadows { get; set; }

    protected internal override void OnEnabled() => Lights.Current.Add(this);

    protected internal override void OnDisabled() => Lights.Current.Remove(this);
}
