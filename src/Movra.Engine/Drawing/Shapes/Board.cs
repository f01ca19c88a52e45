using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// A flat outline with a thickness. Its corners are in clockwise order, measured from the middle of the bottom edge as
/// fractions of the size.
/// </summary>
[TemplateKind("board")]
public sealed class Board : Shape
{
    public Vector2[] Outline { get; set; } = [];

    /// <summary>
    /// If set, the board is thickest at this point and sharp at the edges. A straight line from the point to each
    /// corner has to lie within the outline.
    /// </summary>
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
