using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>The point of a rectangle that stands on its object's position.</summary>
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
    /// <summary>Where the point lies: from (0, 0) at the lower left corner to (1, 1).</summary>
    public static Vector2 Offset(this Pivot pivot) => new((int)pivot % 3 / 2f, 1 - (int)pivot / 3 / 2f);
}
