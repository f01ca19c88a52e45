using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

[TemplateKind("box")]
public sealed class Box : Shape
{
    /// <summary>
    /// The size of its upper side as parts of the lower one's: smaller makes a stump, (0, 0) a pyramid.
    /// </summary>
    public Vector2 Top { get; set; } = Vector2.One;

    protected override void Build(MeshBuilder builder) => builder.AddBox(Size, Top);
}
