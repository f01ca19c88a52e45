using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

[TemplateKind("cone")]
public sealed class Cone : RoundShape
{
    protected override void Build(MeshBuilder builder)
    {
        builder.Matrix = Matrix4x4.CreateScale(Size) * builder.Matrix;
        builder.AddLathe([new(0, 0), new(0.5f, 0), new(0, 1)], Sides, IsSmooth);
    }
}
