/*
 * Draws the map in layers, and each step in the constructor needs the one before. PaintLand
 * decides which pixels are dry and colours the land, PaintWater adds sand and colours the wet
 * pixels by their distance from land, and PaintSymbols stamps trees, peaks, ships and bridges on
 * top. On the way, ValuesOfCells gives each cell a number and Blur spreads these over the pixels,
 * where thresholds turn them into soft shapes. Encode only reads the finished pixels, so it can be
 * called for the whole map and for one island after another.
 */
namespace Movra.Packer.Maps;

/// <summary>
/// Paints an overview of a map, like a chart: sea, cliffs, meadows, woods and mountains. All calculations use integers,
/// so that every machine paints the same picture. A cell is a diamond, four pixels wide and two high.
/// </summary>
public sealed class MapPicture
{
    /// <summary>
    /// A step in x is two pixels and a step in y is one, so the centre of the cell at x, y is the
    /// pixel 2 * x, y.
    /// </summary>
    public const int Width = 2 * Land.Width, Height = Land.Height;

    private const uint Sea = 0x2A7CB6, River = 0x4BA6D2, Shallows = 0x8ED6E6, Foam = 0xD9F3F2, Sand = 0xEAD9A4;
    private const uint Cliff = 0xB79B66, CliffFoot = 0x8D7447, Bridge = 0xF6EBD0;
    private const uint Heath = 0xD9BC62, HeathShade = 0xCDAE56, HeathEdge = 0xB9BF5E;

    /// <summary>Stands for 100 % in the values of cells and pixels, such as the share of land around a pixel.</summary>
    private const int Full = 1024;

    // The size of the smallest lake that is painted, in cells. Smaller lakes would only be specks, so they are filled
    // in.
    private const int MinLakeSize = 90;

    // The height of cliffs, and the distance from the land at which open water begins, in pixels.
    private const int CliffHeight = 3, OpenWaterDistance = 22;

    /// <summary>
    /// Must stay sorted by reach, because PaintWater takes the first band that reaches far enough.
    /// Depths above 31 get the colour Sea.
    /// </summary>
    private static readonly (int Reach, uint Colour)[] s_depths = [(6, 0x86D3DE), (12, 0x5DB9D4), (20, 0x439FCB),
        (31, 0x338ABF)];
    /// <summary>
    /// Runs from dark to bright. PaintLand gives level ground the middle colour.
    /// </summary>
    private static readonly uint[] s_meadows = [0x679B3F, 0x78AE46, 0x89BE4E, 0x9ACB5B, 0xAED96E];

    // Trees, mountains, ships and other small pictures. Each letter is a colour of s_palette, and dots are transparent.
    // The light comes from the upper left.
    private static readonly string[] s_fir = ["..a..", ".ab..", ".abc.", "aabc.", "aabcc", "..dss", "...ss"];
    private static readonly string[] s_oak = [".ee..", "eeef.", "eeffg", "effgg", ".fggs", "..dss"];
    private static readonly string[] s_hill =
        ["....l....", "...lmn...", "..lmmnn..", ".lmmmnno.", ".lmmmnnoo", "lmmlmnnoo", "..gmmnoss", "....gssss"];

    private static readonly string[] s_peak =
    [
        ".......w.......", "......wwx......", ".....wwwxx.....", "....wwwwxxn....", "....wmwwxnn....",
        "...lmmwmxnno...", "...lmmmmnnno...", "..lmmmmmnnnoo..", ".lmmmlmmnnnnoo.", ".lmmllmmmnnnoo.",
        "lmmmllmmmnnnnoo", "lmmlllmmnnnnoos", "..gmmlmmnnnosss", "...ggmggnssssss",
    ];

    private static readonly string[] s_ripple = ["..rr...", "rr..rrr"];
    private static readonly string[] s_ship = ["..wt..", ".wwtt.", "wwwttt", "hhhhhh", ".hhhh."];
    private static readonly string[] s_bridge = ["vvvv", "vvvv"];

    /// <summary>
    /// Pictures share letters, so a new colour for 'g' changes oaks, hills and peaks alike. Stamp
    /// treats a character that is missing here as transparent.
    /// </summary>
    private static readonly Dictionary<char, uint> s_palette = new()
    {
        ['a'] = 0x5C9A4C, ['b'] = 0x3F7F42, ['c'] = 0x2E6538, ['d'] = 0x6B4B30, ['s'] = 0x568A3C,
        ['e'] = 0x8CC455, ['f'] = 0x62A045, ['g'] = 0x477F3A,
        ['w'] = 0xFFFFFF, ['x'] = 0xC9D8E6, ['l'] = 0xD2D0C6, ['m'] = 0xBDBBB1, ['n'] = 0x858C94, ['o'] = 0x69727C,
        ['r'] = 0x6DB7DB, ['t'] = 0xD9DDE2, ['h'] = 0x7A4E30, ['v'] = Bridge,
    };

    private readonly MapLayers _map;
    private readonly Noise _noise;
    /// <summary>
    /// Filled by PaintLand. The later steps take the coast from here and not from the tiles,
    /// because blurring and filled lakes have moved it.
    /// </summary>
    private readonly bool[] _isDry = new bool[Width * Height];
    private readonly uint[] _pixels = new uint[Width * Height];

    public MapPicture(MapLayers map, int seed)
    {
        (_map, _noise) = (map, new Noise(seed + 20));
        // Used twice: PaintLand raises the relief with it, and PaintSymbols places hills and peaks
        // by it.
        var mountains = Blur(ValuesOfCells(static (ground, _) => ground == Tile.MountainGround ? Full : 0), 6);
        PaintLand(mountains);
        PaintWater();
        PaintSymbols(mountains);
    }

    /// <summary>
    /// Returns the whole map as a PNG, or a single island at half the size, with the rest transparent.
    /// </summary>
    public byte[] Encode(int island = 0)
    {
        // A single island takes every second pixel in both directions: pixel 525 of the 524 pixels
        // wide result is read from 2, 2.
        var step = island == 0 ? 1 : 2;
        var pixels = new uint[Width / step * (Height / step)];
        for (var i = 0; i < pixels.Length; i++)
        {
            var (x, y) = (i % (Width / step) * step, i / (Width / step) * step);
            // Adds full opacity, which the colours lack. Pixels of other islands stay 0 and thus
            // transparent.
            if (island == 0 || _map.Islands[CellAt(x, y)] == island)
                pixels[i] = 0xFF000000 | _pixels[x + y * Width];
        }
        return PalettePng.Encode(Width / step, Height / step, pixels);
    }

    /// <summary>
    /// Where x / 2 and y differ in parity there is no cell centre, so the pixel takes the cell one
    /// row up, or row 1 at the top edge. Pixel 5, 3 becomes 2, 3 and so reads the cell at 2, 2.
    /// </summary>
    private static int CellAt(int x, int y) => MapLayers.Index(x / 2, ((x / 2 ^ y) & 1) == 0 ? y : y == 0 ? 1 : y - 1);

    private int[] ValuesOfCells(Func<int, int, int> choose)
    {
        var cells = new int[_map.Ground.Length];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = choose(_map.Ground[i], _map.Overlay[i]);
        return cells;
    }

    /// <summary>
    /// Turns the values of cells into smooth values for pixels, so that the grid of cells doesn't show.
    /// </summary>
    private static int[] Blur(int[] cells, int reach)
    {
        var (field, buffer) = (new int[Width * Height], new int[Width * Height]);
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++)
                field[x + y * Width] = cells[CellAt(x, y)];
        // Averages along rows into the buffer and along columns back into the field, so the result
        // ends up in the field. The second pass turns the hard edges of a plain average into a
        // softer slope.
        for (var pass = 0; pass < 2; pass++)
        {
            BlurLines(field, buffer, Width, 1, Height, Width);
            BlurLines(buffer, field, Height, Width, Width, 1);
        }
        return field;

        void BlurLines(int[] source, int[] target, int length, int step, int lines, int lineStep)
        {
            for (var line = 0; line < lines; line++)
            {
                var (start, end) = (line * lineStep, line * lineStep + (length - 1) * step);
                // The window is 2 * reach + 1 values wide and repeats the first value beyond the
                // edge. For a reach of 2, the sum starts as three times the first value plus the
                // next two.
                var sum = source[start] * (reach + 1);
                for (var i = 1; i <= reach; i++)
                    sum += source[start + i * step];
                for (var i = start; i <= end; i += step)
                {
                    target[i] = sum / (2 * reach + 1);
                    // Moves the window by one value instead of adding it up anew, so the time
                    // doesn't depend on the reach. Both ends are clamped to the line, so that no
                    // value of another line gets in.
                    sum += source[Math.Min(i + (reach + 1) * step, end)] - source[Math.Max(i - reach * step, start)];
                }
            }
        }
    }

    private void PaintLand(int[] mountains)
    {
        // The value is the share of land corners: a shore cell with one land corner gets 256 of
        // 1024. Bridges count by the land beneath them, so water passes under them.
        var dry = ValuesOfCells(static (ground, _) => ground switch
        {
            Tile.Edge => 0,
            < Tile.Edge => int.PopCount(ground - Tile.Sea) * Full / 4,
            >= Tile.BridgeGround and <= Tile.BridgeGround
                + Tile.AllCorners => int.PopCount(ground - Tile.BridgeGround) * Full / 4,
            _ => Full,
        });
        // Must come before the blur, or the filled lakes would still show in the coast.
        FillSmallLakes(dry);
        var shore = Blur(dry, 2);
        var heath = Blur(
            ValuesOfCells(static (ground, _) =>
                ground is >= Tile.Heath and < Tile.Heath + Tile.AllCorners or Tile.WonderGround ? Full : 0), 5);
        var heights = new int[Width * Height];
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++)
                heights[x + y * Width] = mountains[x + y * Width] + _noise.SmoothAt(x, y, 90) * 3
                    + _noise.SmoothAt(x + 2000, y, 34);
        for (var i = 0; i < heights.Length; i++)
        {
            // A pixel is dry from 55 % land, which is a value of 564 or more.
            _isDry[i] = shore[i] * 20 >= Full * 11;
            // The rise of the land towards the lower right. Rising land faces the light and gets a brighter colour.
            var slope = heights[Math.Min(i + 3 * Width + 3, heights.Length - 1)]
                - heights[Math.Max(i - 3 * Width - 3, 0)];
            // Level ground has slope 0 and gets 450 / 180 = 2, the middle meadow. From 270 upwards
            // it is the brightest one. Heath has only two shades, split at 0.
            _pixels[i] = heath[i] switch
            {
                > Full * 6 / 10 => slope < 0 ? HeathShade : Heath,
                > Full * 4 / 10 => HeathEdge,
                _ => s_meadows[Math.Clamp((slope + 450) / 180, 0, s_meadows.Length - 1)],
            };
        }
    }

    /// <summary>
    /// Gathers each connected area of cells that aren't fully land, shore cells included, and turns
    /// it into land if it has fewer than MinLakeSize cells. Only the values for the picture change,
    /// not the map.
    /// </summary>
    private static void FillSmallLakes(int[] dry)
    {
        var (isSeen, water) = (new bool[dry.Length], new List<int>());
        for (var start = 0; start < dry.Length; start++)
        {
            water.Clear();
            AddWater(start);
            // The list is also the queue: AddWater appends to it while the loop runs, until no new
            // neighbour turns up.
            for (var index = 0; index < water.Count; index++)
            {
                var (x, y) = (water[index] % MapLayers.Columns, water[index] / MapLayers.Columns);
                // Odd rows are shifted right by half a cell. Column 10 touches columns 9 and 10 of
                // the adjacent rows if its row is even, and columns 10 and 11 if it is odd.
                var left = (y & 1) == 0 ? x - 1 : x;
                for (var side = Math.Max(left, 0); side <= Math.Min(left + 1, MapLayers.Columns - 1); side++)
                {
                    AddWater(side + (y - 1) * MapLayers.Columns);
                    AddWater(side + (y + 1) * MapLayers.Columns);
                }
            }
            if (water.Count < MinLakeSize)
                water.ForEach(cell => dry[cell] = Full);
        }

        void AddWater(int cell)
        {
            // Also catches the rows above the first and below the last, whose indices fall outside
            // the array.
            if (cell < 0 || cell >= dry.Length || isSeen[cell] || dry[cell] == Full)
                return;
            isSeen[cell] = true;
            water.Add(cell);
        }
    }

    private void PaintWater()
    {
        var toLand = Distances(i => _isDry[i]);
        // In rivers and lakes no pixel is more than OpenWaterDistance from land, so they are far
        // from open water. That tells them from the coast of the sea, which has open water nearby.
        var toSea = Distances(i => toLand[i] > OpenWaterDistance);
        for (var i = 0; i < _pixels.Length; i++)
        {
            var (x, y) = (i % Width, i / Width);
            if (_isDry[i])
            {
                // Dry pixels have distance 0, so a sum above 0 means water to the left, to the
                // right or above. The lower side gets no sand, because the cliffs begin there.
                if (toLand[Math.Max(i - 1, 0)] + toLand[Math.Min(i + 1, _pixels.Length - 1)]
                    + toLand[Math.Max(i - Width, 0)] > 0)
                    _pixels[i] = Sand;
                continue;
            }
            // Looks up to CliffHeight pixels upwards for land. 1 and 2 become cliff, 3 becomes its
            // foot, and 4 means that there is no land close above.
            var distanceBelowLand = 1;
            while (distanceBelowLand <= CliffHeight
                && (y < distanceBelowLand || !_isDry[i - distanceBelowLand * Width]))
                distanceBelowLand++;
            // Noise shifts the borders of the depth bands, so that they don't run parallel to the
            // coast. Noise of 510 adds 3 and leaves the distance as it is.
            var depth = toLand[i] + _noise.SmoothAt(x, y, 23) / 170 - 3;
            // The order matters: cliffs cover rivers and foam. If no band fits, Find returns a
            // band with reach 0, which the pattern rejects, and the pixel becomes Sea.
            _pixels[i] = distanceBelowLand < CliffHeight ? Cliff
                : distanceBelowLand == CliffHeight ? CliffFoot
                : toSea[i] > OpenWaterDistance + 8 ? toLand[i] < 3 ? Shallows : River
                : toLand[i] < 3 ? Foam
                : Array.Find(s_depths, band => depth <= band.Reach) is { Reach: > 0 } found ? found.Colour : Sea;
        }
    }

    /// <summary>Returns the distance from each pixel to the nearest pixel for which the condition is true.</summary>
    private static int[] Distances(Func<int, bool> isTarget)
    {
        // Counts in fifths of a pixel, because a diagonal step is about 7/5 long.
        var distances = new int[Width * Height];
        for (var i = 0; i < distances.Length; i++)
            distances[i] = isTarget(i) ? 0 : short.MaxValue;
        // The first pass carries distances right and down, the second left and up, and it needs
        // the results of the first. Both skip the pixels whose diagonal neighbour would lie
        // outside the array.
        for (var i = Width + 1; i < distances.Length; i++)
            UpdateDistance(i, -1);
        for (var i = distances.Length - Width - 2; i >= 0; i--)
            UpdateDistance(i, 1);
        // Rounds up, so that only targets have distance 0: 5 becomes 1, 7 becomes 2 and 12 becomes
        // 3.
        for (var i = 0; i < distances.Length; i++)
            distances[i] = (distances[i] + 4) / 5;
        return distances;

        void UpdateDistance(int i, int direction)
        {
            var straight = Math.Min(distances[i + direction], distances[i + direction * Width]) + 5;
            var diagonal = Math.Min(distances[i + direction * (Width + 1)], distances[i + direction * (Width - 1)]) + 7;
            distances[i] = Math.Min(distances[i], Math.Min(straight, diagonal));
        }
    }

    private void PaintSymbols(int[] mountains)
    {
        var woods = Blur(ValuesOfCells(static (_, overlay) => overlay switch
        {
            Tile.Firs or Tile.Woods => Full,
            Tile.Grove or Tile.Grove + 1 => Full / 3,
            _ => 0,
        }), 6);
        // Visits the centres of cells from top to bottom, so that nearer pictures cover those
        // behind. The margins keep the largest picture, 15 pixels wide and 14 high, inside the
        // image, because Stamp doesn't check bounds. A larger picture needs wider margins.
        for (var y = s_peak.Length; y < Height - 4; y++)
            for (var x = 8 + (y & 1) * 2; x < Width - 8; x += 4)
            {
                var (i, cell, dice) = (x + y * Width, CellAt(x, y), _noise.At(x, y));
                if (!_isDry[i])
                {
                    // Draws only the ships with low dice, as a picture is larger than a cell.
                    // Ripples need the colour Sea, so they keep away from the coast and from
                    // pixels that are already covered.
                    if (_map.Overlay[cell] == Tile.Ship && dice < 25)
                        Stamp(s_ship, x, y);
                    else if (_pixels[i] == Sea && dice < 5)
                        Stamp(s_ripple, x, y);
                }
                else if (mountains[i] > Full / 5)
                    Stamp(dice < 45 ? mountains[i] > Full / 3 ? s_peak : s_hill : [], x, y);
                else if (dice < (woods[i] > Full / 4 ? 300 : 5))
                    Stamp(_noise.SmoothAt(x, y, 120) > Full / 2 ? s_fir : s_oak, x, y);
                // Stands apart from the cases above, because a bridge is drawn over land and water
                // alike. Its picture is as large as a cell, so diagonal neighbours overlap and
                // form a band.
                if (_map.Overlay[cell] is Tile.BridgeDown or Tile.BridgeUp)
                    Stamp(s_bridge, x, y);
            }
    }

    /// <summary>Draws a picture with the middle of its lowest row at the given pixel.</summary>
    private void Stamp(string[] picture, int atX, int atY)
    {
        for (var row = 0; row < picture.Length; row++)
            for (var column = 0; column < picture[row].Length; column++)
                if (s_palette.TryGetValue(picture[row][column], out var colour))
                    _pixels[atX + column - picture[row].Length / 2 + (atY - picture.Length + 1 + row) * Width] = colour;
    }
}
