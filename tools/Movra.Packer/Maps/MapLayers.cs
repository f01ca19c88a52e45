/*
 * Builds the layers of a map in the constructor, where the order of the steps matters. The land
 * comes first, then heath is marked around the wonders, then ChooseTiles picks ground and overlay
 * for each cell from its corners and from seeded noise, and last the wonder grounds and bridges
 * overwrite what was chosen. A cell is addressed by its centre, whose x and y are both even or
 * both odd. Points of mixed parity are the corners that neighbouring cells share.
 */
using Movra.Game;

namespace Movra.Packer.Maps;

/// <summary>
/// The ground tile, the overlay tile (such as a tree or ship) and the island of every cell of a map, by cell index.
/// </summary>
public sealed class MapLayers
{
    public const int Columns = Land.Width / 2, Rows = Land.Height;

    private const int SmallProvinceReach = 5;

    private readonly Land _land;
    private readonly Noise _diceNoise, _woodsNoise, _varietyNoise, _mountainNoise;
    /// <summary>
    /// Indexed by point, x + y * Land.Width, and not by cell like the public layers, because
    /// ChooseTiles asks for the corners of a cell.
    /// </summary>
    private readonly bool[] _heath = new bool[Land.Width * Land.Height];

    /// <exception cref="FormatException">A wonder or checkpoint can't stand at its position.</exception>
    public MapLayers(MapSettings settings, IEnumerable<KeyValuePair<int, int[]>> outlines,
        IReadOnlyList<Landmark> landmarks)
    {
        _land = new Land(settings.Seed, outlines, landmarks);
        (_diceNoise, _woodsNoise, _varietyNoise, _mountainNoise) =
            (new(settings.Seed + 5), new(settings.Seed + 6), new(settings.Seed + 7), new(settings.Seed + 8));
        // Must run before tiles are chosen, since ChooseTiles reads these marks.
        foreach (var wonder in landmarks.Where(landmark => !landmark.IsCheckPoint))
            SpreadHeath(wonder,
                wonder.Type is WonderType.Big or WonderType.TypeAncientCity ? settings.Province : SmallProvinceReach);
        for (var y = 0; y < Rows; y++)
            for (var x = y & 1; x < Land.Width; x += 2)
            {
                (Ground[Index(x, y)], Overlay[Index(x, y)]) = ChooseTiles(x, y);
                Islands[Index(x, y)] = (byte)_land.IslandAt(x, y);
            }

        // Comes after the loop above, because both methods replace chosen tiles. A position such
        // as 10, 7 is refused before anything is laid: it is a corner, and Index would quietly
        // return the cell at 11, 7 for it.
        foreach (var landmark in landmarks)
            if (((landmark.X ^ landmark.Y) & 1) != 0
                || !(landmark.IsCheckPoint ? LayBridge(landmark) : LayWonderGround(landmark)))
                throw new FormatException(
                    $"\"{landmark.Id}\" can't stand at {landmark.X}, {landmark.Y}: "
                    + "a wonder needs heath around it, a checkpoint the shores of its two islands");
    }

    public int[] Ground { get; } = new int[Columns * Rows];

    public int[] Overlay { get; } = new int[Columns * Rows];

    public byte[] Islands { get; } = new byte[Columns * Rows];

    /// <summary>
    /// Halving x loses only its parity, which the row already tells: 4, 2 gives 2 + 2 * 262 = 526
    /// and 5, 3 gives 2 + 3 * 262 = 788. The point must be the centre of a cell within the map.
    /// </summary>
    public static int Index(int x, int y) => x / 2 + y * Columns;

    private void SpreadHeath(Landmark wonder, int reach)
    {
        for (var y = wonder.Y - 2 * reach; y <= wonder.Y + 2 * reach; y++)
            for (var x = wonder.X - 2 * reach; x <= wonder.X + 2 * reach; x++)
            {
                // Noise makes the rim ragged. With a reach of 5, noise of 0 lets squared distances
                // up to 18 pass, and noise of 512 lets 25 pass, which is exactly the reach.
                var (dx, dy) = (x - wonder.X, y - wonder.Y);
                // Keeps heath away from the coast, because shore tiles only match meadow.
                if (Land.Contains(x, y)
                    && (dx * dx + dy * dy) * 2048 <= reach * reach * (1536 + _varietyNoise.SmoothAt(x, y, 6))
                    && IsInland(x, y))
                    _heath[x + y * Land.Width] = true;
            }

        // The four cells that meet at a corner must have land at all their corners. So a cell with
        // a heath corner is never a shore cell, and ChooseTiles can return shore tiles without
        // looking at heath.
        bool IsInland(int x, int y) =>
            (_land.GetLandCornerMask(x - 1, y) & _land.GetLandCornerMask(x + 1, y) & _land.GetLandCornerMask(x,
                y - 1) & _land.GetLandCornerMask(x, y + 1))
            == Tile.AllCorners;
    }

    private (int Ground, int Growth) ChooseTiles(int x, int y)
    {
        const int Side = EnumKingdom.BOUNDARY_WIDTH, Top = EnumKingdom.BOUNDARY_HEIGHT;
        var (landCorners, dice) = (_land.GetLandCornerMask(x, y), _diceNoise.At(x, y));
        // Within 6 of a landmark, dice below 34 give ripples instead of a ship or islet, because
        // they are below 620 too.
        if (landCorners == 0)
            return (x < Side || x >= Land.Width - Side || y < Top || y >= Rows - Top ? Tile.Edge : Tile.Sea,
                dice < 34 && _land.DistanceToLandmark(x, y) > 6
                    ? dice < 16 ? Tile.Ship : Tile.Islet
                    : dice < 620 ? Tile.Ripples : 0);
        // The mask selects the shore tile: land at the upper corner alone is 8, which gives Sea +
        // 8.
        if (landCorners != Tile.AllCorners)
            return (Tile.Sea + landCorners, 0);

        // Uses the same bit for each corner as the land mask. 0 means heath at all four corners.
        var meadowCorners =
            MeadowBit(x, y - 1, 8) | MeadowBit(x + 1, y, 4) | MeadowBit(x, y + 1, 2) | MeadowBit(x - 1, y, 1);
        var isWild = _land.DistanceToLandmark(x, y) > 3;
        if (meadowCorners == Tile.AllCorners && _land.DistanceToLandmark(x, y) > 7
            && _mountainNoise.SmoothAt(x, y, 7) * 3 + _mountainNoise.SmoothAt(x + 900, y, 3) > 3130)
            return (Tile.MountainGround, Tile.Mountains + dice % 2);
        // Of the eight remainders, 0 to 4 give the first meadow tile, and 5, 6 and 7 give the next
        // three.
        var ground = meadowCorners == Tile.AllCorners
            ? Tile.Meadow + Math.Max(0, dice % 8 - 4) : Tile.Heath + meadowCorners;
        var woods = isWild ? _woodsNoise.SmoothAt(x, y, 4) : 0;
        // The first matching case wins, so dense woods come before ruins, groves and stones.
        // Within 3 of a landmark, woods is 0 and isWild is false, which leaves only grass or
        // nothing.
        return (ground, woods switch
        {
            > 730 => _varietyNoise.SmoothAt(x + 900, y, 9) > 500 ? Tile.Firs : Tile.Woods,
            > 640 when dice < 700 => Tile.Grove + dice % 2,
            _ when isWild && meadowCorners == 0 && dice < 150 => dice < 24
                ? Tile.Ruins
                : dice < 62 ? Tile.Menhirs : Tile.HeathGrove,
            // Adds small groves, so that wide meadows don't look bare.
            _ when isWild && dice is >= 50 and < 480 && _varietyNoise.SmoothAt(x, y + 900, 3) > 600 =>
                Tile.Grove + dice % 2,
            _ when isWild && dice < 50 => dice < 24 ? Tile.Stones : Tile.Grove + dice % 2,
            _ => dice < 800 ? Tile.Grass + dice % 3 : 0,
        });
    }

    private int MeadowBit(int x, int y, int bit) => _heath[x + y * Land.Width] ? 0 : bit;

    private bool LayWonderGround(Landmark wonder)
    {
        foreach (var (x, y) in MapCells.Square(wonder.X, wonder.Y, 1))
        {
            // Tile.Heath without an added mask is heath at all four corners, so cells at the rim
            // of the heath are refused. Wonder ground is accepted, so the squares of close wonders
            // may overlap.
            if (!Land.Contains(x, y) || Ground[Index(x, y)] is not (Tile.Heath or Tile.WonderGround))
                return false;
            (Ground[Index(x, y)], Overlay[Index(x, y)]) = (Tile.WonderGround, 0);
        }
        return true;
    }

    /// <summary>
    /// Lays a bridge between the checkpoint's two islands, along the diagonal on which it is shorter. Returns false if
    /// neither diagonal joins these islands.
    /// </summary>
    private bool LayBridge(Landmark checkpoint)
    {
        // Both lists are sorted because either island may lie behind. For routes of equal length,
        // the stable sort keeps slope 1 first.
        var routes = new[] { 1,
            -1 }.Select(slope =>
                (Slope: slope, Back: FindShore(checkpoint, -1, slope), Ahead: FindShore(checkpoint, 1, slope)))
            .Where(route =>
                new[] { route.Back.Island, route.Ahead.Island }.Order().SequenceEqual(checkpoint.Belong.Order()))
            .OrderBy(route => route.Back.Steps + route.Ahead.Steps).ToList();
        if (routes is not [var (slope, back, ahead), ..])
            return false;
        // Covers just the cells between the two shores: with 3 steps back and 2 ahead, step runs
        // from -2 to 1, which makes four cells.
        for (var step = 1 - back.Steps; step < ahead.Steps; step++)
        {
            var (x, y) = (checkpoint.X + step, checkpoint.Y + step * slope);
            // Keeps the land corners in the tile number, because the ends of a bridge can lie on
            // shore cells. MapPicture reads them back to find the coast.
            Ground[Index(x, y)] = Tile.BridgeGround + _land.GetLandCornerMask(x, y);
            Overlay[Index(x, y)] = slope > 0 ? Tile.BridgeDown : Tile.BridgeUp;
            // Counts the bridge as part of the first island, so that armies can reach it while the second island is
            // closed.
            Islands[Index(x, y)] = (byte)checkpoint.Belong[0];
        }
        return true;
    }

    /// <summary>
    /// Walks diagonally, which keeps the parity of x and y, so each step lands on a cell. It stops
    /// at the first cell with land at all four corners, at most Size + 1 steps away.
    /// </summary>
    private (int Steps, int Island) FindShore(Landmark checkpoint, int direction, int slope)
    {
        for (var steps = 0; steps <= checkpoint.Size + 1; steps++)
            if (_land.GetLandCornerMask(checkpoint.X + steps * direction,
                checkpoint.Y + steps * direction * slope) == Tile.AllCorners)
                return (steps,
                    _land.IslandAt(checkpoint.X + steps * direction, checkpoint.Y + steps * direction * slope));
        // Island 0 stands for open water, so a route without a shore doesn't match two real
        // islands.
        return (0, 0);
    }
}
