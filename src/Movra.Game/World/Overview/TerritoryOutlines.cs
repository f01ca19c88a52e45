using Cell = (int X, int Y);

namespace Movra.Game;

/// <summary>Converts claims of land to the lines around territories.</summary>
public static class TerritoryOutlines
{
    private static readonly Cell[] s_diagonals = [(1, 1), (-1, 1), (-1, -1), (1, -1)];

    /// <summary>
    /// Returns the border cells of each territory. A cell with several claims belongs to the oldest one, and only
    /// wonders claim water.
    /// </summary>
    public static List<List<WorldFlagInfo>> Borders(IEnumerable<WorldFlagInfo> claims, Func<int, int, bool> isWater)
    {
        var claimsByCell = new Dictionary<Cell, WorldFlagInfo>();
        foreach (var claim in claims.Where(claim => claim.size > 0).OrderByDescending(claim => claim.setT))
            foreach (var cell in MapCells.Square(claim.x, claim.y, claim.size))
                if (claim.isWonder || !isWater(cell.X, cell.Y))
                    claimsByCell[cell] = claim;
        return
        [
            .. claimsByCell
                .Where(cell => MapCells.Ring(cell.Key.X, cell.Key.Y, 1)
                    .Any(neighbour => claimsByCell.GetValueOrDefault(neighbour)?.TerritoryId != cell.Value.TerritoryId))
                .GroupBy(cell => cell.Value.TerritoryId, cell => cell.Value with { x = cell.Key.X, y = cell.Key.Y },
                    (_, cells) => cells.ToList()),
        ];
    }

    /// <summary>
    /// Returns the diagonal lines along a border. At a dead end, the search continues at a cell that hasn't been
    /// visited.
    /// </summary>
    public static List<(Cell From, Cell To)> TraceBorder(List<WorldFlagInfo> border)
    {
        var cells = border.ConvertAll<Cell>(cell => (cell.x, cell.y));
        var (borderCells, unvisited) = (cells.ToHashSet(), cells.ToHashSet());
        var lines = new List<(Cell From, Cell To)>();
        var (from, current) = (cells[0], cells[0]);
        var (dx, dy) = Array.Find(s_diagonals, step => borderCells.Contains(Next(step.X, step.Y)));
        if (dx == 0)
            return lines;
        while (true)
        {
            if (borderCells.Contains(Next(dx, dy)))
            {
                unvisited.Remove(current = Next(dx, dy));
                continue;
            }
            if (from != current)
                lines.Add((from, current));
            from = current;
            if (Array.Find(s_diagonals, step => step.X * dx != step.Y * dy && IsUnvisited(step)) is { X: not 0 } turn)
            {
                (dx, dy) = turn;
                continue;
            }
            unvisited.Remove(current);
            if (unvisited.Count == 0)
                return lines;
            from = current = cells.Find(unvisited.Contains);
            unvisited.Remove(current);
            if (Array.Find(s_diagonals, IsUnvisited) is { X: not 0 } onward)
                (dx, dy) = onward;
        }

        Cell Next(int x, int y) => (current.X + x, current.Y + y);

        bool IsUnvisited(Cell step) => unvisited.Contains(Next(step.X, step.Y));
    }
}
