using Spot = (int X, int Y);

namespace Movra.Game;

/// <summary>Converts claims of land to the lines around territories.</summary>
public static class TerritoryOutlines
{
    private static readonly Spot[] s_diagonals = [(1, 1), (-1, 1), (-1, -1), (1, -1)];

    /// <summary>
    /// Returns the border cells of each territory. A cell with several claims belongs to the oldest one, and only
    /// wonders claim water.
    /// </summary>
    public static List<List<WorldFlagInfo>> Borders(IEnumerable<WorldFlagInfo> claims, Func<int, int, bool> isWater)
    {
        var claimsByCell = new Dictionary<Spot, WorldFlagInfo>();
        foreach (var claim in claims.Where(claim => claim.size > 0).OrderByDescending(claim => claim.setT))
            foreach (var cell in MapCells.Square(claim.x, claim.y, claim.size))
                if (claim.isWonder || !isWater(cell.X, cell.Y))
                    claimsByCell[cell] = claim;
        return
        [
            .. claimsByCell
                .Where(cell => MapCells.Ring(cell.Key.X, cell.Key.Y, 1)
                    .Any(near => claimsByCell.GetValueOrDefault(near)?.Side != cell.Value.Side))
                .GroupBy(cell => cell.Value.Side, cell => cell.Value with { x = cell.Key.X, y = cell.Key.Y },
                    (_, cells) => cells.ToList()),
        ];
    }

    /// <summary>
    /// Returns the diagonal lines along a border. At a dead end, the search continues at a cell that hasn't been
    /// visited.
    /// </summary>
    public static List<(Spot From, Spot To)> TraceBorder(List<WorldFlagInfo> border)
    {
        var cells = border.ConvertAll<Spot>(cell => (cell.x, cell.y));
        var (all, unvisited) = (cells.ToHashSet(), cells.ToHashSet());
        var lines = new List<(Spot From, Spot To)>();
        var (from, current) = (cells[0], cells[0]);
        var (dx, dy) = Array.Find(s_diagonals, step => all.Contains(Next(step.X, step.Y)));
        if (dx == 0)
            return lines;
        while (true)
        {
            if (all.Contains(Next(dx, dy)))
            {
                unvisited.Remove(current = Next(dx, dy));
                continue;
            }
            if (from != current)
                lines.Add((from, current));
            from = current;
            if (Array.Find(s_diagonals, step => step.X * dx != step.Y * dy && IsUnseen(step)) is { X: not 0 } turn)
            {
                (dx, dy) = turn;
                continue;
            }
            unvisited.Remove(current);
            if (unvisited.Count == 0)
                return lines;
            from = current = cells.Find(unvisited.Contains);
            unvisited.Remove(current);
            if (Array.Find(s_diagonals, IsUnseen) is { X: not 0 } onward)
                (dx, dy) = onward;
        }

        Spot Next(int x, int y) => (current.X + x, current.Y + y);

        bool IsUnseen(Spot step) => unvisited.Contains(Next(step.X, step.Y));
    }
}
