using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>Puts a mesh together from faces, shapes and other meshes, each with its own place and colour.</summary>
public sealed partial class MeshBuilder
{
    private readonly List<MeshVertex> _vertices = [];
    private readonly List<int> _triangles = [];
    private Matrix4x4 _place = Matrix4x4.Identity;
    private Matrix4x4 _normals = Matrix4x4.Identity;
    private bool _isMirrored;
    private bool _movesInWind;

    /// <summary>Where what follows is put.</summary>
    public Matrix4x4 Matrix
    {
        get => _place;
        set
        {
            _place = value;
            _isMirrored = value.GetDeterminant() < 0;
            _normals = Matrix4x4.Invert(value with { M41 = 0, M42 = 0, M43 = 0 }, out var inverse)
                ? Matrix4x4.Transpose(inverse)
                : Matrix4x4.Identity;
        }
    }

    public Color Color { get; set; } = Color.White;

    /// <summary>How much what follows shines by itself, from 0 to 1.</summary>
    public float Glow { get; set; }

    /// <summary>How much darker the lower edge is than the upper one, as if less light came there.</summary>
    public float Shade { get; set; }

    public bool IsEmpty => _triangles.Count == 0;

    /// <summary>How far the next corners swing as cloth does.</summary>
    private float Flutter { get; set; }

    /// <summary>The height of the shape under way, for what changes from its foot to its top.</summary>
    private float Height { get; set; } = 1;

    public Mesh ToMesh() => new(_vertices.ToArray(), _triangles.ToArray()) { MovesInWind = _movesInWind };

    /// <summary>
    /// The same in pieces by where things stand, so that a camera can leave out what lies beside its view; a single
    /// house is one piece. High faces come before low ones: seen from above, as towns are, most of the ground is then
    /// found hidden before its light is worked out. Undersides come last, where they can be left out.
    /// </summary>
    internal IEnumerable<Mesh> ToPieces()
    {
        const float Side = 16;
        const float Storey = 0.5f;
        return Enumerable.Range(0, _triangles.Count / 3)
            .GroupBy(i => (MathF.Round(Corner(i).X / Side), MathF.Round(Corner(i).Z / Side)))
            // Neighbours stay together within a storey, which saves working out their corners twice.
            .Select(piece => Pick(
                piece.OrderBy(LooksDown).ThenByDescending(i => MathF.Floor(Corner(i).Y / Storey)),
                piece.Count(LooksDown)));

        Vector3 Corner(int triangle, int corner = 0) => _vertices[_triangles[triangle * 3 + corner]].Position;

        bool LooksDown(int i) =>
            Vector3.Normalize(Vector3.Cross(Corner(i, 1) - Corner(i), Corner(i, 2) - Corner(i))).Y < -0.9999f;
    }

    private Mesh Pick(IEnumerable<int> triangles, int undersides)
    {
        var numbers = new Dictionary<int, int>();
        var corners = new List<int>();
        foreach (var triangle in triangles)
            for (var i = triangle * 3; i < triangle * 3 + 3; i++)
            {
                if (!numbers.TryGetValue(_triangles[i], out var number))
                    numbers.Add(_triangles[i], number = numbers.Count);
                corners.Add(number);
            }
        return new Mesh([.. numbers.Keys.Select(v => _vertices[v])], [.. corners])
        {
            MovesInWind = _movesInWind,
            Undersides = 3 * undersides,
        };
    }

    public void Add(Mesh mesh)
    {
        _movesInWind |= mesh.MovesInWind;
        var first = _vertices.Count;
        foreach (var vertex in mesh.Vertices)
            _vertices.Add(
                vertex with { Position = Vector3.Transform(vertex.Position, _place), Normal = Turn(vertex.Normal) });
        var triangles = mesh.Triangles;
        for (var i = 0; i < triangles.Length; i += 3)
            AddTriangle(first + triangles[i], first + triangles[i + 1], first + triangles[i + 2]);
    }

    /// <summary>A flat face; its corners run clockwise as seen from its front.</summary>
    public void AddFace(params ReadOnlySpan<Vector3> corners)
    {
        // The longest of the corner normals: a corner may fall together with its neighbour.
        var normal = Vector3.Zero;
        for (var i = 2; i < corners.Length; i++)
        {
            var cross = Vector3.Cross(corners[i - 1] - corners[0], corners[i] - corners[0]);
            if (cross.LengthSquared() > normal.LengthSquared())
                normal = cross;
        }
        if (normal.LengthSquared() < 1e-12f)
            return;
        normal = Vector3.Normalize(normal);
        var first = _vertices.Count;
        foreach (var corner in corners)
            AddVertex(corner, normal);
        for (var i = 2; i < corners.Length; i++)
            AddTriangle(first, first + i - 1, first + i);
    }

    private int AddVertex(Vector3 position, Vector3 normal, float? along = null)
    {
        var up = along ?? (Height > 0.001f ? Math.Clamp(position.Y / Height, 0, 1) : 1);
        var light = 1 - Shade * (1 - up);
        var own = Color.Lerp(Color, Tip ?? Color, up);
        var color = new Color(own.R * light, own.G * light, own.B * light);
        _vertices.Add(new MeshVertex(
            Vector3.Transform(position, _place), Turn(normal), MeshVertex.Pack(color, 1 - Glow),
            new Vector2(Flutter, Gloss)));
        return _vertices.Count - 1;
    }

    private void AddTriangle(int a, int b, int c)
    {
        _triangles.Add(a);
        _triangles.Add(_isMirrored ? c : b);
        _triangles.Add(_isMirrored ? b : c);
    }

    private Vector3 Turn(Vector3 normal)
    {
        var turned = Vector3.TransformNormal(normal, _normals);
        return turned.LengthSquared() > 1e-12f ? Vector3.Normalize(turned) : normal;
    }
}
