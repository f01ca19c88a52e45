using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>A tube that bends and tapers: hair, horns, limbs, bows, brows.</summary>
[TemplateKind("strand")]
public sealed class Strand : Shape
{
    /// <summary>What it runs through, each as x, y, z and the radius there.</summary>
    public Vector4[] Points { get; set; } = [];

    /// <summary>Its thickness as a part of its width; the flat side looks away from the origin.</summary>
    public float Flat { get; set; } = 1;

    public int Sides { get; set; } = 6;

    protected override void Build(MeshBuilder builder) => builder.AddStrand(Points, Flat, Math.Clamp(Sides, 3, 32));
}
