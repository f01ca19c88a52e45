namespace Movra.Game;

// Searches on the map, and the data of the overviews.
public partial class WorldController
{
    private const int MaxSearchRadius = 9, OrdinaryBattle = 2;

    /// <summary>
    /// The cell that the server's last search found. It is reset once the cell's marker shows the amount of resources.
    /// </summary>
    public Vector2 searchPos { get; set; }

    /// <summary>The search results that the player has already seen. The next search skips them.</summary>
    public List<SearchData> searchResultList { get; } = [];

    public JsonTree? miniWorldData { get; private set; }

    /// <summary>The battles that the overview marks, by cell key. They have an end ("et") and a type ("tp").</summary>
    public Dictionary<ulong, JsonTree> battleInfo { get; } = [];

    /// <summary>Requests a player's profile.</summary>
    public static void GetUseActorView(string uidk, UIEventCallback? cb) =>
        Request("UserAction.view", JsonTree.Create("fidk", uidk), cb);

    /// <summary>
    /// Finds a cell of a type, level and id among the known cells, or else by a request to the server.
    /// </summary>
    /// <param name="cb">Called with the cell that was found, as "pos".</param>
    public void GetSearchResPos(int map_tp, int map_lv, int map_id, UIEventCallback cb)
    {
        if (GetSearchResPosLocal(map_tp, map_lv, map_id) is { } nearest)
        {
            cb(nearest);
            return;
        }
        var form = JsonTree.Create(
            "x", viewCenterX, "y", viewCenterY, "k", Store.GetString("k"), "map_tp", map_tp, "map_lv", map_lv,
            "map_id", map_id);
        Request("WorldwarAction.findPos", form, reply =>
        {
            searchPos = new Vector2(reply.GetInt("pos.x"), reply.GetInt("pos.y"));
            if (reply.ContainsKey("pos"))
                searchResultList.Add(new SearchData(searchPos, map_tp, map_lv, map_id));
            cb(reply);
        });
    }

    /// <summary>
    /// Returns the nearest matching cell that hasn't been offered to the player yet, among those that the client knows.
    /// Once all have been offered, the search starts over.
    /// </summary>
    public JsonTree? GetSearchResPosLocal(int map_tp, int map_lv, int map_id)
    {
        if (map_tp == 0 || map_lv == 0 || map_id == 0)
            return null;
        var candidates = mapGridList.Values
            .Where(cell => (cell.GetInt("tp"), cell.GetInt("lv"), cell.IdNumber()) == (map_tp, map_lv, map_id))
            .Where(cell => !HasExpired(cell) && cell.GetString("uid") == "")
            .Select(cell => new Vector2(cell.GetInt("x"), cell.GetInt("y")))
            .Where(pos => !CheckHasSelfRally(pos)).ToList();
        if (candidates.Count == 0)
            return null;
        if (candidates.TrueForAll(WasOffered))
            searchResultList.RemoveAll(offer => candidates.Contains(offer.pos));
        var found = candidates.Where(pos => !WasOffered(pos))
            .MinBy(pos => Vector2.Distance(pos, new Vector2(viewCenterX, viewCenterY)));
        searchResultList.Add(new SearchData(found, map_tp, map_lv, map_id));
        return JsonTree.Create("pos", JsonTree.Create("x", found.X, "y", found.Y));

        bool WasOffered(Vector2 pos) => searchResultList.Exists(offer => offer.pos == pos);
    }

    /// <summary>
    /// Returns the nearest known cell of a type, or the nearest free cell for type 0. The values `ALL`, null and 0 of
    /// the other parameters match everything.
    /// </summary>
    /// <param name="isCurPos">Whether to search around the centre of the map's view instead of the castle.</param>
    public JsonTree? FindNearestRes(int type, ResType resType, string? monsterID, int lv, bool isCurPos)
    {
        var (centerX, centerY) = isCurPos
            ? ((int)UIWorldMap.CurPos.X, (int)UIWorldMap.CurPos.Y) : (PlayerInfo.x, PlayerInfo.y);
        foreach (var (x, y) in GetSpiral(centerX, centerY))
        {
            if (GetMapGridData(PlayerInfo.k_lord, x, y) is { } cell && cell.CellType() != MAP_TP.NULL)
            {
                if (cell.GetInt("tp") == type && (resType == ResType.ALL || cell.IdNumber() == (int)resType)
                    && (string.IsNullOrEmpty(monsterID) || cell.GetString("info.id") == monsterID)
                    && (lv == 0 || cell.GetInt("lv") == lv))
                    return cell;
            }
            else if (type == EnumKingdom.TYPE_SPACE && MapCells.IsCell(x, y)
                && GetGroundType(x, y) is EnumKingdom.TITLE_normal or EnumKingdom.TITLE_WONDER_PROVINCE)
            {
                return MapRecords.CreatePosition(PlayerInfo.k_lord, x, y);
            }
        }
        return null;
    }

    /// <summary>Requests the overview of a kingdom.</summary>
    public void ReqGetKingdomFlagList(int k, int init, StdCallbackFunc? cb) =>
        Request("GroupAction.getMapViewPos", JsonTree.Create("kid", k, "new", init), reply =>
        {
            miniWorldData = reply;
            if (reply.GetObject("npc_ids") is { } monsters)
                Store.UpdatePropertySet(new JsonTree { ["cur_monster_id"] = monsters });
            foreach (var (cellText, battle) in reply.GetSubJsonTree("mini_map_fire_list").Rows())
                if (JsonTree.ToIntArray(cellText, '_') is [var kingdom, var x, var y])
                    MarkBattle(GetMapGridKey(kingdom, x, y), battle);
            cb?.Invoke();
        }, showLoading: false);

    /// <summary>
    /// Returns the coordinates around a centre in growing squares, each clockwise from its upper left corner.
    /// </summary>
    private static IEnumerable<(int X, int Y)> GetSpiral(int centerX, int centerY)
    {
        for (var d = 1; d <= MaxSearchRadius; d++)
        {
            var x = centerX - d;
            var y = centerY - d;
            var dx = 1;
            var dy = 0;
            for (var step = 1; step <= 8 * d; step++)
            {
                yield return (x, y);
                (x, y) = (x + dx, y + dy);
                if (step % (2 * d) == 0)
                    (dx, dy) = (-dy, dx);
            }
        }
    }

    private void MarkBattle(ulong key, JsonTree battle) =>
        battleInfo[key] = JsonTree.Create("et", battle.GetInt("et"), "tp", battle.GetInt("tp", OrdinaryBattle));

    private void OnACK_MAP_BATTLE(XEvent xe)
    {
        MarkBattle(KeyOf(xe.ps), xe.ps);
        Screens.OnEvent("MiniWorldUI", "AddBattleInfo", KeyOf(xe.ps));
    }

    private void OnMonsterSync(XEvent e)
    {
        Store.SetBool("info.firstKillNpc", false, false);
        NotifyMap(nameof(UIWorldMap.UpdateHuntButton));
        if (e.ps.GetInt("npcLevel") is >= 1 and var level)
            Object.GetTaskController().AddGrowTaskProcessValue(TASK_SUB_TYPE.MONSTER_LV, StringPool.Get(level),
                e.ps.GetInt("realNum"));
        if (e.ps.GetInt("nextNpcLevel") is var next && next >= Store.GetInt("monster_lock_lv", 1))
            Store.UpdatePropertySet(new JsonTree { ["monster_lock_lv"] = next });
    }

    public sealed record SearchData(Vector2 pos, int map_tp, int map_lv, int map_id);
}
