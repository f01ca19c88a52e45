using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>A tube that can bend and taper, for hair, horns, limbs, bows and eyebrows.</summary>
[TemplateKind("strand")]
public sealed class Strand : Shape
{
    /// <summary>Points along the middle of the tube, each with x, y, z and the radius there.</summary>
    public Vector4[] Points { get; set; } = [];

    /// <summary>Thickness as a fraction of the width. The flat side faces away from the origin.</summary>
    public float Flat { get; set; } = 1;

    public int Sides { get; set; } = 6;

    protected override void Build(MeshBuilder builder) => builder.AddStrand(Points, Flat, Math.Clamp(Sides, 3, 32));
}
