using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

[TemplateKind("box")]
public sealed class Box : Shape
{
    /// <summary>
    /// Size of the upper side as a fraction of the lower side. Below 1 the sides slope inwards, and (0, 0) makes a
    /// pyramid.
    /// </summary>
    public Vector2 Top { get; set; } = Vector2.One;

    protected override void Build(MeshBuilder builder) => builder.AddBox(Size, Top);
}
