using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

[TemplateKind("cylinder")]
public sealed class Cylinder : RoundShape
{
    /// <summary>Width of the upper side as a fraction of the lower side.</summary>
    public float Top { get; set; } = 1;

    /// <summary>
    /// Width of the upper side's rim, which leaves a hole in the middle; 0 for no hole. Use it if something else covers
    /// the middle, because drawing a wide surface takes time even where it is hidden.
    /// </summary>
    public float Rim { get; set; }

    protected override void Build(MeshBuilder builder)
    {
        builder.Matrix = Matrix4x4.CreateScale(Size) * builder.Matrix;
        var hole = Rim > 0 ? Math.Max(0, 0.5f * Top - Rim / Size.X) : 0;
        builder.AddLathe([new(0.5f, 0), new(0.5f * Top, 1), new(hole, 1)], Sides, IsSmooth);
    }
}
