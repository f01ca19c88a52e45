using System.Collections.Concurrent;
using System.IO.Compression;

namespace Movra.Server;

/// <summary>
/// The terrain of a map, read from the file that clients use too. Only coordinates whose x and y are both even or both
/// odd are cells.
/// </summary>
internal sealed class Terrain
{
    public const int Width = 524, Height = 1036, CenterX = Width / 2, CenterY = Height / 2, RingCount = 7;

    private const int CellCount = Width / 2 * Height, FirstTempleIsland = 10;

    private static readonly ConcurrentDictionary<string, Terrain> s_loaded = new();

    // One byte per cell: first the ground of all cells, then their islands, then whether they are wooded.
    private readonly byte[] _planes = new byte[3 * CellCount];

    private Terrain(string file)
    {
        // Without packed content, makes the whole map one plain island.
        if (!File.Exists(file))
        {
            _planes.AsSpan(CellCount, CellCount).Fill(1);
            return;
        }
        using var stream = new DeflateStream(File.OpenRead(file), CompressionMode.Decompress);
        stream.ReadExactly(_planes);
    }

    public static Terrain Read(string file) => s_loaded.GetOrAdd(file, static file => new Terrain(file));

    public static bool IsCell(int x, int y) => x is >= 0 and < Width && y is >= 0 and < Height && ((x ^ y) & 1) == 0;

    public static bool IsTemple(int island) => island >= FirstTempleIsland;

    /// <summary>Returns 1 at the map's edge, up to <see cref="RingCount"/> at its centre.</summary>
    public static int Ring(int x, int y) =>
        Math.Max(1, RingCount - Math
            .Max(Math.Abs(x - CenterX) * RingCount / CenterX, Math.Abs(y - CenterY) * RingCount / CenterY));

    /// <summary>Returns the cells around a point, the nearest first, up to the given number of tiles away.</summary>
    public static IEnumerable<(int X, int Y)> Around(int x, int y, int maxDistance)
    {
        x -= (x ^ y) & 1;
        for (var distance = 0; distance <= 2 * maxDistance; distance += 2)
            for (var dx = -distance; dx <= distance; dx++)
            {
                var dy = distance - Math.Abs(dx);
                if (IsCell(x + dx, y + dy))
                    yield return (x + dx, y + dy);
                if (dy != 0 && IsCell(x + dx, y - dy))
                    yield return (x + dx, y - dy);
            }
    }

    public Ground GroundAt(int x, int y) => IsCell(x, y) ? (Ground)_planes[Index(x, y)] : Ground.Edge;

    /// <summary>
    /// Returns the number of a cell's island: 1 to 6 around the coast, where lords start; 7 and 8 further inland; 9 in
    /// the centre; 10 and more for temples; 0 for water.
    /// </summary>
    public int IslandAt(int x, int y) => IsCell(x, y) ? _planes[CellCount + Index(x, y)] : 0;

    /// <summary>Whether a player may put a castle or an army on a cell.</summary>
    public bool IsHabitable(int x, int y) => GroundAt(x, y) is Ground.Plain or Ground.Province;

    /// <summary>
    /// Whether a cell is plain land without woods and without a mountain in front of it, so that whatever the server
    /// puts there can be seen.
    /// </summary>
    public bool IsMeadow(int x, int y) =>
        GroundAt(x, y) == Ground.Plain && !IsWooded(x, y) && GroundAt(x, y + 2) != Ground.Mountain;

    private bool IsWooded(int x, int y) => _planes[2 * CellCount + Index(x, y)] != 0;

    private static int Index(int x, int y) => x / 2 + y * (Width / 2);
}
