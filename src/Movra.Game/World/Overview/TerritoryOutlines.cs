using Spot = (int X, int Y);

namespace Movra.Game;

/// <summary>Converts claims of land to the lines around territories.</summary>
public static class TerritoryOutlines
{
    private static readonly Spot[] lineDir = [(1, 1), (-1, 1), (-1, -1), (1, -1)];

    /// <summary>
    /// Returns the border cells of each territory. A cell with several claims belongs to the oldest one, and only
    /// wonders claim water.
    /// </summary>
    public static List<List<WorldFlagInfo>> Borders(IEnumerable<WorldFlagInfo> claims, Func<int, int, bool> isWater)
    {
        var gridDic = new Dictionary<Spot, WorldFlagInfo>();
        foreach (var claim in claims.Where(claim => claim.size > 0).OrderByDescending(claim => claim.setT))
            foreach (var cell in MapCells.Square(claim.x, claim.y, claim.size))
                if (claim.isWonder || !isWater(cell.X, cell.Y))
                    gridDic[cell] = claim;
        return
        [
            .. gridDic
                .Where(cell => MapCells.Ring(cell.Key.X, cell.Key.Y, 1)
                    .Any(near => gridDic.GetValueOrDefault(near)?.Side != cell.Value.Side))
                .GroupBy(cell => cell.Value.Side, cell => cell.Value with { x = cell.Key.X, y = cell.Key.Y },
                    (_, cells) => cells.ToList()),
        ];
    }

    /// <summary>
    /// Returns the diagonal lines along a border. At a dead end, the search continues at a cell that hasn't been
    /// visited.
    /// </summary>
    public static List<(Spot From, Spot To)> DrawLine(List<WorldFlagInfo> border)
    {
        var cells = border.ConvertAll<Spot>(cell => (cell.x, cell.y));
        var (all, unseen) = (cells.ToHashSet(), cells.ToHashSet());
        var lines = new List<(Spot From, Spot To)>();
        var (from, at) = (cells[0], cells[0]);
        var (dx, dy) = Array.Find(lineDir, step => all.Contains(Next(step.X, step.Y)));
        if (dx == 0)
            return lines;
        while (true)
        {
            if (all.Contains(Next(dx, dy)))
            {
                unseen.Remove(at = Next(dx, dy));
                continue;
            }
            if (from != at)
                lines.Add((from, at));
            from = at;
            if (Array.Find(lineDir, step => step.X * dx != step.Y * dy && IsUnseen(step)) is { X: not 0 } turn)
            {
                (dx, dy) = turn;
                continue;
            }
            unseen.Remove(at);
            if (unseen.Count == 0)
                return lines;
            from = at = cells.Find(unseen.Contains);
            unseen.Remove(at);
            if (Array.Find(lineDir, IsUnseen) is { X: not 0 } onward)
                (dx, dy) = onward;
        }

        Spot Next(int x, int y) => (at.X + x, at.Y + y);

        bool IsUnseen(Spot step) => unseen.Contains(Next(step.X, step.Y));
    }
}
