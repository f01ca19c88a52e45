namespace Movra.Game;

/// <summary>Areas of the staggered grid, which has cells only where x and y are both even or both odd.</summary>
public static class MapCells
{
    public static bool IsCell(int x, int y) => ((x ^ y) & 1) == 0;

    /// <summary>
    /// Returns the cells in a square of 2 * size + 1 by 2 * size + 1 cells around a cell, ring by ring.
    /// </summary>
    public static IEnumerable<(int X, int Y)> Square(int x, int y, int size) =>
        Enumerable.Range(0, Math.Max(0, size + 1)).SelectMany(ring => Ring(x, y, ring));

    /// <summary>Returns the cells that are a given number of cells away from a cell, from left to right.</summary>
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
