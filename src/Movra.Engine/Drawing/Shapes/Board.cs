using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>A flat outline with some thickness: its corners run clockwise as parts of the size, from the foot's middle.</summary>
[TemplateKind("board")]
public sealed class Board : Shape
{
    public Vector2[] Outline { get; set; } = [];

    protected override void Build(MeshBuilder builder)
    {
        Span<Vector2> corners = stackalloc Vector2[Math.Min(Outline.Length, 64)];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = Outline[i] * new Vector2(Size.X, Size.Y);
        builder.AddExtrusion(corners, Size.Z);
    }
}
