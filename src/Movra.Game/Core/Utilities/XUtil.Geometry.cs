namespace Movra.Game;

public static partial class XUtil
{
    /// <summary>
    /// Two crossings that are closer than this count as one, because at a corner, a segment crosses two edges at the
    /// same point. The distance is a fraction of the segment's length.
    /// </summary>
    private const float MinCrossingDistance = 1e-5f;

    /// <summary>
    /// Finds the intersection <paramref name="p"/> of two segments, each given as (x1, y1, x2, y2). <paramref
    /// name="t1"/> and <paramref name="t2"/> are the positions of the intersection along the segments, from 0 to 1.
    /// Returns false if the segments don't intersect.
    /// </summary>
    public static bool LineSegmentIntersect(Vector4 s1, Vector4 s2, out float t1, out float t2, out Vector2 p)
    {
        t1 = t2 = 0;
        p = Vector2.Zero;
        var (x1, y1, x2, y2) = (s1.X, s1.Y, s1.Z, s1.W);
        var (x3, y3, x4, y4) = (s2.X, s2.Y, s2.Z, s2.W);
        var d = (y1 - y2) * (x4 - x3) - (x1 - x2) * (y4 - y3);
        if (d == 0)
            return false;
        t1 = ((y3 - y4) * (x1 - x3) + (x4 - x3) * (y1 - y3)) / d;
        t2 = ((y1 - y2) * (x1 - x3) + (x2 - x1) * (y1 - y3)) / d;
        p = new Vector2(x1 + (x2 - x1) * t1, y1 + (y2 - y1) * t1);
        return t1 is >= 0 and <= 1 && t2 is >= 0 and <= 1;
    }

    /// <summary>
    /// Finds the points where a segment crosses the border of a rectangle, the one nearer to the segment's start first.
    /// </summary>
    /// <param name="rect">The lower left and the upper right corner.</param>
    /// <returns>The number of crossings: 0, 1 or 2.</returns>
    public static int LineSegmentRectIntersect(Vector4 s, Vector4 rect, out Vector2 p1, out Vector2 p2)
    {
        var (left, bottom, right, top) = (rect.X, rect.Y, rect.Z, rect.W);
        ReadOnlySpan<Vector4> edges =
        [
            new(left, bottom, left, top), new(left, top, right, top), new(right, top, right, bottom),
            new(right, bottom, left, bottom),
        ];
        p1 = p2 = Vector2.Zero;
        var crossings = 0;
        var firstPosition = 0f;
        foreach (var edge in edges)
        {
            if (!LineSegmentIntersect(s, edge, out var position, out _, out var point))
                continue;
            if (crossings == 0)
            {
                p1 = point;
                firstPosition = position;
                crossings = 1;
            }
            else if (MathF.Abs(position - firstPosition) > MinCrossingDistance)
            {
                (p1, p2) = position < firstPosition ? (point, p1) : (p1, point);
                return 2;
            }
        }
        return crossings;
    }

    /// <summary>
    /// Cuts a segment to the part inside a rectangle, including its border. Returns false if the segment lies outside.
    /// </summary>
    /// <param name="include_inside">The return value for a segment that lies entirely inside.</param>
    public static bool GetRelationLine(
        Vector2 p1, Vector2 p2, Vector2 lowerLeft, Vector2 upperRight, out Vector2 clippedStart, out Vector2 clippedEnd,
        bool include_inside)
    {
        (clippedStart, clippedEnd) = (p1, p2);
        var (inside1, inside2) = (IsInside(p1), IsInside(p2));
        if (inside1 && inside2)
            return include_inside;
        var crossings =
            LineSegmentRectIntersect(new Vector4(p1, p2.X, p2.Y), new Vector4(lowerLeft, upperRight.X, upperRight.Y),
            out var a, out var b);
        if (crossings == 0)
            return inside1 || inside2;
        if (inside2)
            clippedStart = a;
        else if (inside1)
            clippedEnd = crossings == 2 ? b : a;
        else if (crossings == 2)
            (clippedStart, clippedEnd) = (a, b);
        else
            return false;
        return true;

        bool IsInside(Vector2 p) =>
            p.X >= lowerLeft.X && p.X <= upperRight.X && p.Y >= lowerLeft.Y && p.Y <= upperRight.Y;
    }

    /// <summary>Returns the distance between two cells of the world map as a text with one decimal place.</summary>
    public static string GetCastleDistance(int ax, int ay, int bx, int by)
    {
        var tenths = (int)MathF.Round(Vector2.Distance(new Vector2(ax, ay), new Vector2(bx, by)) * 10);
        return StringPool.Get($"{tenths / 10}.{tenths % 10}");
    }
}
