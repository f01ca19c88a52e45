using System.Numerics;

namespace Movra.Engine.Physics;

/// <summary>
/// A bounding volume hierarchy: the triangles of a mesh, sorted into nested boxes so that searches only test a few of
/// them.
/// </summary>
internal sealed class TriangleBvh
{
    private const int LeafSize = 4;

    private readonly Vector3[] _corners;
    private readonly List<Node> _nodes = [];

    public TriangleBvh(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indexes)
    {
        var count = indexes.Length / 3;
        var order = new int[count];
        var centers = new Vector3[count];
        for (var i = 0; i < count; i++)
        {
            order[i] = i;
            centers[i] = vertices[indexes[i * 3]] + vertices[indexes[i * 3 + 1]] + vertices[indexes[i * 3 + 2]];
        }
        _corners = new Vector3[count * 3];
        if (count > 0)
            AddNode(vertices, indexes, centers, order, 0, count);
        for (var i = 0; i < count * 3; i++)
            _corners[i] = vertices[indexes[order[i / 3] * 3 + i % 3]];
    }

    /// <summary>The corners of all triangles, three for each.</summary>
    public ReadOnlySpan<Vector3> Corners => _corners;

    public Vector3 Min => _nodes.Count > 0 ? _nodes[0].Min : default;

    public Vector3 Max => _nodes.Count > 0 ? _nodes[0].Max : default;

    /// <summary>
    /// Returns the distance at which a ray hits the front of a triangle, or infinity. Seen from the front, the corners
    /// are in clockwise order.
    /// </summary>
    public float Raycast(Vector3 origin, Vector3 direction, float maxDistance, out Vector3 normal)
    {
        normal = default;
        var best = maxDistance;
        var found = false;
        var inverse = Vector3.One / direction;
        for (var n = 0; n < _nodes.Count;)
        {
            var node = _nodes[n];
            var a = (node.Min - origin) * inverse;
            var b = (node.Max - origin) * inverse;
            // If the ray lies in the plane of a box's side, the result is NaN, which Largest and Smallest ignore.
            var enter = Largest(Vector3.Min(a, b), 0);
            var leave = Smallest(Vector3.Max(a, b), best);
            if (enter > leave)
            {
                n = node.Next;
                continue;
            }
            for (var t = node.First; t < node.End; t++)
            {
                var distance = Raycast(origin, direction, t * 3, out var triangleNormal);
                if (distance > best || (found && distance == best))
                    continue;
                best = distance;
                normal = triangleNormal;
                found = true;
            }
            n++;
        }
        return found ? best : float.PositiveInfinity;
    }

    /// <summary>Collects the indexes of the triangles in all leaf boxes that overlap the given box.</summary>
    public void FindTriangles(Vector3 low, Vector3 high, List<int> into)
    {
        for (var n = 0; n < _nodes.Count;)
        {
            var node = _nodes[n];
            if (!BoxesOverlap(node.Min, node.Max, low, high))
            {
                n = node.Next;
                continue;
            }
            for (var t = node.First; t < node.End; t++)
                into.Add(t);
            n++;
        }
    }

    internal static bool BoxesOverlap(Vector3 low, Vector3 high, Vector3 otherLow, Vector3 otherHigh) =>
        low.X <= otherHigh.X && low.Y <= otherHigh.Y && low.Z <= otherHigh.Z
        && high.X >= otherLow.X && high.Y >= otherLow.Y && high.Z >= otherLow.Z;

    private static float Largest(Vector3 v, float result)
    {
        if (v.X > result)
            result = v.X;
        if (v.Y > result)
            result = v.Y;
        return v.Z > result ? v.Z : result;
    }

    private static float Smallest(Vector3 v, float result)
    {
        if (v.X < result)
            result = v.X;
        if (v.Y < result)
            result = v.Y;
        return v.Z < result ? v.Z : result;
    }

    private float Raycast(Vector3 origin, Vector3 direction, int firstCorner, out Vector3 normal)
    {
        var (a, b, c) = (_corners[firstCorner], _corners[firstCorner + 1], _corners[firstCorner + 2]);
        normal = Vector3.Cross(b - a, c - a);
        var denominator = -Vector3.Dot(direction, normal);
        if (denominator <= 0)
            return float.PositiveInfinity;
        var from = origin - a;
        var distance = Vector3.Dot(from, normal) / denominator;
        if (distance < 0)
            return float.PositiveInfinity;
        // Counts points on an edge as part of both triangles, so that no ray passes between them.
        var cross = Vector3.Cross(from, direction);
        var u = Vector3.Dot(c - a, cross);
        var v = -Vector3.Dot(b - a, cross);
        var tolerance = -1e-6f * denominator;
        return u >= tolerance && v >= tolerance && u + v <= denominator - tolerance ? distance : float.PositiveInfinity;
    }

    /// <summary>
    /// Adds a node for a range of triangles and, unless the range is small, nodes for its two halves. <see
    /// cref="Node.Next"/> is the index of the node with which a search continues if it skips the node's box.
    /// </summary>
    private void AddNode(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indexes, Vector3[] centers, int[] order,
        int first, int end)
    {
        var low = new Vector3(float.PositiveInfinity);
        var high = new Vector3(float.NegativeInfinity);
        for (var i = first; i < end; i++)
            for (var c = 0; c < 3; c++)
            {
                var corner = vertices[indexes[order[i] * 3 + c]];
                low = Vector3.Min(low, corner);
                high = Vector3.Max(high, corner);
            }
        var node = _nodes.Count;
        var isLeaf = end - first <= LeafSize;
        _nodes.Add(new Node(low, high, isLeaf ? first : 0, isLeaf ? end : 0, 0));
        if (!isLeaf)
        {
            var size = high - low;
            var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
            order.AsSpan(first, end - first).Sort((a, b) =>
                centers[a][axis] != centers[b][axis] ? centers[a][axis].CompareTo(centers[b][axis]) : a.CompareTo(b));
            var middle = (first + end) / 2;
            AddNode(vertices, indexes, centers, order, first, middle);
            AddNode(vertices, indexes, centers, order, middle, end);
        }
        _nodes[node] = _nodes[node] with { Next = _nodes.Count };
    }

    private readonly record struct Node(Vector3 Min, Vector3 Max, int First, int End, int Next);
}
