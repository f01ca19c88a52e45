namespace Movra.Game;

/// <summary>The terrain of the map that the player looks at: the positions, tiles and islands of its cells.</summary>
public sealed partial class MapMgr
{
    /// <summary>The number that is added to the old map's tile ids to get the names of their sprites.</summary>
    public const int offsetId = 500;

    public static readonly TileSet emptyTileset = new("", 0, 0, null);

    private readonly List<TileSet> m_tilesets = [];
    private readonly Dictionary<string, MapLayerDataSet> m_layers = [];
    private readonly Dictionary<(MAP_TP, int), int> m_markerTiles = [];
    private string? m_loadedMap;
    private int m_staggeredParity = 1;

    public static MapMgr instance => GameHost.Current.GetService<MapMgr>();

    /// <summary>The name of the current map's file.</summary>
    public static string CurrentMap =>
        GlobalManager.IS_ANCIENT ? GlobalManager.MAP_ID_ANCIENT : GlobalManager.IS_NEW_MAP ? "world_map" : "map_old";

    /// <summary>
    /// The name of the current map's tile file and of its picture in "texture/map/"; null if the map has neither.
    /// </summary>
    public static string? CurrentTileFile =>
        GlobalManager.IS_ANCIENT ? GlobalManager.MAP_ID_ANCIENT == "ancient_map" ? "ancient" : null
        : !GlobalManager.IS_NEW_MAP ? "old"
        : GlobalManager.MAP_ID switch { 1 => "world_1", 2 => "world_2", _ => null };

    /// <summary>The number of columns. The highest x is twice as large, because of the staggered grid.</summary>
    public int mapW { get; private set; } = -1;

    public int mapH { get; private set; } = -1;

    public int tileWidth { get; private set; } = XMapBlock.BLOCK_WIDTH;

    public int tileHeight { get; private set; } = XMapBlock.BLOCK_HEIGHT;

    /// <summary>The id of each cell's island.</summary>
    public byte[] IslandData { get; private set; } = [];

    private static int IdOffset => GlobalManager.IS_NEW_MAP || GlobalManager.IS_ANCIENT ? 0 : offsetId;

    /// <summary>Returns the column and the row of a cell.</summary>
    public static void GetIsometricDisplayCoord(int x, int y, out int isoX, out int isoY) =>
        (isoX, isoY) = ((x - (y & 1)) / 2, y);

    public void InitMapData(string mapName)
    {
        if (mapName == m_loadedMap)
            return;
        m_loadedMap = mapName;
        m_tilesets.Clear();
        m_markerTiles.Clear();
        var map = ConfigManager.GetConfig(mapName)
            ?? throw new InvalidOperationException($"there is no map \"{mapName}\"");
        var islandFile = GlobalManager.IS_ANCIENT ? GlobalManager.MAP_BINARY_ANCIENT : "mapBinary";
        IslandData = ConfigBytesMgr.GetConfig(islandFile) ?? [];
        ConfigBytesMgr.UnloadConfig(islandFile);
        foreach (var set in map.GetSubJsonTreeList("tilesets"))
            m_tilesets.Add(new TileSet(
                set.GetString("name"), set.GetInt("firstgid"), set.GetInt("tilecount"),
                set.GetSubJsonTree("tileproperties")));
        (mapW, mapH) = (map.GetInt("width"), map.GetInt("height"));
        (tileWidth, tileHeight) = (map.GetInt("tilewidth"), map.GetInt("tileheight"));
        m_staggeredParity = map.GetString("staggerindex") == "even" ? 0 : 1;
        ConfigManager.UnloadConfig(mapName);
        InitData();
    }

    /// <summary>Returns the position of a cell on the map's plane, where lower rows have a lower y.</summary>
    public Vector2 MapItemWorldCoordToLocalPos(int x, int y)
    {
        GetIsometricDisplayCoord(x, y, out var isoX, out var isoY);
        return new Vector2(tileWidth * isoX + GetRowOffset(y), -(tileHeight * isoY / 2));
    }

    /// <summary>Finds the cell at a position: the nearest row, and the nearest cell in this row.</summary>
    public void LocalPosToMapItemCoord(Vector2 pos, out int x, out int y)
    {
        y = (int)Math.Round(-Math.Round(pos.Y) / tileHeight * 2);
        x = (int)Math.Round((Math.Round(pos.X) - GetRowOffset(y)) / tileWidth) << 1 | y & 1;
    }

    /// <param name="layerIdx">0 for the ground, 1 for what grows on it.</param>
    /// <returns>The tile's id, or 0 if there is no tile, for example outside the map.</returns>
    public int GetTileID(int layerIdx, int x, int y)
    {
        if (CurrentTileFile is not { } name || GetCellIndex(x, y) is not (>= 0 and var index))
            return 0;
        if (!m_layers.TryGetValue(name, out var layers))
            m_layers[name] = layers = new MapLayerDataSet(name);
        return layers.GetGridID(layerIdx, index) is > 0 and var tile ? tile + IdOffset : 0;
    }

    public TileSet GetTileSetByTileID(int tileID)
    {
        foreach (var set in m_tilesets)
            if (tileID >= set.firstgid && tileID < set.firstgid + set.tilecount)
                return set;
        return emptyTileset;
    }

    /// <summary>
    /// Returns a property of a cell's ground. The values of "type" are listed in <see cref="EnumKingdom"/>.
    /// </summary>
    public int GetTileProperty(int x, int y, string propertyName)
    {
        var tile = GetTileID(0, x, y) - IdOffset;
        var set = GetTileSetByTileID(tile);
        return set.tileproperties?.GetSubJsonTree(StringPool.Get(tile - set.firstgid))?.GetInt(propertyName) ?? 0;
    }

    /// <summary>Returns the id of the tile that represents a kind of object on the map.</summary>
    /// <param name="id">The kind of resource or the style of castle; 0 for objects that have only one tile.</param>
    public int GetTileIdByBuildType(MAP_TP buildType, int id)
    {
        InitMapData(CurrentMap);
        if (!m_markerTiles.TryGetValue((buildType, id), out var tile))
            m_markerTiles[(buildType, id)] = tile = FindTile($"{(int)buildType}_{id}");
        return tile + IdOffset;
    }

    public int GetIslandId(int x, int y) =>
        GlobalManager.IS_NEW_MAP && GetCellIndex(x, y) is >= 0 and var index && index < IslandData.Length
            ? IslandData[index]
            : 0;

    /// <summary>Whether a cell lies on one of the temple islands.</summary>
    public bool InMiracleIslandsArea(int x, int y) =>
        GlobalManager.IS_ANCIENT ? GetIslandId(x, y) is >= 46 and <= 48 : GetIslandId(x, y) is >= 10 and <= 13;

    private int GetRowOffset(int y) => (y & 1) == m_staggeredParity ? tileWidth / 2 : 0;

    private int GetCellIndex(int x, int y)
    {
        InitMapData(CurrentMap);
        GetIsometricDisplayCoord(x, y, out var isoX, out var isoY);
        return x >= 0 && isoX < mapW && isoY >= 0 && isoY < mapH ? isoX + isoY * mapW : -1;
    }

    private int FindTile(string buildType)
    {
        foreach (var set in m_tilesets)
            foreach (var (key, properties) in set.tileproperties ?? JsonTree.Empty)
                if (properties is JsonTree tile && tile.GetString("BuildType") == buildType)
                    return set.firstgid + int.Parse(key, CultureInfo.InvariantCulture);
        return 0;
    }
}
