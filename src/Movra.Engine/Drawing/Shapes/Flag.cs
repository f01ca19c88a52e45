using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>Cloth that flutters in the wind and is attached at its left edge.</summary>
[TemplateKind("flag")]
public sealed class Flag : Shape
{
    public Flag() => Shade = 0;

    /// <summary>How far the loose edge moves.</summary>
    public float Flutter { get; set; } = 0.12f;

    /// <summary>Depth of the notch in the loose edge, as a fraction of the width.</summary>
    public float Notch { get; set; }

    internal override bool IsDynamic => Flutter > 0;

    protected override void Build(MeshBuilder builder) => builder.AddCloth(new Vector2(Size.X, Size.Y), Flutter, Notch);
}
