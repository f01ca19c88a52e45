using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// A sphere with its centre at the object's position, which makes it easy to rotate and to place on other shapes.
/// </summary>
[TemplateKind("ball")]
public sealed class Ball : RoundShape
{
    protected override void Build(MeshBuilder builder)
    {
        builder.Matrix = Matrix4x4.CreateTranslation(0, -Size.Y / 2, 0) * builder.Matrix;
        builder.AddSphere(Size, Sides, IsSmooth);
    }
}
