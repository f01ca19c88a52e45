using System.Numerics;

namespace Movra.Engine;

/// <summary>Steps and angles between vectors. Angles are degrees.</summary>
public static class Vectors
{
    /// <summary>Goes on toward a point by at most some distance, and no farther than the point.</summary>
    public static Vector3 MoveToward(Vector3 from, Vector3 to, float max)
    {
        var way = to - from;
        var length = way.Length();
        return length <= max || length == 0 ? to : from + way * (max / length);
    }

    public static float MoveToward(float from, float to, float max) =>
        Math.Abs(to - from) <= max ? to : from + Math.Sign(to - from) * max;

    /// <summary>From 0 to 180; 0 when one of them has no length.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        var lengths = Math.Sqrt((double)a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-15
            ? 0
            : (float)(Math.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)) * (180 / Math.PI));
    }

    /// <summary>The angle with a minus when the turn from a to b runs against the axis.</summary>
    public static float SignedAngle(Vector3 a, Vector3 b, Vector3 axis) =>
        Angle(a, b) * (Vector3.Dot(axis, Vector3.Cross(a, b)) < 0 ? -1 : 1);

    /// <summary>The shorter way from one angle to another, above -180 and up to 180.</summary>
    public static float AngleBetween(float from, float to)
    {
        var way = (to - from) % 360;
        return way > 180 ? way - 360 : way <= -180 ? way + 360 : way;
    }

    /// <summary>Turns at an even rate from one direction to another, while the length changes evenly too.</summary>
    public static Vector3 Slerp(Vector3 a, Vector3 b, float share)
    {
        var (lengthA, lengthB) = (a.Length(), b.Length());
        var angle = Angle(a, b);
        if (angle < 0.01f || lengthA == 0 || lengthB == 0)
            return Vector3.Lerp(a, b, share);
        var axis = Vector3.Cross(a, b);
        // Opposite directions have no plane of their own; any will do.
        if (axis.LengthSquared() < 1e-10f * lengthA * lengthB)
            axis = Math.Abs(a.Y) < 0.9f * lengthA ? Vector3.Cross(a, Vector3.UnitY) : Vector3.Cross(a, Vector3.UnitX);
        return Vector3.Transform(a / lengthA, Rotations.FromAxisAngle(axis, angle * share))
            * float.Lerp(lengthA, lengthB, share);
    }
}
