using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// A flat outline with some thickness: its corners run clockwise as parts of the size, from the foot's middle.
/// </summary>
[TemplateKind("board")]
public sealed class Board : Shape
{
    public Vector2[] Outline { get; set; } = [];

    /// <summary>With this it is thickest there and sharp at its edge. Every corner must be in sight of it.</summary>
    public Vector2? Peak { get; set; }

    protected override void Build(MeshBuilder builder)
    {
        Span<Vector2> corners = stackalloc Vector2[Math.Min(Outline.Length, 64)];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = Outline[i] * new Vector2(Size.X, Size.Y);
        if (Peak is { } peak)
            builder.AddFacets(corners, peak * new Vector2(Size.X, Size.Y), Size.Z);
        else
            builder.AddExtrusion(corners, Size.Z);
    }
}
