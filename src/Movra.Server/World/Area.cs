namespace Movra.Server;

/// <summary>A rectangle of a kingdom's map, including its edges.</summary>
internal sealed record Area(int Kingdom, int Left, int Bottom, int Right, int Top)
{
    public const int ZoneSize = 20;

    /// <summary>
    /// Returns the area that clients receive to show a position: its zone and the eight zones around it.
    /// </summary>
    public static Area Around(int kingdom, int x, int y)
    {
        var (left, bottom) = ((x / ZoneSize - 1) * ZoneSize, (y / ZoneSize - 1) * ZoneSize);
        return new Area(kingdom, left, bottom, left + 3 * ZoneSize - 1, bottom + 3 * ZoneSize - 1);
    }

    public bool Contains(int kingdom, int x, int y) =>
        kingdom == Kingdom && x >= Left && x <= Right && y >= Bottom && y <= Top;
}
