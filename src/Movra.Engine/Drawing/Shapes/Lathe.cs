using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// A round shape given by its outline: the radius and height of each corner from the bottom up, as fractions of <see
/// cref="Shape.Size"/>.
/// </summary>
[TemplateKind("lathe")]
public sealed class Lathe : RoundShape
{
    public Vector2[] Outline { get; set; } = [];

    protected override void Build(MeshBuilder builder)
    {
        builder.Matrix = Matrix4x4.CreateScale(Size) * builder.Matrix;
        builder.AddLathe(Outline, Sides, IsSmooth);
    }
}
