using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

[TemplateKind("cylinder")]
public sealed class Cylinder : RoundShape
{
    /// <summary>The upper width as a part of the lower one.</summary>
    public float Top { get; set; } = 1;

    protected override void Build(MeshBuilder builder)
    {
        builder.Place = Matrix4x4.CreateScale(Size) * builder.Place;
        builder.AddLathe([new(0.5f, 0), new(0.5f * Top, 1), new(0, 1)], Sides, IsSmooth);
    }
}
