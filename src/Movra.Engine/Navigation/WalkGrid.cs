namespace Movra.Engine.Navigation;

/// <summary>
/// The cells of a walkable area. A cell is looked at only when a search comes to it, so a new scan of a large area
/// costs nothing.
/// </summary>
/// <param name="ground">The height of the ground in the middle of a cell, or NaN where nobody can stand.</param>
internal sealed class WalkGrid(int columns, int rows, float highestStep, Func<int, int, float> ground)
{
    private const int Straight = 10;
    private const int Diagonal = 14;

    private readonly float[] _heights = new float[columns * rows];
    private readonly int[] _scannedAt = new int[columns * rows];
    private readonly int[] _costs = new int[columns * rows];
    private readonly int[] _cameFrom = new int[columns * rows];
    private readonly int[] _seenAt = new int[columns * rows];
    private readonly PriorityQueue<int, (int Estimate, int Order)> _open = new();
    private int _scan = 1;
    private int _search;

    public int Columns => columns;

    public int Rows => rows;

    public void Scan() => _scan++;

    /// <summary>NaN for a cell that is blocked or outside.</summary>
    public float Height(int column, int row)
    {
        if ((uint)column >= (uint)columns || (uint)row >= (uint)rows)
            return float.NaN;
        var cell = row * columns + column;
        if (_scannedAt[cell] != _scan)
            (_heights[cell], _scannedAt[cell]) = (ground(column, row), _scan);
        return _heights[cell];
    }

    public bool IsWalkable(int column, int row) => !float.IsNaN(Height(column, row));

    /// <summary>The free cell nearest to a place within some rings around it, or -1.</summary>
    public int NearestFree(int column, int row, int rings)
    {
        for (var ring = 0; ring <= rings; ring++)
        {
            var best = -1;
            var bestDistance = int.MaxValue;
            for (var y = row - ring; y <= row + ring; y++)
                for (var x = column - ring; x <= column + ring; x++)
                {
                    if (Math.Max(Math.Abs(x - column), Math.Abs(y - row)) != ring || !IsWalkable(x, y))
                        continue;
                    var distance = (x - column) * (x - column) + (y - row) * (y - row);
                    if (distance < bestDistance)
                        (best, bestDistance) = (y * columns + x, distance);
                }
            if (best >= 0)
                return best;
        }
        return -1;
    }

    /// <summary>The cells from a start to a goal, or to the reachable cell nearest to it.</summary>
    public void FindPath(int start, int goal, List<int> path)
    {
        path.Clear();
        _search++;
        _open.Clear();
        var order = 0;
        var (best, bestLeft) = (start, int.MaxValue);
        Reach(start, start, 0);
        while (best != goal && _open.TryDequeue(out var cell, out var priority))
        {
            var left = Left(cell);
            if (priority.Estimate > _costs[cell] + left)
                continue;
            if (left < bestLeft)
                (best, bestLeft) = (cell, left);
            for (var y = -1; y <= 1; y++)
                for (var x = -1; x <= 1; x++)
                    if ((x != 0 || y != 0) && CanStep(cell % columns, cell / columns, x, y))
                        Reach(cell + y * columns + x, cell, _costs[cell] + (x == 0 || y == 0 ? Straight : Diagonal));
        }
        for (var cell = best; cell != start; cell = _cameFrom[cell])
            path.Add(cell);
        path.Add(start);
        path.Reverse();

        void Reach(int cell, int from, int cost)
        {
            if (_seenAt[cell] == _search && _costs[cell] <= cost)
                return;
            (_seenAt[cell], _costs[cell], _cameFrom[cell]) = (_search, cost, from);
            // Of equal ones the latest goes first: it leads on instead of sideways.
            _open.Enqueue(cell, (cost + Left(cell), order--));
        }

        int Left(int cell)
        {
            var (x, y) = (Math.Abs(cell % columns - goal % columns), Math.Abs(cell / columns - goal / columns));
            return Straight * Math.Max(x, y) + (Diagonal - Straight) * Math.Min(x, y);
        }
    }

    /// <summary>Drops the cells between those that can see each other.</summary>
    public void SmoothPath(List<int> path)
    {
        var kept = 1;
        for (var i = 1; i < path.Count - 1; i++)
            if (!CanSee(path[kept - 1], path[i + 1]))
                path[kept++] = path[i];
        if (path.Count > 1)
            path[kept++] = path[^1];
        path.RemoveRange(kept, path.Count - kept);
    }

    private bool CanStep(int column, int row, int x, int y)
    {
        var here = Height(column, row);
        return Fits(column + x, row + y) && (x == 0 || y == 0 || (Fits(column + x, row) && Fits(column, row + y)));

        // A blocked cell's height is no number, and fits nowhere.
        bool Fits(int c, int r) => Math.Abs(Height(c, r) - here) <= highestStep;
    }

    private bool CanSee(int from, int to)
    {
        var (column, row) = (from % columns, from / columns);
        var (stepX, stepY) = (Math.Sign(to % columns - column), Math.Sign(to / columns - row));
        var (wide, high) = (Math.Abs(to % columns - column), Math.Abs(to / columns - row));
        // Walks the line from side to side of the cells that it crosses.
        var (doneX, doneY) = (0, 0);
        while (doneX < wide || doneY < high)
        {
            var side = (1 + 2 * doneX) * high - (1 + 2 * doneY) * wide;
            var x = side <= 0 && doneX < wide ? stepX : 0;
            var y = side >= 0 && doneY < high ? stepY : 0;
            if (!CanStep(column, row, x, y))
                return false;
            column += x;
            row += y;
            doneX += Math.Abs(x);
            doneY += Math.Abs(y);
        }
        return true;
    }
}
