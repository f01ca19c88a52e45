namespace Movra.Engine.Drawing;

/// <summary>Which faces aren't drawn. Seen from the front, the vertices of a face are in clockwise order.</summary>
public enum CullKind
{
    None,
    Back,
    Front,
}
