using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

[TemplateKind("cylinder")]
public sealed class Cylinder : RoundShape
{
    /// <summary>The upper width as a part of the lower one.</summary>
    public float Top { get; set; } = 1;

    /// <summary>
    /// How far its upper side reaches in from the edge; 0 for all the way. A wide ground that something else lies on
    /// costs time even where it is hidden.
    /// </summary>
    public float Rim { get; set; }

    protected override void Build(MeshBuilder builder)
    {
        builder.Matrix = Matrix4x4.CreateScale(Size) * builder.Matrix;
        var hole = Rim > 0 ? Math.Max(0, 0.5f * Top - Rim / Size.X) : 0;
        builder.AddLathe([new(0.5f, 0), new(0.5f * Top, 1), new(hole, 1)], Sides, IsSmooth);
    }
}
