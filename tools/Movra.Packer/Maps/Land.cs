namespace Movra.Packer.Maps;

/// <summary>
/// The islands of a map. A cell is a diamond, whose corners are the points above, below, left and right of its centre.
/// The islands are calculated for these corners. Neighbouring cells share them, so their shores always match.
/// </summary>
internal sealed class Land
{
    public const int Width = 524, Height = 1036;

    private const int MaxLandmarkDistance = 24;

    private static readonly (int X, int Y)[] s_riverOffsets = [(2, 0), (-2, 0), (0, 2), (0, -2), (2, 2), (2, -2),
        (-2, 2), (-2, -2)];

    private readonly byte[] _islands = new byte[Width * Height];
    private readonly byte[] _landmarkDistances = new byte[Width * Height];

    public Land(int seed, IEnumerable<KeyValuePair<int, int[]>> outlines, IEnumerable<Landmark> landmarks)
    {
        Array.Fill(_landmarkDistances, (byte)MaxLandmarkDistance);
        foreach (var landmark in landmarks)
            MeasureDistancesFrom(landmark.X, landmark.Y);
        var warpedIslands = WarpIslands(FillOutlines(outlines), seed);
        var lakeNoise = new Noise(seed + 4);
        for (var y = 2; y < Height - 2; y++)
            for (var x = 3 - (y & 1); x < Width - 2; x += 2)
            {
                var island = warpedIslands[x + y * Width];
                foreach (var (dx, dy) in s_riverOffsets)
                    if (warpedIslands[x + dx + (y + dy) * Width] != island)
                        island = 0;
                if (island != 0
                    && (DistanceToLandmark(x, y) < 10
                        || lakeNoise.SmoothAt(x, y, 9) * 3 + lakeNoise.SmoothAt(x + 900, y, 4) < 3250))
                    _islands[x + y * Width] = island;
            }
    }

    /// <summary>
    /// Returns the distance to the nearest wonder or checkpoint, at most <see cref="MaxLandmarkDistance"/>.
    /// </summary>
    public int DistanceToLandmark(int x, int y) => _landmarkDistances[x + y * Width];

    /// <summary>Returns the number of the island that a cell belongs to; 0 for open water.</summary>
    public int IslandAt(int x, int y) =>
        Math.Max(Math.Max(IslandAtCorner(x, y - 1), IslandAtCorner(x + 1, y)),
            Math.Max(IslandAtCorner(x, y + 1), IslandAtCorner(x - 1, y)));

    public int GetLandCornerMask(int x, int y) =>
        (IslandAtCorner(x, y - 1) > 0 ? 8 : 0) | (IslandAtCorner(x + 1, y) > 0 ? 4 : 0) | (IslandAtCorner(x, y + 1) > 0
            ? 2
            : 0) | (IslandAtCorner(x - 1, y) > 0 ? 1 : 0);

    public static bool Contains(int x, int y) => x is >= 0 and < Width && y is >= 0 and < Height;

    private int IslandAtCorner(int x, int y) => Contains(x, y) ? _islands[x + y * Width] : 0;

    private void MeasureDistancesFrom(int centerX, int centerY)
    {
        for (var y = centerY - MaxLandmarkDistance; y <= centerY + MaxLandmarkDistance; y++)
            for (var x = centerX - MaxLandmarkDistance; x <= centerX + MaxLandmarkDistance; x++)
                if (Contains(x, y))
                    _landmarkDistances[x + y * Width] =
                        (byte)Math.Min(DistanceToLandmark(x, y),
                            Math.Max(Math.Abs(x - centerX), Math.Abs(y - centerY)));
    }

    private static byte[] FillOutlines(IEnumerable<KeyValuePair<int, int[]>> outlines)
    {
        var islandPlan = new byte[Width * Height];
        foreach (var (island, points) in outlines)
            for (var y = 0; y < Height; y++)
            {
                var crossings = new List<int>();
                for (int a = 0, b = points.Length - 2; a < points.Length; b = a, a += 2)
                {
                    // Calculates each side from its upper end, so that a side that two islands share is rounded in the
                    // same way for both.
                    var (top, bottom) = points[a + 1] < points[b + 1] ? (a, b) : (b, a);
                    if (points[top + 1] <= y && y < points[bottom + 1])
                        crossings.Add(
                            points[top]
                                + (points[bottom] - points[top]) * (y - points[top + 1])
                                    / (points[bottom + 1] - points[top + 1]));
                }
                crossings.Sort();
                for (var i = 0; i < crossings.Count; i += 2)
                    islandPlan.AsSpan(y * Width + crossings[i], crossings[i + 1] - crossings[i]).Fill((byte)island);
            }
        return islandPlan;
    }

    /// <summary>
    /// Makes the straight outlines of the islands winding, except near landmarks, whose positions are fixed.
    /// </summary>
    private byte[] WarpIslands(byte[] islandPlan, int seed)
    {
        Noise noiseX = new(seed), noiseY = new(seed + 1);
        var warpedIslands = new byte[islandPlan.Length];
        for (var y = 0; y < Height; y++)
            for (var x = 1 - (y & 1); x < Width; x += 2)
            {
                var strength = Math.Max(0, DistanceToLandmark(x, y) - 4);
                var (fromX, fromY) =
                    (x + OffsetAt(noiseX, x, y) * strength / 2400, y + OffsetAt(noiseY, x, y) * strength / 1500);
                if (Contains(fromX, fromY))
                    warpedIslands[x + y * Width] = islandPlan[fromX + fromY * Width];
            }
        return warpedIslands;

        static int OffsetAt(Noise noise, int x, int y) =>
            noise.SmoothAt(x, y, 44) * 2 + noise.SmoothAt(x + 900, y, 13) - 3 * Noise.Max / 2;
    }
}
