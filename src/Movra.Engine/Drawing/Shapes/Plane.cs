using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

[TemplateKind("plane")]
public sealed class Plane : Shape
{
    protected override void Build(MeshBuilder builder) => builder.AddPlane(new Vector2(Size.X, Size.Z));
}
