using System.Numerics;

namespace Movra.Engine.Drawing;

// Soft shapes of characters, and the outlines around them.
public sealed partial class MeshBuilder
{
    /// <summary>Marks the vertices of an outline. They store this value instead of their gloss.</summary>
    private const float OutlineMark = -1;

    public LevelOfDetail Detail { get; init; }

    public float Gloss { get; set; }

    /// <summary>
    /// The colour at the top or end of a shape, towards which <see cref="Color"/> gradually changes. Null for a single
    /// colour.
    /// </summary>
    public Color? Tip { get; set; }

    internal (int Vertex, int Corner) End => (_vertices.Count, _triangles.Count);

    private bool IsSimplified => Detail != LevelOfDetail.Full;

    /// <summary>Returns the size of everything added since <see cref="End"/> had the given value.</summary>
    internal Vector3 MeasureSince((int Vertex, int Corner) since)
    {
        var bounds = new Bounds();
        for (var i = since.Vertex; i < _vertices.Count; i++)
            bounds = bounds.Include(_vertices[i].Position);
        return bounds.IsEmpty ? default : bounds.Size;
    }

    /// <summary>Removes everything added since <see cref="End"/> had the given value.</summary>
    internal void RemoveSince((int Vertex, int Corner) since)
    {
        _vertices.RemoveRange(since.Vertex, _vertices.Count - since.Vertex);
        _triangles.RemoveRange(since.Corner, _triangles.Count - since.Corner);
    }

    /// <summary>
    /// Adds an outline around everything added since <see cref="End"/> had the given value. The outline is a copy
    /// turned inside out, which the shader enlarges a little.
    /// </summary>
    internal void AddOutline((int Vertex, int Corner) since)
    {
        var end = End;
        var outlineIndexes = new int[end.Vertex - since.Vertex];
        // Vertices at the same position get the same normal, so that the outline has no gaps at hard edges.
        foreach (var group in Enumerable.Range(since.Vertex, outlineIndexes.Length)
            .GroupBy(i => Vector3.Round(_vertices[i].Position * 2000)))
        {
            var outwards = group.Select(i => _vertices[i].Normal).Distinct().Aggregate(Vector3.Add);
            foreach (var i in group)
                outlineIndexes[i - since.Vertex] = _vertices.Count;
            _vertices.Add(_vertices[group.First()] with { Normal = outwards + new Vector3(0, 1e-4f, 0),
                Uv = new Vector2(0, OutlineMark) });
        }
        for (var i = end.Corner - 1; i >= since.Corner; i--)
            _triangles.Add(outlineIndexes[_triangles[i] - since.Vertex]);
    }

    /// <summary>Adds a tube through some points, each with x, y, z and the radius there.</summary>
    public void AddStrand(Vector4[] points, float flatness, int sides)
    {
        if (points.Length < 2)
            return;
        sides = ReduceSides(sides);
        var path = Smooth(points);
        var grid = new Vector3[path.Length + 2, sides];
        var thinAxis = points[0].AsVector3() + new Vector3(0.0011f, 0, 0.002f);
        for (var i = 0; i < path.Length; i++)
        {
            var center = path[i].AsVector3();
            var radius = Math.Max(path[i].W, 0.002f);
            var direction = Vector3.Normalize(
                (path[Math.Min(i + 1, path.Length - 1)] - path[Math.Max(i - 1, 0)]).AsVector3());
            thinAxis = Vector3.Normalize(thinAxis - direction * Vector3.Dot(thinAxis, direction));
            for (var side = 0; side < sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
                grid[i + 1, side] =
                    center + (Vector3.Cross(direction, thinAxis) * cos + thinAxis * (sin * flatness)) * radius;
                if (i == 0)
                    grid[0, side] = center - direction * (radius / 2);
                if (i == path.Length - 1)
                    grid[i + 2, side] = center + direction * (radius / 2);
            }
        }
        AddGrid(grid, 0, sides);
    }

    /// <summary>Adds cloth around the y axis. The parameters are explained in <see cref="Shapes.Drape"/>.</summary>
    public void AddDrape(Vector4[] rows, Vector3 folds, Color lining)
    {
        const float Thickness = 0.025f;
        if (rows.Length < 2)
            return;
        var path = Smooth(rows);
        var columns = (IsSimplified ? Math.Clamp((int)folds.X * 2, 8, 24) : Math.Clamp((int)folds.X * 4, 12, 48)) + 1;
        // Each row runs along the outside and back along the inside. The first and last rows close the edges.
        var grid = new Vector3[path.Length + 2, 2 * columns];
        for (var i = 0; i < path.Length; i++)
            for (var j = 0; j < columns; j++)
            {
                var (fraction, hemWeight) = (j / (columns - 1f), 1 - i / (path.Length - 1f));
                var fold = MathF.Cos(fraction * folds.X * MathF.Tau) * hemWeight;
                var (sin, cos) = MathF.SinCos((fraction - 0.5f) * float.DegreesToRadians(path[i].W));
                var middle = new Vector3(0, path[i].Y + (hemWeight - fold) * hemWeight * folds.Z / 2, path[i].Z);
                var outwards = new Vector3(sin, 0, -cos);
                var outer = grid[i + 1, j] = middle + outwards * (path[i].X + fold * folds.Y);
                var inner = grid[i + 1, 2 * columns - 1 - j] = outer - outwards * Thickness;
                if (i == 0)
                    grid[0, j] = grid[0, 2 * columns - 1 - j] = (outer + inner - Vector3.UnitY * Thickness) / 2;
                if (i == path.Length - 1)
                    grid[i + 2, j] = grid[i + 2, 2 * columns - 1 - j] = (outer + inner + Vector3.UnitY * Thickness) / 2;
            }
        AddGrid(grid, 0, columns);
        var previousColors = (Color, Tip);
        Color = lining;
        Tip = null;
        AddGrid(grid, columns, columns);
        (Color, Tip) = previousColors;
    }

    /// <summary>Adds a flat shape whose inside rises to a peak on both sides, for blades, gems and leaves.</summary>
    public void AddFacets(ReadOnlySpan<Vector2> outline, Vector2 peak, float depth)
    {
        Height = 0;
        foreach (var corner in outline)
            Height = Math.Max(Height, corner.Y);
        for (var i = 0; i < outline.Length; i++)
        {
            Vector3 a = new(outline[i], 0), b = new(outline[(i + 1) % outline.Length], 0);
            AddFace(new(peak, -depth / 2), a, b);
            AddFace(new(peak, depth / 2), b, a);
        }
    }

    /// <summary>
    /// Adds some columns of a grid of points as a surface with smooth normals. Each row of the grid is a closed loop.
    /// </summary>
    private void AddGrid(Vector3[,] grid, int firstColumn, int columnCount)
    {
        var (rows, columns) = (grid.GetLength(0), grid.GetLength(1));
        var first = _vertices.Count;
        for (var i = 0; i < rows; i++)
            for (var j = firstColumn; j <= firstColumn + columnCount; j++)
            {
                var clampedRow = Math.Clamp(i, 1, rows - 2);
                var up = grid[Math.Min(i + 1, rows - 1), j % columns] - grid[Math.Max(i - 1, 0), j % columns];
                var around = grid[clampedRow, (j + 1) % columns] - grid[clampedRow, (j + columns - 1) % columns];
                AddVertex(grid[i, j % columns], Vector3.Cross(up * 1000, around * 1000), i / (rows - 1f));
                if (i == 0 || j == firstColumn)
                    continue;
                var index = first + i * (columnCount + 1) + j - firstColumn;
                AddTriangle(index - columnCount - 2, index - 1, index);
                AddTriangle(index - columnCount - 2, index, index - columnCount - 1);
            }
    }

    private int ReduceSides(int sides) => Detail switch
    {
        LevelOfDetail.Low when sides > 4 => Math.Max(4, (sides + 2) * 3 / 5),
        LevelOfDetail.Lowest when sides > 4 => Math.Clamp(sides / 2, 4, 6),
        _ => sides,
    };

    /// <summary>Returns a Catmull-Rom curve through the points.</summary>
    private Vector4[] Smooth(Vector4[] points)
    {
        var steps = points.Length > 2 && !IsSimplified ? 2 : 1;
        var path = new Vector4[(points.Length - 1) * steps + 1];
        for (var i = 0; i < path.Length; i++)
        {
            var segment = Math.Min(i / steps, points.Length - 2);
            var b = points[segment];
            var c = points[segment + 1];
            var t = (float)i / steps - segment;
            var (a, d) = (segment > 0 ? points[segment - 1] : 2 * b - c, segment + 2 < points.Length
                ? points[segment + 2] : 2 * c - b);
            path[i] = b + t / 2 * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
        }
        return path;
    }
}
