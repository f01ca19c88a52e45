using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>Cloth round the y axis, open towards +z: capes, skirts, hoods.</summary>
[TemplateKind("drape")]
public sealed class Drape : Shape
{
    /// <summary>
    /// From the hem up: radius, height, how far it is moved along z, and the degrees that it reaches round.
    /// </summary>
    public Vector4[] Rows { get; set; } = [];

    /// <summary>How many folds, how deep they are at the hem, and how far the hem rises between them.</summary>
    public Vector3 Folds { get; set; }

    public Color? Lining { get; set; }

    protected override void Build(MeshBuilder builder)
    {
        builder.Matrix = Matrix4x4.CreateScale(Size) * builder.Matrix;
        builder.AddDrape(Rows, Folds, Lining ?? Color);
    }
}
