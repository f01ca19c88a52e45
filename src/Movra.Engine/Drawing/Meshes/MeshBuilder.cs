using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>Builds a mesh from faces, shapes and other meshes, each with its own position and colour.</summary>
public sealed partial class MeshBuilder
{
    private readonly List<MeshVertex> _vertices = [];
    private readonly List<int> _triangles = [];
    private Matrix4x4 _matrix = Matrix4x4.Identity;
    private Matrix4x4 _normalMatrix = Matrix4x4.Identity;
    private bool _isMirrored;
    private bool _movesInWind;

    /// <summary>Position, rotation and scale of the shapes that are added next.</summary>
    public Matrix4x4 Matrix
    {
        get => _matrix;
        set
        {
            _matrix = value;
            _isMirrored = value.GetDeterminant() < 0;
            _normalMatrix = Matrix4x4.Invert(value with { M41 = 0, M42 = 0, M43 = 0 }, out var inverse)
                ? Matrix4x4.Transpose(inverse)
                : Matrix4x4.Identity;
        }
    }

    public Color Color { get; set; } = Color.White;

    /// <summary>How much the shapes added next glow, from 0 to 1.</summary>
    public float Glow { get; set; }

    /// <summary>
    /// How much darker the bottom of a shape is than its top, from 0 to 1. This imitates weaker light near the ground.
    /// </summary>
    public float Shade { get; set; }

    public bool IsEmpty => _triangles.Count == 0;

    /// <summary>How far the vertices added next move in the wind.</summary>
    private float Flutter { get; set; }

    /// <summary>Height of the current shape, for gradients from bottom to top.</summary>
    private float Height { get; set; } = 1;

    public Mesh ToMesh() => new(_vertices.ToArray(), _triangles.ToArray()) { MovesInWind = _movesInWind };

    /// <summary>
    /// Divides the mesh into pieces by location, so that a camera can skip those outside its view. A model of the size
    /// of a house stays in one piece. In each piece, high faces come first. Seen from above, they hide most of the
    /// ground, whose light then needn't be calculated. Faces that point down come last, so that they can be left out.
    /// </summary>
    internal IEnumerable<Mesh> ToPieces()
    {
        const float PieceSize = 16;
        const float HeightStep = 0.5f;
        return Enumerable.Range(0, _triangles.Count / 3)
            .GroupBy(i => (MathF.Round(PositionOf(i).X / PieceSize), MathF.Round(PositionOf(i).Z / PieceSize)))
            // Sorts by height only in steps, so that neighbouring triangles stay together and their common vertices
            // needn't be processed twice.
            .Select(piece => CreatePiece(
                piece.OrderBy(FacesDown).ThenByDescending(i => MathF.Floor(PositionOf(i).Y / HeightStep)),
                piece.Count(FacesDown)));

        Vector3 PositionOf(int triangle, int corner = 0) => _vertices[_triangles[triangle * 3 + corner]].Position;

        bool FacesDown(int i) =>
            Vector3.Normalize(Vector3.Cross(PositionOf(i, 1) - PositionOf(i), PositionOf(i, 2) - PositionOf(i)))
                .Y < -0.9999f;
    }

    private Mesh CreatePiece(IEnumerable<int> triangles, int undersides)
    {
        var newIndexes = new Dictionary<int, int>();
        var corners = new List<int>();
        foreach (var triangle in triangles)
            for (var i = triangle * 3; i < triangle * 3 + 3; i++)
            {
                if (!newIndexes.TryGetValue(_triangles[i], out var newIndex))
                    newIndexes.Add(_triangles[i], newIndex = newIndexes.Count);
                corners.Add(newIndex);
            }
        return new Mesh([.. newIndexes.Keys.Select(v => _vertices[v])], [.. corners])
        {
            MovesInWind = _movesInWind,
            UndersideIndexCount = 3 * undersides,
        };
    }

    public void Add(Mesh mesh)
    {
        _movesInWind |= mesh.MovesInWind;
        var first = _vertices.Count;
        foreach (var vertex in mesh.Vertices)
            _vertices.Add(
                vertex with { Position = Vector3.Transform(vertex.Position, _matrix),
                    Normal = TransformNormal(vertex.Normal) });
        var triangles = mesh.Triangles;
        for (var i = 0; i < triangles.Length; i += 3)
            AddTriangle(first + triangles[i], first + triangles[i + 1], first + triangles[i + 2]);
    }

    /// <summary>Adds a flat face. Seen from the front, its vertices are in clockwise order.</summary>
    public void AddFace(params ReadOnlySpan<Vector3> corners)
    {
        // Uses the longest of the possible normals, because some vertices may be at the same position.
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

    private int AddVertex(Vector3 position, Vector3 normal, float? gradientPosition = null)
    {
        var heightFraction = gradientPosition ?? (Height > 0.001f ? Math.Clamp(position.Y / Height, 0, 1) : 1);
        var brightness = 1 - Shade * (1 - heightFraction);
        var baseColor = Color.Lerp(Color, Tip ?? Color, heightFraction);
        var color = new Color(baseColor.R * brightness, baseColor.G * brightness, baseColor.B * brightness);
        _vertices.Add(new MeshVertex(
            Vector3.Transform(position, _matrix), TransformNormal(normal), MeshVertex.PackColor(color, 1 - Glow),
            new Vector2(Flutter, Gloss)));
        return _vertices.Count - 1;
    }

    private void AddTriangle(int a, int b, int c)
    {
        _triangles.Add(a);
        _triangles.Add(_isMirrored ? c : b);
        _triangles.Add(_isMirrored ? b : c);
    }

    private Vector3 TransformNormal(Vector3 normal)
    {
        var transformed = Vector3.TransformNormal(normal, _normalMatrix);
        return transformed.LengthSquared() > 1e-12f ? Vector3.Normalize(transformed) : normal;
    }
}
