namespace Movra.Game;

// Checkpoints, and the islands that closed checkpoints make unreachable.
public partial class WorldController
{
    private const int LastStartingIsland = 6;

    /// <summary>Maps the key of each bridge cell to the key of the cell with the bridge's checkpoint.</summary>
    public Dictionary<ulong, ulong> GridMapping { get; } = [];

    /// <summary>
    /// The state of each checkpoint by its id: "id", "gid" (the alliance that holds it) and "isOpen".
    /// </summary>
    public Dictionary<int, JsonTree> CheckPointDic { get; } = [];

    /// <summary>The ids of the islands that closed checkpoints make unreachable.</summary>
    public List<int> closeIsland { get; } = [];

    public List<JsonTree> WonderList { get; private set; } = [];

    public void ReqKingdomWonderInfo() =>
        Request("WorldwarAction.wonderListView", JsonTree.Create("k", PlayerInfo.k), SetWonderInfo);

    public void SetWonderInfo(JsonTree data)
    {
        WonderList = [.. data.GetSubJsonTreeList("list")];
        closeIsland.Clear();
        ResetIsland();
        NotifyMap(nameof(UIWorldMap.OnUpdateTerrain));
    }

    /// <summary>Maps each cell around a checkpoint that has the given type of ground to this checkpoint.</summary>
    public void SetGridMapping(int k, int x, int y, int tp, int size)
    {
        foreach (var cell in MapCells.Square(x, y, size))
            if (GetGroundType(cell.X, cell.Y) == tp)
                GridMapping.TryAdd(GetMapGridKey(k, cell.X, cell.Y), GetMapGridKey(k, x, y));
    }

    /// <returns>The position of the bridge's checkpoint; (0, 0) if the cell isn't part of a known bridge.</returns>
    public (int X, int Y) GetGridMapping(int k, int x, int y)
    {
        GetMapGridKXY(GridMapping.GetValueOrDefault(GetMapGridKey(k, x, y)), out _, out x, out y);
        return (x, y);
    }

    public void ChangeCheckPoint(int id, string gid, bool isOpen) =>
        CheckPointDic[id] = JsonTree.Create("id", id, "gid", gid, "isOpen", isOpen);

    /// <summary>Updates the checkpoints from the list of wonders, and adds the islands that they close.</summary>
    public void ResetIsland()
    {
        foreach (var wonder in WonderList)
        {
            if (GetWonderCfg(wonder.GetString("wonderId")) is not { } row || !IsCheckPoint(row))
                continue;
            var (isOpen, (outer, inner)) = (wonder.GetInt("status") != 0, IslandsOf(row));
            ChangeCheckPoint(wonder.GetInt("wonderId"), wonder.GetString("gid"), isOpen);
            if (!isOpen && Math.Max(outer, inner) > LastStartingIsland && !closeIsland.Contains(inner))
                closeIsland.Add(inner);
        }
    }

    /// <summary>
    /// Returns the position of the checkpoint that connects the islands of two cells. If there is none, returns the
    /// checkpoint with the shortest detour, leaving out those that the player's alliance holds; (0, 0) if none is left.
    /// </summary>
    public (int X, int Y) GetBlockCheckPoint(int sx, int sy, int ex, int ey)
    {
        var (from, to) = (MapMgr.instance.GetIslandId(sx, sy), MapMgr.instance.GetIslandId(ex, ey));
        var best = float.MaxValue;
        var found = (0, 0);
        var table = ConfigManager.GetConfig(
            GlobalManager.IS_ANCIENT ? "ancient_wonder_coordinate" : "kelda_wonder_coordinate");
        foreach (var (id, row) in table.Rows().Where(entry => IsCheckPoint(entry.Row)))
        {
            var x = row.GetInt("pos.x");
            var y = row.GetInt("pos.y");
            var islands = IslandsOf(row);
            if (islands == (from, to) || islands == (to, from))
                return (x, y);
            var holder = CheckPointDic.GetValueOrDefault(int.Parse(id, CultureInfo.InvariantCulture))?.GetString("gid");
            var detour = new Vector2(x - sx, y - sy).Length() + new Vector2(x - ex, y - ey).Length();
            if ((PlayerInfo.gid == "" || holder != PlayerInfo.gid) && (x, y) != (ex, ey) && detour < best)
                (best, found) = (detour, (x, y));
        }
        return found;
    }

    /// <summary>
    /// Whether an army can reach a cell. If not, shows a message and moves the map to the checkpoint that blocks the
    /// way.
    /// </summary>
    public bool CheckCanMarch(int x, int y, MARCH_TP tp)
    {
        if (!GlobalManager.IS_NEW_MAP || !closeIsland.Contains(MapMgr.instance.GetIslandId(x, y)))
            return true;
        if (GetBlockCheckPoint(PlayerInfo.x, PlayerInfo.y, x, y) is not (0, 0) and var checkPoint)
            UIWorldMap.ShowAndMove(checkPoint.X, checkPoint.Y, true, 0, null, null, true);
        Screens.ShowMessage("msg_reach_failed");
        return false;
    }

    private static bool IsCheckPoint(JsonTree? wonder) => wonder?.GetInt("type") == (int)WonderType.CheckPoint;

    private static (int Outer, int Inner) IslandsOf(JsonTree checkPoint) =>
        checkPoint.GetIntList("belong") is [var outer, var inner] ? (outer, inner) : (0, 0);

    private void UpdateCheckPoint(JsonTree cell)
    {
        if (GetWonderCfg(cell.GetString("info.id")) is not { } row || !IsCheckPoint(row))
            return;
        ChangeCheckPoint(cell.GetInt("info.id"), cell.GetString("gid"), cell.GetInt("info.state") != 0);
        if (cell.GetInt("info.state") == 1)
            closeIsland.Remove(IslandsOf(row).Inner);
    }
}
