using System.Numerics;
using Movra.Engine.Physics;

namespace Movra.Engine.Navigation;

/// <summary>
/// A horizontal rectangle, centred on its object, in which paths are found. A point is walkable if a ray from above
/// hits a ground layer there and no obstacle is near.
/// </summary>
public sealed class WalkArea : Component
{
    private readonly List<Collider> _obstacles = [];
    private readonly List<int> _cells = [];
    private WalkGrid? _grid;
    private int _obstacleMask;
    private int _groundMask;

    /// <summary>The size along the x and z axes.</summary>
    public Vector2 Size { get; set; } = new(100, 100);

    public float CellSize { get; set; } = 0.5f;

    public string[] GroundLayers { get; set; } = ["Terrain"];

    public string[] ObstacleLayers { get; set; } = ["Building", "Tower", "Fence", "Tree"];

    /// <summary>The radius of the space around a walker that has to be free of obstacles.</summary>
    public float Clearance { get; set; } = 0.4f;

    public float MaxStepHeight { get; set; } = 0.5f;

    /// <summary>The height above the object from which rays are cast down to find the ground.</summary>
    public float Height { get; set; } = 100;

    /// <summary>Discards the scanned ground and obstacles, so that later searches scan them again.</summary>
    public void Invalidate() => _grid?.Invalidate();

    internal bool Contains(Vector3 point)
    {
        var (x, z) = CellOf(point);
        return x >= 0 && z >= 0 && x < Grid.Columns && z < Grid.Rows;
    }

    internal void FindPath(Vector3 from, Vector3 to, bool smooth, List<Vector3> path)
    {
        path.Clear();
        var goal = CellOf(to);
        var startCell = FindNearestWalkableCell(from, from.Y);
        if (startCell < 0)
            return;
        Grid.FindPath(startCell, FindNearestCell(to), _cells);
        if (smooth)
            Grid.SmoothPath(_cells);
        AddPoints(from, path);
        if (_cells.Count > 0 && Grid.IsWalkable(goal.X, goal.Z) && _cells[^1] == goal.Z * Grid.Columns + goal.X)
            path[^1] = to;
    }

    /// <summary>
    /// Finds a path of about the given length. The angle is in radians, from the x axis towards the z axis.
    /// </summary>
    internal void FindPathInDirection(Vector3 from, float length, float angle, List<Vector3> path)
    {
        path.Clear();
        var startCell = FindNearestWalkableCell(from, from.Y);
        if (startCell < 0)
            return;
        // Finds a path to a point at the given distance. If the path makes detours, it is cut to the given length.
        Grid.FindPath(startCell, FindNearestCell(from + new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * length),
            _cells);
        var maxCells = Math.Max(2, (int)(length / CellSize) + 1);
        if (_cells.Count > maxCells)
            _cells.RemoveRange(maxCells, _cells.Count - maxCells);
        Grid.SmoothPath(_cells);
        AddPoints(from, path);
    }

    internal bool TryFindGround(Vector3 point, out Vector3 ground)
    {
        var cell = FindNearestWalkableCell(point);
        ground = cell < 0 ? default : GetGroundPoint(cell);
        return cell >= 0;
    }

    /// <summary>
    /// Finds the nearest blocked cell within a distance of a point. The normal points away from the cell.
    /// </summary>
    internal bool TryFindEdge(Vector3 point, float maxDistance, out float distance, out Vector3 normal)
    {
        distance = maxDistance;
        normal = default;
        var found = false;
        var (column, row) = CellOf(point);
        var rings = (int)MathF.Ceiling(maxDistance / CellSize);
        for (var z = row - rings; z <= row + rings; z++)
            for (var x = column - rings; x <= column + rings; x++)
            {
                if (Grid.IsWalkable(x, z))
                    continue;
                var cellCenter = CenterOf(x, z);
                var half = CellSize / 2;
                var away = new Vector3(
                    point.X - Math.Clamp(point.X, cellCenter.X - half, cellCenter.X + half),
                    0,
                    point.Z - Math.Clamp(point.Z, cellCenter.Z - half, cellCenter.Z + half));
                var length = away.Length();
                if (length > distance || (found && length == distance))
                    continue;
                distance = length;
                found = true;
                var outward = length > 0 ? away : new Vector3(point.X - cellCenter.X, 0, point.Z - cellCenter.Z);
                normal = outward == Vector3.Zero ? Vector3.UnitX : Vector3.Normalize(outward);
            }
        return found;
    }

    protected internal override void OnEnabled() => PathFinder.Current.Add(this);

    protected internal override void OnDisabled() => PathFinder.Current.Remove(this);

    private WalkGrid Grid
    {
        get
        {
            if (_grid == null)
            {
                (_groundMask, _obstacleMask) = (Layers.GetMask(GroundLayers), Layers.GetMask(ObstacleLayers));
                _grid = new WalkGrid(
                    Math.Clamp((int)MathF.Ceiling(Size.X / CellSize), 1, 4096),
                    Math.Clamp((int)MathF.Ceiling(Size.Y / CellSize), 1, 4096),
                    MaxStepHeight, MeasureHeight);
            }
            return _grid;
        }
    }

    private Vector3 Corner => Transform.Position - new Vector3(Size.X / 2, 0, Size.Y / 2);

    private (int X, int Z) CellOf(Vector3 point)
    {
        var local = (point - Corner) / CellSize;
        return ((int)MathF.Floor(local.X), (int)MathF.Floor(local.Z));
    }

    private Vector3 CenterOf(int column, int row) => Corner + new Vector3(column + 0.5f, 0, row + 0.5f) * CellSize;

    private float MeasureHeight(int column, int row)
    {
        var physics = PhysicsWorld.Current;
        var above = CenterOf(column, row) + new Vector3(0, Height, 0);
        if (!physics.Raycast(new Ray(above, -Vector3.UnitY), out var hit, layers: _groundMask, triggers: false))
            return float.NaN;
        physics.OverlapSphere(hit.Point + new Vector3(0, Clearance, 0), Clearance, _obstacles, _obstacleMask,
            triggers: false);
        return _obstacles.Count > 0 ? float.NaN : hit.Point.Y;
    }

    private void AddPoints(Vector3 from, List<Vector3> path)
    {
        path.Add(from);
        for (var i = 1; i < _cells.Count; i++)
            path.Add(GetGroundPoint(_cells[i]));
    }

    private Vector3 GetGroundPoint(int cell)
    {
        var (column, row) = (cell % Grid.Columns, cell / Grid.Columns);
        return CenterOf(column, row) with { Y = Grid.GetHeight(column, row) };
    }

    private int FindNearestWalkableCell(Vector3 point, float height = float.NaN)
    {
        var (column, row) = CellOf(point);
        return Grid.FindNearestWalkableCell(column, row, (int)MathF.Ceiling(2 / CellSize), height);
    }

    /// <summary>Returns the cell of a point, or the nearest cell if the point is outside the area.</summary>
    private int FindNearestCell(Vector3 point)
    {
        var (column, row) = CellOf(point);
        return Math.Clamp(row, 0, Grid.Rows - 1) * Grid.Columns + Math.Clamp(column, 0, Grid.Columns - 1);
    }
}
