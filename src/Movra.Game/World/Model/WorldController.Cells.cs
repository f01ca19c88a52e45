namespace Movra.Game;

// The known cells of the map. Their records are replaced, never changed, so markers can tell when to redraw.
public partial class WorldController
{
    /// <summary>
    /// The id of the rebels' portal. It disappears at its end time without a message from the server.
    /// </summary>
    public const string RebelLair = "lair9_1";

    private const int KeyBits = 20, KeyMask = (1 << KeyBits) - 1;

    private readonly List<(ulong Key, Component Owner, MAP_TP Type, CsCallbackFunc Callback)> m_detailRequests = [];

    public Dictionary<ulong, JsonTree> mapGridList { get; } = [];

    public static ulong GetMapGridKey(int k, int x, int y) =>
        unchecked((ulong)(((long)k << 2 * KeyBits) + ((long)x << KeyBits) + y));

    public static void GetMapGridKXY(ulong key, out int k, out int x, out int y) =>
        (k, x, y) = ((int)(key >> 2 * KeyBits & KeyMask), (int)(key >> KeyBits & KeyMask), (int)(key & KeyMask));

    /// <summary>Returns the key of a cell as text, without the cell's kingdom.</summary>
    public static string GetMapGridKeyString(int k, int x, int y) =>
        GetMapGridKey(0, x, y).ToString(CultureInfo.InvariantCulture);

    public static int GetCastleTileID(int level) => MapMgr.instance.GetTileIdByBuildType(
        MAP_TP.CITY,
        level switch { < 10 or >= 90 => 1, < 20 => 2, < 30 => 3, < 60 => 4, < 70 => 5, < 80 => 6, _ => 7 });

    public static JsonTree? GetMonsterCfg(int type, int level)
    {
        return Find("ancient_monster") ?? (level <= 5 ? Find("kelda_monster") : null);

        JsonTree? Find(string table)
        {
            foreach (var (_, value) in ConfigManager.GetConfig(table) ?? JsonTree.Empty)
                if (value is JsonTree row && row.GetInt("type") == type && row.GetInt("monster_lv") == level)
                    return row;
            return null;
        }
    }

    public static JsonTree? GetWonderCfg(string wonder_id)
    {
        var row = ConfigManager.GetConfig("kelda_wonder_coordinate", wonder_id)
            ?? ConfigManager.GetConfig("ancient_wonder_coordinate", wonder_id);
        if (row is null)
            Log.Warning("error GetWonderCfg " + wonder_id);
        return row;
    }

    /// <summary>Marks a cell as unknown if this client can't show the object on it.</summary>
    public static void CheckUnKnownGrid(JsonTree cell)
    {
        var isKnown = cell.CellType() switch
        {
            MAP_TP.WONDER => GetWonderCfg(cell.GetString("info.id")) is not null,
            MAP_TP.RES => Enum.IsDefined((ResType)cell.IdNumber()),
            var type => Enum.IsDefined(type),
        };
        if (!isKnown)
            cell.SetInt("tp", (int)MAP_TP.UNKNOWN);
    }

    public JsonTree? GetMapGridData(ulong key) => mapGridList.GetValueOrDefault(key);

    public JsonTree? GetMapGridData(int k, int x, int y) => GetMapGridData(GetMapGridKey(k, x, y));

    /// <summary>Replaces all known cells with those of an area.</summary>
    public void SetMapList(List<JsonTree> mapCellDatas)
    {
        if (mapCellDatas is [var first, ..] && IsOtherKingdom(first.GetInt("k"), ZubMsgNo.ACK_MAP_GRID_LIST))
            return;
        mapGridList.Clear();
        territoryDic.Clear();
        foreach (var cell in mapCellDatas)
        {
            CheckUnKnownGrid(cell);
            if (cell.CellType() == MAP_TP.BOSS && cell.GetString("info.id") == RebelLair && HasExpired(cell))
                continue;
            mapGridList[KeyOf(cell)] = cell;
            AddClaim(cell);
        }
    }

    /// <summary>
    /// Requests the details of a cell. Each owner can wait for only one reply; a new request cancels the previous
    /// callback.
    /// </summary>
    /// <param name="tp">The type that the caller has seen on the cell. If it has changed, the callback isn't called.
    /// NULL accepts any type.</param>
    public void ReqGetMapGridDetail(int k, int x, int y, Component owner, MAP_TP tp, CsCallbackFunc? cb)
    {
        m_detailRequests.RemoveAll(request => request.Owner == null || request.Owner == owner);
        if (cb is not null)
            m_detailRequests.Add((GetMapGridKey(k, x, y), owner, tp, ZubBridge.KeepRequestMode(cb)));
        Send(ZubMsgNo.REQ_MAP_GRID_DETAIL, MapRecords.CreatePosition(k, x, y));
    }

    private static ulong KeyOf(JsonTree record) =>
        GetMapGridKey(record.GetInt("k"), record.GetInt("x"), record.GetInt("y"));

    private static bool HasExpired(JsonTree cell) => cell.GetInt("info.eT") is not 0 and var end && Now >= end;

    private void OnGetMapGridDetail(XEvent e)
    {
        if (e.ps.GetSubJsonTree("mapRebelDetail") is { } portal)
            Store.UpdatePropertySet(new JsonTree { ["rebel.checkingProtal"] = portal });
        var answered = m_detailRequests.FindAll(request => request.Key == KeyOf(e.ps));
        m_detailRequests.RemoveAll(answered.Contains);
        foreach (var (_, owner, type, callback) in answered)
        {
            if (type != MAP_TP.NULL && type != e.ps.CellType())
                Log.Warning($"server object changed! {e.ps.GetInt("k")},{e.ps.GetInt("x")},{e.ps.GetInt("y")},{e.ps}");
            else if (owner != null && owner.IsRunning)
                callback(e);
        }
    }

    private void OnSyncMapCellInfo(XEvent e)
    {
        if (!Screens.IsUIActive(UIWorldMap.Screen) || e.ps.GetSubJsonTree("mapCellData") is not { } cell
            || IsOtherKingdom(cell.GetInt("k"), ZubMsgNo.ACK_MAP_CELL_INFO_SYNC))
            return;
        CheckUnKnownGrid(cell);
        var (k, x, y) = cell.GetPosition();
        var oldType = GetMapGridData(k, x, y)?.CellType() ?? MAP_TP.NULL;
        var newType = cell.CellType();
        if ((oldType, newType) is (MAP_TP.NULL, MAP_TP.CITY or MAP_TP.BOSS) or (MAP_TP.CITY or MAP_TP.BOSS,
            MAP_TP.NULL))
            NotifyMap(nameof(UIWorldMap.Transfer), JsonTree.Create("x", x, "y", y));
        if (oldType is MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG && newType != oldType)
            RemoveFlag(k, x, y, ClaimSize(oldType));
        if (newType == MAP_TP.WONDER)
            UpdateCheckPoint(cell);
        mapGridList[KeyOf(cell)] = cell;
        AddClaim(cell);
        NotifyMap(nameof(UIWorldMap.OnUpdateCastle));
    }
}
