using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

[TemplateKind("sphere")]
public sealed class Sphere : RoundShape
{
    public Sphere() => Sides = 8;

    protected override void Build(MeshBuilder builder) => builder.AddSphere(Size, Sides, IsSmooth);
}
