namespace Movra.Game;

// Finding things on the map, and what the overviews show.
public partial class WorldController
{
    private const int NearestReach = 9, OrdinaryBattle = 2;

    /// <summary>What the server found last; the marker there shows its amount once.</summary>
    public Vector2 searchPos { get; set; }

    /// <summary>What was offered already, so that searching again finds the next one.</summary>
    public List<SearchData> searchResultList { get; } = [];

    public JsonTree? miniWorldData { get; private set; }

    /// <summary>"et" and "tp" of the battles that the overview marks, by cell key.</summary>
    public Dictionary<ulong, JsonTree> battleInfo { get; } = [];

    public static void GetUseActorView(string uidk, UIEventCallback? cb) =>
        Request("UserAction.view", JsonTree.Create("fidk", uidk), cb);

    /// <param name="cb">Gets "pos".</param>
    public void GetSearchResPos(int map_tp, int map_lv, int map_id, UIEventCallback cb)
    {
        if (GetSearchResPosLocal(map_tp, map_lv, map_id) is { } near)
        {
            cb(near);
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

    /// <summary>The nearest known cell that wasn't offered yet; when all were, it begins anew.</summary>
    public JsonTree? GetSearchResPosLocal(int map_tp, int map_lv, int map_id)
    {
        if (map_tp == 0 || map_lv == 0 || map_id == 0)
            return null;
        var free = mapGridList.Values
            .Where(cell => (cell.GetInt("tp"), cell.GetInt("lv"), cell.IdNumber()) == (map_tp, map_lv, map_id))
            .Where(cell => !HasExpired(cell) && cell.GetString("uid") == "")
            .Select(cell => new Vector2(cell.GetInt("x"), cell.GetInt("y")))
            .Where(pos => !CheckHasSelfRally(pos)).ToList();
        if (free.Count == 0)
            return null;
        if (free.TrueForAll(WasOffered))
            searchResultList.RemoveAll(offer => free.Contains(offer.pos));
        var found = free.Where(pos => !WasOffered(pos))
            .MinBy(pos => Vector2.Distance(pos, new Vector2(viewCenterX, viewCenterY)));
        searchResultList.Add(new SearchData(found, map_tp, map_lv, map_id));
        return JsonTree.Create("pos", JsonTree.Create("x", found.X, "y", found.Y));

        bool WasOffered(Vector2 pos) => searchResultList.Exists(offer => offer.pos == pos);
    }

    /// <summary>
    /// The nearest known cell of a kind, or for type 0 a free one. ALL, no monster and level 0 take any.
    /// </summary>
    /// <param name="isCurPos">Looks around the middle of the map's view, not around the castle.</param>
    public JsonTree? FindNearestRes(int type, ResType resType, string? monsterID, int lv, bool isCurPos)
    {
        var (centerX, centerY) = isCurPos
            ? ((int)UIWorldMap.CurPos.X, (int)UIWorldMap.CurPos.Y) : (PlayerInfo.x, PlayerInfo.y);
        foreach (var (x, y) in Spiral(centerX, centerY))
        {
            if (GetMapGridData(PlayerInfo.k_lord, x, y) is { } cell && cell.CellType() != MAP_TP.NULL)
            {
                if (cell.GetInt("tp") == type && (resType == ResType.ALL || cell.IdNumber() == (int)resType)
                    && (string.IsNullOrEmpty(monsterID) || cell.GetString("info.id") == monsterID)
                    && (lv == 0 || cell.GetInt("lv") == lv))
                    return cell;
            }
            else if (type == EnumKingdom.TYPE_SPACE && MapCells.IsCell(x, y)
                && GroundAt(x, y) is EnumKingdom.TITLE_normal or EnumKingdom.TITLE_WONDER_PROVINCE)
            {
                return MapRecords.At(PlayerInfo.k_lord, x, y);
            }
        }
        return null;
    }

    /// <summary>Asks for the overview of a kingdom.</summary>
    public void ReqGetKingdomFlagList(int k, int init, StdCallbackFunc? cb) =>
        Request("GroupAction.getMapViewPos", JsonTree.Create("kid", k, "new", init), reply =>
        {
            miniWorldData = reply;
            if (reply.GetObject("npc_ids") is { } monsters)
                Store.UpdatePropertySet(new JsonTree { ["cur_monster_id"] = monsters });
            foreach (var (place, battle) in reply.GetSubJsonTree("mini_map_fire_list").Rows())
                if (JsonTree.ToIntArray(place, '_') is [var kingdom, var x, var y])
                    MarkBattle(GetMapGridKey(kingdom, x, y), battle);
            cb?.Invoke();
        }, showLoading: false);

    /// <summary>Squares of coordinates, each clockwise from its upper left corner.</summary>
    private static IEnumerable<(int X, int Y)> Spiral(int centerX, int centerY)
    {
        for (var d = 1; d <= NearestReach; d++)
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

    private void AckWroldMonsterSync(XEvent e)
    {
        Store.SetBool("info.firstKillNpc", false, false);
        TellMap(nameof(UIWorldMap.UpdateHuntButton));
        if (e.ps.GetInt("npcLevel") is >= 1 and var level)
            Object.GetTaskController().AddGrowTaskProcessValue(TASK_SUB_TYPE.MONSTER_LV, StringPool.Of(level),
                e.ps.GetInt("realNum"));
        if (e.ps.GetInt("nextNpcLevel") is var next && next >= Store.GetInt("monster_lock_lv", 1))
            Store.UpdatePropertySet(new JsonTree { ["monster_lock_lv"] = next });
    }

    public sealed record SearchData(Vector2 pos, int map_tp, int map_lv, int map_id);
}
