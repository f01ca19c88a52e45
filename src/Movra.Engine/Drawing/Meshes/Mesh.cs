using System.Runtime.InteropServices;
using Movra.Engine.Assets;

namespace Movra.Engine.Drawing;

/// <summary>
/// A shape made of triangles, which several renderers can share. Seen from the front, the vertices of a triangle are in
/// clockwise order. Works without a window; with one, the mesh is copied to the graphics device when it is first drawn.
/// </summary>
public sealed class Mesh : Asset
{
    private readonly List<Part> _parts = [];
    private MeshVertex[] _vertices = [];
    private int[] _triangles = [];
    private bool _changed;

    public Mesh()
    {
    }

    public Mesh(MeshVertex[] vertices, int[] triangles) => Set(vertices, triangles);

    public ReadOnlySpan<MeshVertex> Vertices => _vertices;

    /// <summary>Three vertex indexes for each triangle.</summary>
    public ReadOnlySpan<int> Triangles => _triangles;

    public Bounds Bounds { get; private set; }

    /// <summary>Increases whenever the shape changes.</summary>
    public int Version { get; private set; }

    /// <summary>Whether parts of the mesh flutter in the wind.</summary>
    public bool MovesInWind { get; init; }

    /// <summary>
    /// How many entries at the end of <see cref="Triangles"/> belong to faces that point straight down.
    /// </summary>
    internal int UndersideIndexCount { get; set; }

    /// <summary>The same shape with fewer faces, for drawing it small. Created when first needed.</summary>
    internal Lazy<Mesh>? LowDetail { get; set; }

    /// <summary>The same shape with very few faces, for drawing it tiny. Created when first needed.</summary>
    internal Lazy<Mesh>? LowestDetail { get; set; }

    /// <summary>Replaces the whole shape. The mesh keeps the arrays, so don't change them afterwards.</summary>
    public void Set(MeshVertex[] vertices, int[] triangles)
    {
        foreach (var vertexIndex in triangles)
            if ((uint)vertexIndex >= (uint)vertices.Length)
                throw new ArgumentException(
                    $"a triangle refers to vertex {vertexIndex}, but there are only {vertices.Length}");
        _vertices = vertices;
        _triangles = triangles;
        _changed = true;
        UndersideIndexCount = 0;
        LowDetail = null;
        LowestDetail = null;
        Version++;
        Bounds = default;
        foreach (ref readonly var vertex in vertices.AsSpan())
            Bounds = Bounds.Include(vertex.Position);
    }

    /// <summary>
    /// Combines the current meshes of an object and its children into one mesh, relative to that object.
    /// </summary>
    public static Mesh Combine(SceneObject root)
    {
        var builder = new MeshBuilder();
        foreach (var renderer in root.GetComponentsInChildren<MeshRenderer>(includeInactive: false))
        {
            builder.Matrix = renderer.Transform.LocalToWorld * root.Transform.WorldToLocal;
            if (renderer.Mesh != null && renderer.Enabled)
                builder.Add(renderer.Mesh);
        }
        return builder.ToMesh();
    }

    /// <summary>Draws the mesh with the current shader. Needs a window.</summary>
    /// <param name="fromAbove">Whether to leave out the faces that point straight down, because the camera is above the
    /// mesh.</param>
    internal void Draw(bool fromAbove = false)
    {
        if (_changed || (_parts.Count > 0 && !_parts[0].Buffer.IsAlive))
            Upload();
        var remaining = _triangles.Length - (fromAbove ? UndersideIndexCount : 0);
        foreach (var part in _parts)
        {
            part.Buffer.DrawIndexed(0, Math.Min(remaining, part.Count));
            remaining -= part.Count;
        }
    }

    internal override void DestroyCore()
    {
        ReleaseBuffers();
        if (LowDetail is { IsValueCreated: true })
            LowDetail.Value.ReleaseBuffers();
        if (LowestDetail is { IsValueCreated: true })
            LowestDetail.Value.ReleaseBuffers();
        base.DestroyCore();
    }

    private void ReleaseBuffers()
    {
        foreach (var part in _parts)
            part.Buffer.Dispose();
        _parts.Clear();
    }

    /// <summary>
    /// Copies the mesh to the graphics device. Indexes have only 16 bits there, so a large mesh is divided into parts.
    /// </summary>
    private void Upload()
    {
        _changed = false;
        ReleaseBuffers();
        var newIndexes = new int[_vertices.Length];
        var vertices = new List<MeshVertex>(Math.Min(_vertices.Length, ushort.MaxValue));
        var indexes = new List<ushort>(_triangles.Length);
        for (var i = 0; i < _triangles.Length; i++)
        {
            if (i % 3 == 0 && vertices.Count > ushort.MaxValue - 3)
                AddPart();
            ref var indexPlusOne = ref newIndexes[_triangles[i]];
            if (indexPlusOne == 0)
            {
                vertices.Add(_vertices[_triangles[i]]);
                indexPlusOne = vertices.Count;
            }
            indexes.Add((ushort)(indexPlusOne - 1));
        }
        if (indexes.Count > 0)
            AddPart();

        void AddPart()
        {
            var buffer = new VertexBuffer(
                dynamic: false, VertexAttribute.Position, VertexAttribute.Normal, VertexAttribute.Color,
                VertexAttribute.Uv);
            buffer.Write<MeshVertex>(CollectionsMarshal.AsSpan(vertices));
            buffer.WriteIndexes(CollectionsMarshal.AsSpan(indexes));
            _parts.Add(new Part(buffer, indexes.Count));
            vertices.Clear();
            indexes.Clear();
            Array.Clear(newIndexes);
        }
    }

    private readonly record struct Part(VertexBuffer Buffer, int Count);
}
