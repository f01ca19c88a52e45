/*
 * Answers ray, nearest-point and overlap queries against triangles that a TriangleBvh holds in the
 * object's space, without Center. Each query is converted to that space to search the tree.
 * Raycast also gets its hit there, while the other queries convert the triangles found to world
 * space and test them there. FindTriangles refills one shared list, so its result only lasts until
 * the next call.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Movra.Engine.Drawing;

namespace Movra.Engine.Physics;

/// <summary>
/// A collider made of triangles, for ground, walls and irregular shapes. Rays only hit the front of a triangle, which
/// is the side from which its corners are in clockwise order. Unless <see cref="SetMesh"/> is called, the triangles are
/// those drawn for the object and its descendants.
/// </summary>
public sealed class MeshCollider : Collider
{
    private readonly List<int> _foundTriangles = [];
    /// <summary>
    /// Stays null until SetMesh or the first use of Tree, which then builds it from the object's
    /// mesh.
    /// </summary>
    private TriangleBvh? _tree;

    /// <summary>
    /// Sets the triangles. The vertices are in the object's space, and each triangle has three indexes.
    /// </summary>
    public void SetMesh(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indexes)
    {
        _tree = new TriangleBvh(vertices, indexes);
        // Raises ShapeVersion, while the next call makes Refresh recalculate the bounding box.
        DiscardShape();
        InvalidateShape();
    }

    internal override float Raycast(Vector3 origin, Vector3 direction, float maxDistance, out Vector3 normal)
    {
        var toLocal = Transform.WorldToLocal;
        var localOrigin = Vector3.Transform(origin, toLocal) - Center;
        // The local direction isn't normalized, so the distance holds in both spaces. At scale 2
        // its length is 0.5, and a hit 3 local units away is at 6.
        var distance = Tree.Raycast(localOrigin, Vector3.TransformNormal(direction, toLocal), maxDistance, out normal);
        if (distance < float.PositiveInfinity)
            normal = Vector3.Normalize(Vector3.TransformNormal(normal, Matrix4x4.Transpose(toLocal)));
        return distance;
    }

    internal override Vector3 ClosestPoint(Vector3 point, float maxDistance)
    {
        // If no triangle is found, the infinite point is returned, which is out of reach of any
        // finite radius.
        var nearest = new Vector3(float.PositiveInfinity);
        var best = float.PositiveInfinity;
        // An unlimited search uses the collider's own box, because the centre of an infinite box
        // would be NaN.
        var (low, high) = maxDistance < float.PositiveInfinity
            ? (point - new Vector3(maxDistance), point + new Vector3(maxDistance))
            : (Min, Max);
        foreach (var triangle in FindTriangles(low, high))
        {
            Vector3 candidate = WorldTriangle(triangle).ClosestPoint(point);
            var distance = Vector3.DistanceSquared(candidate, point);
            if (distance < best)
                (nearest, best) = (candidate, distance);
        }
        return nearest;
    }

    internal override bool Touches(Collider other)
    {
        if (other is SphereCollider)
            return other.Touches(this);
        // Mesh colliders have no convex shape, so two of them never touch.
        if (other.Shape is not { } shape)
            return false;
        foreach (var triangle in FindTriangles(other.Min, other.Max))
            if (NarrowPhase.Overlap(new TriangleSupport(WorldTriangle(triangle)), shape, other.Transform.Rotation,
                other.WorldCenter))
                return true;
        return false;
    }

    internal override IEnumerable<RigidBodyShape> CreateSolidShapes()
    {
        var scale = Transform.WorldScale;
        var corners = new JVector[Tree.Corners.Length];
        var indexes = new int[corners.Length];
        // Applies only the scale, because the shapes are relative to WorldCenter and the object's
        // axes. Corners are stored three per triangle, so the indexes simply count up.
        for (var i = 0; i < corners.Length; i++)
            (corners[i], indexes[i]) = (Tree.Corners[i] * scale, i);
        return corners.Length == 0 ? [] : TriangleShape.CreateAllShapes(new TriangleMesh(corners, indexes, true));
    }

    private TriangleBvh Tree
    {
        get
        {
            if (_tree == null)
            {
                var mesh = Mesh.Combine(Object);
                var corners = new Vector3[mesh.Vertices.Length];
                for (var i = 0; i < corners.Length; i++)
                    corners[i] = mesh.Vertices[i].Position;
                _tree = new TriangleBvh(corners, mesh.Triangles);
            }
            return _tree;
        }
    }

    protected override void UpdateWorldShape(in Matrix4x4 toWorld)
    {
        // Starts inverted so that the first corner replaces both values. Without triangles, the
        // box stays inverted.
        Min = new Vector3(float.PositiveInfinity);
        Max = new Vector3(float.NegativeInfinity);
        foreach (var corner in Tree.Corners)
        {
            var point = Vector3.Transform(corner + Center, toWorld);
            Min = Vector3.Min(Min, point);
            Max = Vector3.Max(Max, point);
        }
    }

    private List<int> FindTriangles(Vector3 low, Vector3 high)
    {
        var toLocal = Transform.WorldToLocal;
        var localCenter = Vector3.Transform((low + high) / 2, toLocal) - Center;
        var halfSize = (high - low) / 2;
        // Adds up the absolute extent of each world axis in local space, so that the local box
        // encloses the rotated one. A half size of 1, turned by 45 degrees around Z, becomes about
        // 1.41 in X and Y.
        var localHalfSize = Vector3.Abs(new Vector3(toLocal.M11, toLocal.M12, toLocal.M13)) * halfSize.X
            + Vector3.Abs(new Vector3(toLocal.M21, toLocal.M22, toLocal.M23)) * halfSize.Y
            + Vector3.Abs(new Vector3(toLocal.M31, toLocal.M32, toLocal.M33)) * halfSize.Z;
        _foundTriangles.Clear();
        Tree.FindTriangles(localCenter - localHalfSize, localCenter + localHalfSize, _foundTriangles);
        return _foundTriangles;
    }

    private JTriangle WorldTriangle(int triangle)
    {
        var corners = Tree.Corners.Slice(triangle * 3, 3);
        var toWorld = Transform.LocalToWorld;
        return new JTriangle(
            Vector3.Transform(corners[0] + Center, toWorld),
            Vector3.Transform(corners[1] + Center, toWorld),
            Vector3.Transform(corners[2] + Center, toWorld));
    }

    /// <summary>
    /// Presents a triangle to the overlap test as a convex shape. Its corners are already in world
    /// space, so Touches passes a rotation and position only for the other shape.
    /// </summary>
    private readonly struct TriangleSupport(JTriangle triangle) : ISupportMappable
    {
        public void SupportMap(in JVector direction, out JVector result)
        {
            var (a, b, c) = (JVector.Dot(direction, triangle.V0), JVector.Dot(direction, triangle.V1),
                JVector.Dot(direction, triangle.V2));
            // Picks the corner farthest along the direction, and the earlier one if two are
            // equally far.
            result = a >= b && a >= c ? triangle.V0 : b >= c ? triangle.V1 : triangle.V2;
        }

        public void GetCenter(out JVector point) => point = triangle.GetCenter();
    }
}
