namespace Movra.Game;

// The alliances' claims to cells.
public partial class WorldController
{
    private const int ActiveTerritory = 2;

    // The offsets of a cell's eight neighbours, clockwise from its left corner. Neighbours with an odd index share a
    // side with the cell; the others touch only a corner.
    private static readonly (int X, int Y)[] s_neighbours = [(-2, 0), (-1, -1), (0, -2), (1, -1), (2, 0), (1, 1),
        (0, 2), (-1, 1)];

    public Dictionary<ulong, MapTerritoryInfo> territoryDic { get; } = [];

    public void SetTerritory(int k, int x, int y, int size, MapFlagInfo claim)
    {
        if (size < 1 || !GlobalManager.IS_NEW_MAP)
            return;
        var flagId = FlagId(k, x, y);
        foreach (var cell in MapCells.Square(x, y, size))
            SetGirdTerritoryInfo(GetMapGridKey(k, cell.X, cell.Y), claim, flagId);
    }

    public void RemoveFlag(int k, int x, int y, int size)
    {
        var flagId = FlagId(k, x, y);
        foreach (var cell in MapCells.Square(x, y, size))
            RemoveTerritory(GetMapGridKey(k, cell.X, cell.Y), flagId);
    }

    /// <summary>
    /// Adds a claim to a cell. A wonder's claim excludes all others; otherwise the earliest claim owns the cell. Water
    /// can only be claimed by a wonder.
    /// </summary>
    public void SetGirdTerritoryInfo(ulong key, MapFlagInfo claim, string flagId)
    {
        GetMapGridKXY(key, out _, out var x, out var y);
        if (claim.isWonder || !territoryDic.TryGetValue(key, out var cell))
        {
            if (claim.isWonder || GetGroundType(x, y) != EnumKingdom.TITLE_WATER)
                territoryDic[key] = new MapTerritoryInfo { flagId = flagId, info = { [flagId] = claim } };
        }
        else if (!cell.isWonder)
        {
            if (cell.Owner.time >= claim.time)
                cell.flagId = flagId;
            cell.info[flagId] = claim;
        }
    }

    public void RemoveTerritory(ulong key, string flagId)
    {
        if (!territoryDic.TryGetValue(key, out var cell) || !cell.info.Remove(flagId))
            return;
        if (cell.info.Count == 0)
            territoryDic.Remove(key);
        else if (cell.flagId == flagId)
            cell.flagId = cell.info.MinBy(claim => claim.Value.time).Key;
    }

    /// <summary>Returns the claims to a cell; null if there is none or the owner's claim isn't active.</summary>
    public MapTerritoryInfo? GetGirdTerritoryInfo(int k, int x, int y) =>
        territoryDic.GetValueOrDefault(GetMapGridKey(k, x, y)) is { isActivity: true } cell ? cell : null;

    public bool CheckGirdIsTerritoryExcludeInactivity(int k, int x, int y, string gid) =>
        GetGirdTerritoryInfo(k, x, y)?.gid == gid;

    /// <summary>Whether a cell belongs to the player's alliance by an active claim.</summary>
    public bool CheckGirdIsUnion(int k, int x, int y) =>
        PlayerInfo.gid != "" && CheckGirdIsTerritoryExcludeInactivity(k, x, y, PlayerInfo.gid);

    /// <summary>
    /// Whether a cell lies on the border of an alliance's territory. Active and inactive claims are separate
    /// territories.
    /// </summary>
    /// <param name="isOutside">Receives whether each of the eight neighbours lies outside the territory, clockwise from
    /// the left corner.</param>
    public bool CheckSide(int k, int x, int y, string gid, Span<bool> isOutside)
    {
        var isActive = territoryDic[GetMapGridKey(k, x, y)].isActivity;
        for (var i = 0; i < s_neighbours.Length; i++)
            isOutside[i] =
                !territoryDic.TryGetValue(GetMapGridKey(k, x + s_neighbours[i].X, y + s_neighbours[i].Y), out var other)
                    || other.gid != gid || other.isActivity != isActive;
        return isOutside.Contains(true);
    }

    private static string FlagId(int k, int x, int y) => GetMapGridKey(k, x, y).ToString(CultureInfo.InvariantCulture);

    private static int GetGroundType(int x, int y) => MapMgr.instance.GetTileProperty(x, y, "type");

    private static int ClaimSize(MAP_TP type) => GetUnionBuildCfg(type, ResType.ALL)?.GetInt("size") ?? 0;

    private void AddClaim(JsonTree cell)
    {
        var type = cell.CellType();
        if (type is not (MAP_TP.WONDER or MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG))
            return;
        var (k, x, y) = cell.GetPosition();
        var wonder = type == MAP_TP.WONDER ? GetWonderCfg(cell.GetString("info.id")) : null;
        var (allianceIdKey, flagImageKey, tagKey) = wonder is null
            ? ("createGid", "createGImg", "createGSName")
            : ("gid", "info.gImg", "gN");
        var size = wonder?.GetInt("size") ?? ClaimSize(type);
        SetTerritory(k, x, y, size, new MapFlagInfo(
            cell.GetString(allianceIdKey), cell.GetInt("info.setTime"), Math.Max(0, cell.GetInt("info.gKid")),
            cell.GetInt("info.isActivity") == ActiveTerritory, wonder is not null, cell.GetString(flagImageKey),
            cell.GetString("createGName"), cell.GetString(tagKey),
            cell.GetString("info.colorId") is not ("" or "0") and var colour ? colour : null));
        if (IsCheckPoint(wonder))
            SetGridMapping(k, x, y, EnumKingdom.TITLE_BRIDGE, size);
    }
}
