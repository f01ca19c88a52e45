using System.Numerics;

namespace Movra.Engine;

/// <summary>An axis-aligned box. The default value is empty.</summary>
public readonly record struct Bounds
{
    private readonly bool _isFilled;

    public Bounds(Vector3 min, Vector3 max) => (Min, Max, _isFilled) = (min, max, true);

    public Vector3 Min { get; }

    public Vector3 Max { get; }

    public bool IsEmpty => !_isFilled;

    public Vector3 Center => (Min + Max) / 2;

    public Vector3 Size => Max - Min;

    public Bounds Include(Vector3 point) =>
        _isFilled ? new(Vector3.Min(Min, point), Vector3.Max(Max, point)) : new(point, point);

    public Bounds Include(in Bounds other) =>
        other.IsEmpty ? this : IsEmpty ? other : new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>Returns the part that both boxes have in common, which may be empty.</summary>
    public Bounds Intersect(in Bounds other)
    {
        var (min, max) = (Vector3.Max(Min, other.Min), Vector3.Min(Max, other.Max));
        return IsEmpty || other.IsEmpty || min.X > max.X || min.Y > max.Y || min.Z > max.Z
            ? default
            : new Bounds(min, max);
    }

    /// <summary>Returns the smallest axis-aligned box around this one after a transformation.</summary>
    public Bounds Transform(in Matrix4x4 matrix)
    {
        if (IsEmpty)
            return this;
        var center = Vector3.Transform(Center, matrix);
        var halfSize = Size / 2;
        var newHalfSize = Vector3.Abs(new Vector3(matrix.M11, matrix.M12, matrix.M13)) * halfSize.X
            + Vector3.Abs(new Vector3(matrix.M21, matrix.M22, matrix.M23)) * halfSize.Y
            + Vector3.Abs(new Vector3(matrix.M31, matrix.M32, matrix.M33)) * halfSize.Z;
        return new Bounds(center - newHalfSize, center + newHalfSize);
    }
}
