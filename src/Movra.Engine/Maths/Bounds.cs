using System.Numerics;

namespace Movra.Engine;

/// <summary>A box along the axes. The default one is empty and grows to whatever is added.</summary>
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

    /// <summary>The part that lies in another box; empty when none does.</summary>
    public Bounds Intersect(in Bounds other)
    {
        var (min, max) = (Vector3.Max(Min, other.Min), Vector3.Min(Max, other.Max));
        return IsEmpty || other.IsEmpty || min.X > max.X || min.Y > max.Y || min.Z > max.Z
            ? default
            : new Bounds(min, max);
    }

    /// <summary>The box around this one once it is placed.</summary>
    public Bounds Transform(in Matrix4x4 place)
    {
        if (IsEmpty)
            return this;
        var center = Vector3.Transform(Center, place);
        var half = Size / 2;
        var reach = Vector3.Abs(new Vector3(place.M11, place.M12, place.M13)) * half.X
            + Vector3.Abs(new Vector3(place.M21, place.M22, place.M23)) * half.Y
            + Vector3.Abs(new Vector3(place.M31, place.M32, place.M33)) * half.Z;
        return new Bounds(center - reach, center + reach);
    }
}
