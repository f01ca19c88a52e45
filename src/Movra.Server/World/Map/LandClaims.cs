namespace Movra.Server;

/// <summary>Which alliance holds a place, and which islands can be reached.</summary>
internal sealed class LandClaims(Transaction tx)
{
    /// <summary>The distance in coordinates that the largest claim reaches.</summary>
    public const int MaxReach = 12;

    private const int LastCoastalIsland = 6, Inactive = 1;

    private readonly CellViews _views = new(tx);

    public static bool IsClaim(Cell cell) => cell.Kind is CellKind.Wonder or CellKind.Fort or CellKind.Flag;

    /// <summary>
    /// Whether a claim gives its alliance the land around it. Unfinished and disconnected buildings don't, but still
    /// keep others out.
    /// </summary>
    public static bool IsActive(Cell claim) => claim.Data.Int("info.isActivity") != Inactive;

    /// <summary>
    /// Returns the alliance whose wonder covers a place, else that of the earliest fort or flag; 0 for none.
    /// </summary>
    public long AllianceAt(Place place) =>
        Near(place).Where(claim => Territory.TileDistance(claim.Place, place).Far <= SizeOf(claim))
            .OrderBy(claim => claim.Kind != CellKind.Wonder).ThenBy(claim => claim.Data.Long("info.setTime"))
            .FirstOrDefault() is { } first && IsActive(first) ? first.Alliance : 0;

    /// <summary>
    /// Returns the claims that may reach a place, or come within <paramref name="more"/> coordinates of it.
    /// </summary>
    public List<Cell> Near(Place place, int more = 0) => tx.Cells
        .In(new Area(place.Kingdom, place.X - MaxReach - more, place.Y - MaxReach - more, place.X + MaxReach + more,
            place.Y + MaxReach + more))
        .FindAll(IsClaim);

    /// <summary>All wonders and checkpoints of a kingdom.</summary>
    public List<Cell> Wonders(int kingdom) =>
    [
        .. tx.Tables[tx.Tables["kingdoms"].Text($"{kingdom}.wonders")]
            .Select(row => tx.Cells.At(new Place(kingdom, row.Value.Int("pos.x"), row.Value.Int("pos.y")))),
    ];

    /// <summary>Whether a place lies behind a checkpoint that is closed.</summary>
    public bool IsClosed(Place place) =>
        tx.Cells.TerrainOf(place.Kingdom).IslandAt(place.X, place.Y) is > LastCoastalIsland and var island
        && Wonders(place.Kingdom)
            .Exists(gate => (int?)_views.WonderRow(gate)?["belong"]?[1] == island && _views.WonderState(gate) == 0);

    public int SizeOf(Cell cell) => cell.Kind == CellKind.Wonder
        ? _views.WonderRow(cell).Int("size")
        : tx.Tables["union_build"].First(row => row.Value.Int("map_type") == (int)cell.Kind).Value.Int("size");
}
