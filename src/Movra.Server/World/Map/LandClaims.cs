namespace Movra.Server;

/// <summary>
/// Finds out which alliance holds a position, and whether an island can be reached. Wonders, forts and flags claim the
/// land around them.
/// </summary>
internal sealed class LandClaims(Transaction tx)
{
    /// <summary>The maximum distance between a claim and the land that belongs to it, in coordinates.</summary>
    public const int MaxReach = 12;

    private const int LastCoastalIsland = 6, Inactive = 1;

    private readonly CellViews _cellViews = new(tx);

    public static bool IsClaim(Cell cell) => cell.Kind is CellKind.Wonder or CellKind.Fort or CellKind.Flag;

    /// <summary>
    /// Whether a claim gives its alliance the land around it. Unfinished and disconnected buildings don't, but still
    /// keep other alliances out.
    /// </summary>
    public static bool IsActive(Cell claim) => claim.Data.Int("info.isActivity") != Inactive;

    /// <summary>
    /// Returns the alliance that holds a position: a wonder takes precedence, then the earliest fort or flag. Returns 0
    /// if there is none or if that claim isn't active.
    /// </summary>
    public long AllianceAt(Place place) =>
        ClaimsNear(place).Where(claim => Territory.TileDistance(claim.Place, place).Far <= SizeOf(claim))
            .OrderBy(claim => claim.Kind != CellKind.Wonder).ThenBy(claim => claim.Data.Long("info.setTime"))
            .FirstOrDefault() is { } first && IsActive(first) ? first.AllianceId : 0;

    /// <summary>
    /// Returns the claims within <see cref="MaxReach"/> + <paramref name="margin"/> coordinates of a position.
    /// </summary>
    public List<Cell> ClaimsNear(Place place, int margin = 0) => tx.Cells
        .In(new Area(place.Kingdom, place.X - MaxReach - margin, place.Y - MaxReach - margin,
            place.X + MaxReach + margin,
            place.Y + MaxReach + margin))
        .FindAll(IsClaim);

    /// <summary>Returns all wonders and checkpoints of a kingdom.</summary>
    public List<Cell> Wonders(int kingdom) =>
    [
        .. tx.Tables[tx.Tables["kingdoms"].Text($"{kingdom}.wonders")]
            .Select(row => tx.Cells.At(new Place(kingdom, row.Value.Int("pos.x"), row.Value.Int("pos.y")))),
    ];

    /// <summary>Whether a position lies on an island behind a closed checkpoint.</summary>
    public bool IsBehindClosedCheckpoint(Place place) =>
        tx.Cells.TerrainOf(place.Kingdom).IslandAt(place.X, place.Y) is > LastCoastalIsland and var island
        && Wonders(place.Kingdom)
            .Exists(checkpoint => (int?)_cellViews.WonderRow(checkpoint)?["belong"]?[1] == island
                && _cellViews.WonderState(checkpoint) == 0);

    public int SizeOf(Cell cell) => cell.Kind == CellKind.Wonder
        ? _cellViews.WonderRow(cell).Int("size")
        : tx.Tables["union_build"].First(row => row.Value.Int("map_type") == (int)cell.Kind).Value.Int("size");
}
