using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>Cloth around the y axis, open towards +z, for capes, skirts and hoods.</summary>
[TemplateKind("drape")]
public sealed class Drape : Shape
{
    /// <summary>
    /// The cloth's rows from the hem up, each with its radius, height, offset along z, and the angle in degrees that it
    /// covers.
    /// </summary>
    public Vector4[] Rows { get; set; } = [];

    /// <summary>Number of folds, their depth at the hem, and how far the hem rises between them.</summary>
    public Vector3 Folds { get; set; }

    public Color? Lining { get; set; }

    protected override void Build(MeshBuilder builder)
    {
        builder.Matrix = Matrix4x4.CreateScale(Size) * builder.Matrix;
        builder.AddDrape(Rows, Folds, Lining ?? Color);
    }
}
