namespace Movra.Game;

/// <summary>The positions of the islands once they have joined the city.</summary>
public static class DiKuaiPosData
{
    private static readonly (int X, int Z)[] s_positions =
    [
        (0, 0), (2, -8), (5, -9), (2, -11), (-4, -7), (-5, -10), (2, -15), (6, -17), (-8, -15), (9, -9), (-4, -16),
        (8, -1), (8, 6), (0, 11), (8, 11), (-6, 11), (-8, 0), (-12, 8), (-14, 0), (-13, -9), (-10, -19), (0, -21),
        (11, -20), (13, -7), (14, 3),
    ];

    /// <summary>Positions in the map's coordinates, by island number.</summary>
    public static IReadOnlyDictionary<string, Vector3> diKuaiIndexLocalPositionData { get; } =
        s_positions.Index()
            .ToDictionary(entry => NumberFormat.ToInvariant(entry.Index), entry =>
                new Vector3(entry.Item.X, 0, entry.Item.Z));

    /// <summary>
    /// Positions in the scene's coordinates, by island number. The map is turned by 45 degrees and lies 2 units below
    /// the city.
    /// </summary>
    public static IReadOnlyDictionary<string, Vector3> diKuaiIndexGlobalPositionData { get; } =
        diKuaiIndexLocalPositionData.ToDictionary(
            entry => entry.Key,
            entry => new Vector3((entry.Value.X - entry.Value.Z) / MathF.Sqrt(2), -2,
                (entry.Value.X + entry.Value.Z) / MathF.Sqrt(2)));
}
