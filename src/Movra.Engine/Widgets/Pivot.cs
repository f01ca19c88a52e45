using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>The point of a rectangle that lies at its object's position.</summary>
public enum Pivot
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,
}

public static class Pivots
{
    /// <summary>
    /// Returns the point's position in the rectangle, from (0, 0) at the lower left corner to (1, 1) at the upper right
    /// one.
    /// </summary>
    public static Vector2 GetOffset(this Pivot pivot) => new((int)pivot % 3 / 2f, 1 - (int)pivot / 3 / 2f);
}
