using Plane = System.Numerics.Plane;

namespace Movra.Game;

/// <summary>Points against lines and planes.</summary>
public static class MathUtils
{
    /// <summary>Of length 1, or none for no way.</summary>
    public static Vector3 Direction(Vector3 way) =>
        way.Length() is var length and > 1e-5f ? way / length : Vector3.Zero;

    public static Vector3 GetClosestPoint2Line(Vector3 A, Vector3 B, Vector3 P) =>
        Vector3.Lerp(A, B, Math.Clamp(Along(A, B, P), 0, 1));

    public static bool IsInsideLineSegment(Vector3 lineA, Vector3 lineB, Vector3 point) =>
        Along(lineA, lineB, point) is >= 0 and <= 1;

    public static void GetLineEdgeDistances(Vector3 A, Vector3 B, Vector3 P, out float distFromA, out float distFromB)
    {
        var foot = Vector3.Lerp(A, B, Math.Min(Along(A, B, P), 1));
        (distFromA, distFromB) = (Vector3.Distance(foot, A), Vector3.Distance(foot, B));
    }

    public static float PlaneDotCoordinate(Plane plane, Vector3 value) => Plane.DotCoordinate(plane, value);

    public static Vector3 GetClosestPoint2Plane(Plane plane, Vector3 inpos) =>
        inpos - plane.Normal * PlaneDotCoordinate(plane, inpos);

    public static bool TestSphereFrustum(Plane[] planes, Vector3 center, float radius) =>
        Array.TrueForAll(planes, plane => PlaneDotCoordinate(plane, center) + radius >= 0);

    public static float WrapAngle180(float angle) => angle < -179 ? 180 : angle > 179 ? -180 : angle;

    public static float WrapAngle360(float angle) => angle < -359 ? 360 : angle > 359 ? -360 : angle;

    /// <summary>The ends of a line across an object, as long as it is wide.</summary>
    public static void CalculateLinePoints(Transform xform, out Vector3 pt1, out Vector3 pt2, float zoffset = 0,
        bool reversed = false)
    {
        var middle = xform.Position + xform.Forward * (reversed ? -zoffset : zoffset);
        var half = xform.Right * (xform.WorldScale.X / 2);
        (pt1, pt2) = (middle - half, middle + half);
    }

    /// <summary>
    /// The object's own axis along which it lies farthest from its parent, with its number and that distance.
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

    public static Vector3 CalculateDirectionAxis(Transform xform, out Vector3 axis_out)
    {
        axis_out = OffsetOf(xform);
        return CalculateDirectionAxis(xform);
    }

    private static Vector3 OffsetOf(Transform xform) =>
        xform.InverseTransformDirection(xform.Position - (xform.Parent?.Position ?? default));

    private static float Along(Vector3 a, Vector3 b, Vector3 point) =>
        a == b ? 0 : Vector3.Dot(point - a, b - a) / (b - a).LengthSquared();
}
