using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>A sphere about its place, so that it can be turned and laid on others.</summary>
[TemplateKind("ball")]
public sealed class Ball : RoundShape
{
    protected override void Build(MeshBuilder builder)
    {
        builder.Matrix = Matrix4x4.CreateTranslation(0, -Size.Y / 2, 0) * builder.Matrix;
        builder.AddSphere(Size, Sides, IsSmooth);
    }
}
