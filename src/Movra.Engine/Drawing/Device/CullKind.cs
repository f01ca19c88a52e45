namespace Movra.Engine.Drawing;

/// <summary>Which faces aren't drawn. The corners of a front face run clockwise.</summary>
public enum CullKind
{
    None,
    Back,
    Front,
}
