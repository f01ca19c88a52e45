using System.Numerics;

namespace Movra.Engine;

/// <summary>A rectangle given by its lower left corner and size. Y grows upwards.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;

    public float Top => Y + Height;

    public Vector2 Center => new(X + Width / 2, Y + Height / 2);

    public static Rect FromEdges(float left, float bottom, float right, float top) =>
        new(left, bottom, right - left, top - bottom);

    public bool Contains(Vector2 point) => point.X >= X && point.X <= Right && point.Y >= Y && point.Y <= Top;

    /// <summary>Returns the smallest rectangle that contains both.</summary>
    public Rect Union(in Rect other) =>
        FromEdges(Math.Min(X, other.X), Math.Min(Y, other.Y), Math.Max(Right, other.Right), Math.Max(Top, other.Top));

    public bool Overlaps(in Rect other) => other.X < Right && other.Right > X && other.Y < Top && other.Top > Y;
}
