namespace Movra.Engine.Navigation;

/// <summary>
/// The cells of a walkable area. A cell is only scanned when a search reaches it, so discarding the scan of a large
/// area costs nothing.
/// </summary>
/// <param name="measureHeight">Returns the height of the ground at the centre of a cell, or NaN if the cell isn't
/// walkable.</param>
internal sealed class WalkGrid(int columns, int rows, float maxStepHeight, Func<int, int, float> measureHeight)
{
    private const int StraightCost = 10;
    private const int DiagonalCost = 14;

    private readonly float[] _heights = new float[columns * rows];
    private readonly int[] _scanVersions = new int[columns * rows];
    private readonly int[] _costs = new int[columns * rows];
    private readonly int[] _cameFrom = new int[columns * rows];
    private readonly int[] _seenAt = new int[columns * rows];
    private readonly PriorityQueue<int, (int Estimate, int Order)> _open = new();
    private int _scanVersion = 1;
    private int _search;

    public int Columns => columns;

    public int Rows => rows;

    public void Invalidate() => _scanVersion++;

    /// <summary>
    /// Returns the height of the ground in a cell, or NaN if the cell is blocked or outside the grid.
    /// </summary>
    public float Height(int column, int row)
    {
        if ((uint)column >= (uint)columns || (uint)row >= (uint)rows)
            return float.NaN;
        var cell = row * columns + column;
        if (_scanVersions[cell] != _scanVersion)
            (_heights[cell], _scanVersions[cell]) = (measureHeight(column, row), _scanVersion);
        return _heights[cell];
    }

    public bool IsWalkable(int column, int row) => !float.IsNaN(Height(column, row));

    /// <summary>
    /// Returns the walkable cell nearest to a cell, at most the given number of rings away from it, or -1.
    /// </summary>
    public int NearestFreeCell(int column, int row, int rings)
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

    /// <summary>
    /// Finds the cells of a path from the start to the goal, or to the reachable cell nearest to the goal.
    /// </summary>
    public void FindPath(int start, int goal, List<int> path)
    {
        path.Clear();
        _search++;
        _open.Clear();
        var order = 0;
        var (best, bestRemaining) = (start, int.MaxValue);
        Reach(start, start, 0);
        while (best != goal && _open.TryDequeue(out var cell, out var priority))
        {
            var remaining = EstimateCost(cell);
            if (priority.Estimate > _costs[cell] + remaining)
                continue;
            if (remaining < bestRemaining)
                (best, bestRemaining) = (cell, remaining);
            for (var y = -1; y <= 1; y++)
                for (var x = -1; x <= 1; x++)
                    if ((x != 0 || y != 0) && CanStep(cell % columns, cell / columns, x, y))
                        Reach(cell + y * columns + x, cell,
                            _costs[cell] + (x == 0 || y == 0 ? StraightCost : DiagonalCost));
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
            // Of several cells with the same estimate, the newest is searched first, so that the search moves ahead
            // instead of sideways.
            _open.Enqueue(cell, (cost + EstimateCost(cell), order--));
        }

        int EstimateCost(int cell)
        {
            var (x, y) = (Math.Abs(cell % columns - goal % columns), Math.Abs(cell / columns - goal / columns));
            return StraightCost * Math.Max(x, y) + (DiagonalCost - StraightCost) * Math.Min(x, y);
        }
    }

    /// <summary>Removes cells from a path wherever one can walk in a straight line instead.</summary>
    public void SmoothPath(List<int> path)
    {
        var kept = 1;
        for (var i = 1; i < path.Count - 1; i++)
            if (!CanWalkStraight(path[kept - 1], path[i + 1]))
                path[kept++] = path[i];
        if (path.Count > 1)
            path[kept++] = path[^1];
        path.RemoveRange(kept, path.Count - kept);
    }

    private bool CanStep(int column, int row, int x, int y)
    {
        var currentHeight = Height(column, row);
        return Fits(column + x, row + y) && (x == 0 || y == 0 || (Fits(column + x, row) && Fits(column, row + y)));

        // The height of a blocked cell is NaN, which makes this comparison false.
        bool Fits(int c, int r) => Math.Abs(Height(c, r) - currentHeight) <= maxStepHeight;
    }

    private bool CanWalkStraight(int from, int to)
    {
        var (column, row) = (from % columns, from / columns);
        var (stepX, stepY) = (Math.Sign(to % columns - column), Math.Sign(to / columns - row));
        var (wide, high) = (Math.Abs(to % columns - column), Math.Abs(to / columns - row));
        // Follows the line from cell to cell, always through the side where the line leaves the cell.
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
