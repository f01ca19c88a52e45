using System.Collections.Concurrent;
using System.IO.Compression;

namespace Movra.Server;

/// <summary>
/// The fixed land of a map, as the packer made it for clients too. A cell is where x and y are both even or both odd.
/// </summary>
internal sealed class Terrain
{
    public const int Width = 524, Height = 1036, CenterX = Width / 2, CenterY = Height / 2, Rings = 7;

    private const int Cells = Width / 2 * Height, FirstTempleIsland = 10;

    private static readonly ConcurrentDictionary<string, Terrain> s_read = new();

    // The grounds, the islands and the woods of all cells, one after the other.
    private readonly byte[] _planes = new byte[3 * Cells];

    private Terrain(string file)
    {
        // Without packed content the whole map is one plain island.
        if (!File.Exists(file))
        {
            _planes.AsSpan(Cells, Cells).Fill(1);
            return;
        }
        using var stream = new DeflateStream(File.OpenRead(file), CompressionMode.Decompress);
        stream.ReadExactly(_planes);
    }

    public static Terrain Read(string file) => s_read.GetOrAdd(file, static file => new Terrain(file));

    public static bool IsCell(int x, int y) => x is >= 0 and < Width && y is >= 0 and < Height && ((x ^ y) & 1) == 0;

    public static bool IsTemple(int island) => island >= FirstTempleIsland;

    /// <summary>1 at the map's edge, up to <see cref="Rings"/> at its centre.</summary>
    public static int Ring(int x, int y) =>
        Math.Max(1, Rings - Math.Max(Math.Abs(x - CenterX) * Rings / CenterX, Math.Abs(y - CenterY) * Rings / CenterY));

    /// <summary>The cells around a point, ring by ring, up to a number of tiles away.</summary>
    public static IEnumerable<(int X, int Y)> Around(int x, int y, int tiles)
    {
        x -= (x ^ y) & 1;
        for (var reach = 0; reach <= 2 * tiles; reach += 2)
            for (var dx = -reach; dx <= reach; dx++)
            {
                var dy = reach - Math.Abs(dx);
                if (IsCell(x + dx, y + dy))
                    yield return (x + dx, y + dy);
                if (dy != 0 && IsCell(x + dx, y - dy))
                    yield return (x + dx, y - dy);
            }
    }

    public Ground GroundAt(int x, int y) => IsCell(x, y) ? (Ground)_planes[Index(x, y)] : Ground.Edge;

    /// <summary>
    /// 1 to 6 around the coast, where lords begin; 7 and 8 within, 9 the centre; higher ones are temples; 0 water.
    /// </summary>
    public int IslandAt(int x, int y) => IsCell(x, y) ? _planes[Cells + Index(x, y)] : 0;

    /// <summary>Whether a player may put a castle or an army there.</summary>
    public bool IsHabitable(int x, int y) => GroundAt(x, y) is Ground.Plain or Ground.Province;

    /// <summary>
    /// Plain land without woods, and without a mountain in front: what the server puts there can be seen.
    /// </summary>
    public bool IsMeadow(int x, int y) =>
        GroundAt(x, y) == Ground.Plain && !IsWooded(x, y) && GroundAt(x, y + 2) != Ground.Mountain;

    private bool IsWooded(int x, int y) => _planes[2 * Cells + Index(x, y)] != 0;

    private static int Index(int x, int y) => x / 2 + y * (Width / 2);
}
