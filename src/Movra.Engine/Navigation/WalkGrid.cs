namespace Movra.Engine.Navigation;

/// <summary>
/// The cells of a walkable area. Cells are only scanned when a search reaches them, so discarding the scan of a large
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
    private readonly int[] _reachedInSearch = new int[columns * rows];
    private readonly PriorityQueue<int, (int Estimate, int Order)> _open = new();
    private int _scanVersion = 1;
    private int _searchNumber;

    public int Columns => columns;

    public int Rows => rows;

    public void Invalidate() => _scanVersion++;

    /// <summary>
    /// Returns the height of the ground in a cell, or NaN if the cell is blocked or outside the grid.
    /// </summary>
    public float GetHeight(int column, int row)
    {
        if ((uint)column >= (uint)columns || (uint)row >= (uint)rows)
            return float.NaN;
        var cell = row * columns + column;
        if (_scanVersions[cell] != _scanVersion)
            (_heights[cell], _scanVersions[cell]) = (measureHeight(column, row), _scanVersion);
        return _heights[cell];
    }

    public bool IsWalkable(int column, int row) => !float.IsNaN(GetHeight(column, row));

    /// <summary>
    /// Returns the index of the nearest walkable cell within a number of rings around the given cell, or -1.
    /// </summary>
    /// <param name="height">If given, cells that can be stepped onto from this height come first.</param>
    public int FindNearestWalkableCell(int column, int row, int maxRings, float height = float.NaN)
    {
        for (var ring = 0; ring <= maxRings; ring++)
        {
            var best = -1;
            var bestDistance = int.MaxValue;
            for (var y = row - ring; y <= row + ring; y++)
                for (var x = column - ring; x <= column + ring; x++)
                {
                    if (Math.Max(Math.Abs(x - column), Math.Abs(y - row)) != ring || !IsWalkable(x, y)
                        || Math.Abs(GetHeight(x, y) - height) > maxStepHeight)
                        continue;
                    var distance = (x - column) * (x - column) + (y - row) * (y - row);
                    if (distance < bestDistance)
                        (best, bestDistance) = (y * columns + x, distance);
                }
            if (best >= 0)
                return best;
        }
        return float.IsNaN(height) ? -1 : FindNearestWalkableCell(column, row, maxRings);
    }

    /// <summary>
    /// Finds the cells of a path from the start to the goal, or to the reachable cell nearest to the goal.
    /// </summary>
    public void FindPath(int start, int goal, List<int> path)
    {
        path.Clear();
        _searchNumber++;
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
            if (_reachedInSearch[cell] == _searchNumber && _costs[cell] <= cost)
                return;
            (_reachedInSearch[cell], _costs[cell], _cameFrom[cell]) = (_searchNumber, cost, from);
            // The decreasing order makes the search continue with the newest of several cells with the same estimate.
            // It then moves ahead instead of sideways.
            _open.Enqueue(cell, (cost + EstimateCost(cell), order--));
        }

        int EstimateCost(int cell)
        {
            var (x, y) = (Math.Abs(cell % columns - goal % columns), Math.Abs(cell / columns - goal / columns));
            return StraightCost * Math.Max(x, y) + (DiagonalCost - StraightCost) * Math.Min(x, y);
        }
    }

    /// <summary>Removes cells from a path wherever a straight line is walkable too.</summary>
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

    private bool CanStep(int column, int row, int columnStep, int rowStep)
    {
        var currentHeight = GetHeight(column, row);
        return CanEnter(column + columnStep, row + rowStep)
            && (columnStep == 0 || rowStep == 0
                || (CanEnter(column + columnStep, row) && CanEnter(column, row + rowStep)));

        // The height of a blocked cell is NaN, which makes this comparison false.
        bool CanEnter(int c, int r) => Math.Abs(GetHeight(c, r) - currentHeight) <= maxStepHeight;
    }

    private bool CanWalkStraight(int from, int to)
    {
        var (column, row) = (from % columns, from / columns);
        var (stepX, stepY) = (Math.Sign(to % columns - column), Math.Sign(to / columns - row));
        var (columnDistance, rowDistance) = (Math.Abs(to % columns - column), Math.Abs(to / columns - row));
        // Follows the line from cell to cell. Each step crosses the side or corner where the line leaves the cell.
        var (passedColumns, passedRows) = (0, 0);
        while (passedColumns < columnDistance || passedRows < rowDistance)
        {
            var decision = (1 + 2 * passedColumns) * rowDistance - (1 + 2 * passedRows) * columnDistance;
            var x = decision <= 0 && passedColumns < columnDistance ? stepX : 0;
            var y = decision >= 0 && passedRows < rowDistance ? stepY : 0;
            if (!CanStep(column, row, x, y))
                return false;
            column += x;
            row += y;
            passedColumns += Math.Abs(x);
            passedRows += Math.Abs(y);
        }
        return true;
    }
}
