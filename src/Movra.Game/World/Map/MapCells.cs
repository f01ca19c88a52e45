namespace Movra.Game;

/// <summary>Shapes on the staggered grid, whose cells are where x and y are both even or both odd.</summary>
public static class MapCells
{
    public static bool IsCell(int x, int y) => ((x ^ y) & 1) == 0;

    /// <summary>The 2 * size + 1 tiles squared around a cell, ring by ring.</summary>
    public static IEnumerable<(int X, int Y)> Square(int x, int y, int size) =>
        Enumerable.Range(0, Math.Max(0, size + 1)).SelectMany(ring => Ring(x, y, ring));

    /// <summary>The tiles that are a number of tiles away, from left to right, the lower one first.</summary>
    public static IEnumerable<(int X, int Y)> Ring(int x, int y, int ring)
    {
        for (var dx = -2 * ring; dx <= 2 * ring; dx++)
        {
            var dy = 2 * ring - Math.Abs(dx);
            yield return (x + dx, y + dy);
            if (dy != 0)
                yield return (x + dx, y - dy);
        }
    }
}
