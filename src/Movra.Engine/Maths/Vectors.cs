using System.Numerics;

namespace Movra.Engine;

/// <summary>Calculates with vectors and angles. Angles are in degrees.</summary>
public static class Vectors
{
    /// <summary>Moves from one point towards another by at most the given distance, and never beyond it.</summary>
    public static Vector3 MoveToward(Vector3 from, Vector3 to, float maxDistance)
    {
        var difference = to - from;
        var length = difference.Length();
        return length <= maxDistance || length == 0 ? to : from + difference * (maxDistance / length);
    }

    public static float MoveToward(float from, float to, float maxDistance) =>
        Math.Abs(to - from) <= maxDistance ? to : from + Math.Sign(to - from) * maxDistance;

    /// <summary>Returns the angle between two vectors, from 0 to 180, or 0 if one of them has no length.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        var lengths = Math.Sqrt((double)a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-15
            ? 0
            : (float)(Math.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)) * (180 / Math.PI));
    }

    /// <summary>
    /// Returns the angle between two vectors. It is negative if the cross product of a and b points against the axis.
    /// </summary>
    public static float SignedAngle(Vector3 a, Vector3 b, Vector3 axis) =>
        Angle(a, b) * (Vector3.Dot(axis, Vector3.Cross(a, b)) < 0 ? -1 : 1);

    /// <summary>
    /// Returns the shorter rotation from one angle to another, as an angle greater than -180 and at most 180.
    /// </summary>
    public static float AngleBetween(float from, float to)
    {
        var difference = (to - from) % 360;
        return difference > 180 ? difference - 360 : difference <= -180 ? difference + 360 : difference;
    }

    /// <summary>Interpolates between two vectors. Direction and length both change at a constant rate.</summary>
    public static Vector3 Slerp(Vector3 a, Vector3 b, float fraction)
    {
        var (lengthA, lengthB) = (a.Length(), b.Length());
        var angle = Angle(a, b);
        if (angle < 0.01f || lengthA == 0 || lengthB == 0)
            return Vector3.Lerp(a, b, fraction);
        var axis = Vector3.Cross(a, b);
        // Uses any perpendicular axis for opposite vectors, because their cross product has no length.
        if (axis.LengthSquared() < 1e-10f * lengthA * lengthB)
            axis = Math.Abs(a.Y) < 0.9f * lengthA ? Vector3.Cross(a, Vector3.UnitY) : Vector3.Cross(a, Vector3.UnitX);
        return Vector3.Transform(a / lengthA, Rotations.FromAxisAngle(axis, angle * fraction))
            * float.Lerp(lengthA, lengthB, fraction);
    }
}
