using Plane = System.Numerics.Plane;

namespace Movra.Game;

/// <summary>Calculations with vectors, lines, planes and angles.</summary>
public static class MathUtils
{
    /// <summary>
    /// Returns a vector of length 1 in the same direction, or zero if the given vector is almost zero.
    /// </summary>
    public static Vector3 Direction(Vector3 vector) =>
        vector.Length() is var length and > 1e-5f ? vector / length : Vector3.Zero;

    /// <summary>Returns the point nearest to P on the line segment from A to B.</summary>
    public static Vector3 GetClosestPoint2Line(Vector3 A, Vector3 B, Vector3 P) =>
        Vector3.Lerp(A, B, Math.Clamp(ProjectionFactor(A, B, P), 0, 1));

    public static bool IsInsideLineSegment(Vector3 lineA, Vector3 lineB, Vector3 point) =>
        ProjectionFactor(lineA, lineB, point) is >= 0 and <= 1;

    /// <summary>
    /// Projects P onto the line through A and B, but not beyond B. Returns the distances from there to A and B.
    /// </summary>
    public static void GetLineEdgeDistances(Vector3 A, Vector3 B, Vector3 P, out float distFromA, out float distFromB)
    {
        var projection = Vector3.Lerp(A, B, Math.Min(ProjectionFactor(A, B, P), 1));
        (distFromA, distFromB) = (Vector3.Distance(projection, A), Vector3.Distance(projection, B));
    }

    public static float PlaneDotCoordinate(Plane plane, Vector3 value) => Plane.DotCoordinate(plane, value);

    public static Vector3 GetClosestPoint2Plane(Plane plane, Vector3 inpos) =>
        inpos - plane.Normal * PlaneDotCoordinate(plane, inpos);

    public static bool TestSphereFrustum(Plane[] planes, Vector3 center, float radius) =>
        Array.TrueForAll(planes, plane => PlaneDotCoordinate(plane, center) + radius >= 0);

    /// <summary>Returns 180 for angles below -179, -180 for angles above 179, and all other angles unchanged.</summary>
    public static float WrapAngle180(float angle) => angle < -179 ? 180 : angle > 179 ? -180 : angle;

    /// <summary>Returns 360 for angles below -359, -360 for angles above 359, and all other angles unchanged.</summary>
    public static float WrapAngle360(float angle) => angle < -359 ? 360 : angle > 359 ? -360 : angle;

    /// <summary>Calculates the ends of a line that crosses an object from side to side.</summary>
    public static void CalculateLinePoints(Transform xform, out Vector3 pt1, out Vector3 pt2, float zoffset = 0,
        bool reversed = false)
    {
        var middle = xform.Position + xform.Forward * (reversed ? -zoffset : zoffset);
        var half = xform.Right * (xform.WorldScale.X / 2);
        (pt1, pt2) = (middle - half, middle + half);
    }

    /// <summary>
    /// Returns the local axis along which an object is farthest from its parent, as a signed unit vector. Also returns
    /// the index of that axis and the signed distance along it.
    /// </summary>
    public static Vector3 CalculateDirection(Transform xform, out int direction, out float length)
    {
        var offset = OffsetOf(xform);
        var size = Vector3.Abs(offset);
        direction = size.Z > Math.Max(size.X, size.Y) ? 2 : size.Y > size.X ? 1 : 0;
        length = offset[direction];
        return Vector3.Zero.WithElement(direction, length < 0 ? -1 : 1);
    }

    public static Vector3 CalculateDirectionAxis(Transform xform) => CalculateDirection(xform, out _, out _);

    public static Vector3 CalculateDirectionAxis(Transform xform, out Vector3 offset)
    {
        offset = OffsetOf(xform);
        return CalculateDirectionAxis(xform);
    }

    private static Vector3 OffsetOf(Transform xform) =>
        xform.InverseTransformDirection(xform.Position - (xform.Parent?.Position ?? default));

    private static float ProjectionFactor(Vector3 a, Vector3 b, Vector3 point) =>
        a == b ? 0 : Vector3.Dot(point - a, b - a) / (b - a).LengthSquared();
}
