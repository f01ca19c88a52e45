using System.Runtime.InteropServices;
using Movra.Engine.Assets;

namespace Movra.Engine.Drawing;

/// <summary>
/// Triangles in one place, shared by all that draw them. The corners of a front face run clockwise. It works without a
/// window too; with one it is brought to the graphics device when it is first drawn.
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

    /// <summary>Three vertex numbers for each triangle.</summary>
    public ReadOnlySpan<int> Triangles => _triangles;

    public Bounds Bounds { get; private set; }

    /// <summary>Rises whenever the shape changes.</summary>
    public int Version { get; private set; }

    /// <summary>Part of it flutters.</summary>
    public bool MovesInWind { get; init; }

    /// <summary>
    /// How many corners at the end of <see cref="Triangles"/> belong to faces that look straight down.
    /// </summary>
    internal int Undersides { get; set; }

    /// <summary>The same with fewer faces, for where it is small; made when it is first wanted.</summary>
    internal Lazy<Mesh>? LowDetail { get; set; }

    /// <summary>With fewer still.</summary>
    internal Lazy<Mesh>? LowestDetail { get; set; }

    /// <summary>Replaces the whole shape. The arrays belong to the mesh from then on.</summary>
    public void Set(MeshVertex[] vertices, int[] triangles)
    {
        foreach (var corner in triangles)
            if ((uint)corner >= (uint)vertices.Length)
                throw new ArgumentException($"a triangle names corner {corner} of {vertices.Length}");
        _vertices = vertices;
        _triangles = triangles;
        _changed = true;
        Undersides = 0;
        LowDetail = null;
        LowestDetail = null;
        Version++;
        Bounds = default;
        foreach (ref readonly var vertex in vertices.AsSpan())
            Bounds = Bounds.Include(vertex.Position);
    }

    /// <summary>The present shape of all meshes below an object, seen from that object.</summary>
    public static Mesh Bake(SceneObject root)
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

    /// <summary>Draws with the shader in use. Needs a window.</summary>
    /// <param name="fromAbove">Leaves out the undersides.</param>
    internal void Draw(bool fromAbove = false)
    {
        if (_changed || (_parts.Count > 0 && !_parts[0].Buffer.IsAlive))
            Upload();
        var left = _triangles.Length - (fromAbove ? Undersides : 0);
        foreach (var part in _parts)
        {
            part.Buffer.DrawIndexed(0, Math.Min(left, part.Count));
            left -= part.Count;
        }
    }

    internal override void DestroyCore()
    {
        Free();
        if (LowDetail is { IsValueCreated: true })
            LowDetail.Value.Free();
        if (LowestDetail is { IsValueCreated: true })
            LowestDetail.Value.Free();
        base.DestroyCore();
    }

    private void Free()
    {
        foreach (var part in _parts)
            part.Buffer.Dispose();
        _parts.Clear();
    }

    /// <summary>The device's indexes have 16 bits, so a large mesh is cut into parts.</summary>
    private void Upload()
    {
        _changed = false;
        Free();
        var numbers = new int[_vertices.Length];
        var vertices = new List<MeshVertex>(Math.Min(_vertices.Length, ushort.MaxValue));
        var indexes = new List<ushort>(_triangles.Length);
        for (var i = 0; i < _triangles.Length; i++)
        {
            if (i % 3 == 0 && vertices.Count > ushort.MaxValue - 3)
                Cut();
            ref var number = ref numbers[_triangles[i]];
            if (number == 0)
            {
                vertices.Add(_vertices[_triangles[i]]);
                number = vertices.Count;
            }
            indexes.Add((ushort)(number - 1));
        }
        if (indexes.Count > 0)
            Cut();

        void Cut()
        {
            var buffer = new VertexBuffer(
                dynamic: false, VertexAttribute.Position, VertexAttribute.Normal, VertexAttribute.Color,
                VertexAttribute.Uv);
            buffer.Write<MeshVertex>(CollectionsMarshal.AsSpan(vertices));
            buffer.WriteIndexes(CollectionsMarshal.AsSpan(indexes));
            _parts.Add(new Part(buffer, indexes.Count));
            vertices.Clear();
            indexes.Clear();
            Array.Clear(numbers);
        }
    }

    private readonly record struct Part(VertexBuffer Buffer, int Count);
}
