namespace Movra.Game;

// The marches in view, and the player's own marches.
public partial class WorldController
{
    /// <summary>The marches of all players that cross the map's view, by id.</summary>
    public JsonTree marchInfoList { get; } = [];

    /// <summary>The player's own marches.</summary>
    public List<JsonTree> marchQueueList { get; } = [];

    public bool isQueueAwaited { get; private set; }

    /// <summary>Returns the key of the text that names a kind of cell.</summary>
    public static string GetMapTypeName(int tp) =>
        tp is >= 0 and <= (int)MAP_TP.BOSS ? $"public_tile_name_{tp}" : "soldier_type_9";

    public void ReqMarchQueueData()
    {
        isQueueAwaited = true;
        Send(ZubMsgNo.REQ_MARCH_QUEUE_LIST, []);
    }

    public JsonTree? GetMarchInfo(string marchID) =>
        marchQueueList.Find(march => march.GetString("marchId") == marchID);

    public JsonTree? GetMarchInfoByType(MARCH_TP type) =>
        marchQueueList.Find(march => march.GetInt("marchTp") == (int)type);

    /// <summary>
    /// Returns whether a known march is on its way to the player's castle. Marches whose alarm he has ignored don't
    /// count.
    /// </summary>
    /// <param name="isAtk">Whether one of these marches scouts or attacks.</param>
    public bool GetMarchInfoTargetToSelf(out bool isAtk)
    {
        var isComing = isAtk = false;
        foreach (var (id, value) in marchInfoList)
        {
            if (value is not JsonTree march
                || (MarchTo)march.GetInt("to") is MarchTo.MARCH_TO_END or MarchTo.MARCH_TO_BACK
                || march.GetInt("endTime") <= Now
                || (march.GetInt("endPosX"), march.GetInt("endPosY")) != (PlayerInfo.x, PlayerInfo.y)
                || Object.Need<WatchTowerController>().IsIgnoreAttackAlert(id))
                continue;
            isComing = true;
            isAtk |= (MARCH_TP)march.GetInt("tp") is MARCH_TP.MARCH_TP_SCOUT or MARCH_TP.MARCH_TP_ATK_PLAYER;
        }
        return isComing;
    }

    /// <summary>Whether one of the player's marches is on its way to a cell or stays there.</summary>
    public bool CheckHasSelfRally(Vector2 pos) => marchQueueList.Exists(march =>
        (MarchTo)march.GetInt("marchTo") is not (MarchTo.MARCH_TO_NULL or MarchTo.MARCH_TO_BACK or MarchTo.MARCH_TO_END)
        && new Vector2(march.GetInt("endPosX"), march.GetInt("endPosY")) == pos);

    /// <summary>Whether one of the zones that a march crosses is in view.</summary>
    public bool IsMarchLineOnView(List<JsonTree> posZList) => posZList.Exists(zone =>
        zone.GetInt("x") >= viewMinAreaX && zone.GetInt("x") <= viewMaxAreaX
        && zone.GetInt("y") >= viewMinAreaY && zone.GetInt("y") <= viewMaxAreaY);

    /// <summary>Updates which heroes and soldiers are away, wounded or at home after a march has changed.</summary>
    public void UpdateMarchData(JsonTree body)
    {
        if (body.GetInt("lord") is > 0 and var state)
            Store.UpdatePropertySet(new JsonTree { ["lord.lordState"] = state });
        UpdateRecords("heroView.had", "hero", "k",
            (hero, _) => hero["march"] = body.GetInt("to") == (int)MarchTo.MARCH_TO_OUT ? 1 : 0);
        UpdateRecords("soldier_list", "soldier", "id", (soldiers, update) =>
        {
            var (away, hurt) = (update.GetInt("march"), update.GetInt("hurt"));
            (soldiers["march"], soldiers["hurt"], soldiers["curnum"]) =
                (away, hurt, Math.Max(0, update.GetInt("sum") - hurt - away));
        });

        void UpdateRecords(string path, string list, string idKey, Action<JsonTree, JsonTree> change)
        {
            if (body.GetSubJsonTreeList(list) is not { Count: > 0 } entries
                || Store.GetSubJsonTree(path) is not { } records)
                return;
            foreach (var entry in entries)
                if (records.GetSubJsonTree(entry.GetString(idKey)) is { } record)
                    change(record, entry);
            Store.UpdatePropertySet(new JsonTree { [path] = records });
        }
    }

    private static void UpdateQueueScreens()
    {
        Screens.eventService.FireEvent("marchQueueInfoUpdate", JsonTree.Empty);
        Screens.OnEvent("UIMainUI", "UpdateQueueList");
        Screens.OnEvent("UIMainUI", "UpdateMarchRedNum");
        Screens.OnEvent("MarchInfoUI", "UpdateUI");
    }

    private void OnGetMapMarchList(XEvent e)
    {
        var marches = e.ps.GetSubJsonTreeList("marchInfo");
        if (marches is [var first, ..] && IsOtherKingdom(first.GetInt("kid"), ZubMsgNo.ACK_MAP_MARCH_LIST))
            return;
        marchInfoList.Clear();
        // Rebels are shown only to the alliance that they attack.
        foreach (var march in marches)
            if ((march.GetString("rebelId") == ""
                || (PlayerInfo.gid != "" && march.GetString("dstGid") == PlayerInfo.gid))
                && IsMarchLineOnView(march.GetSubJsonTreeList("posZList")))
                marchInfoList[march.GetString("id")] = march;
        NotifyMap(nameof(UIWorldMap.OnUpdateMarchInfo));
    }

    private void OnSyncMarchList(XEvent e)
    {
        var marches = e.ps.GetSubJsonTreeList("marchInfo");
        if (marches is [var first, ..] && IsOtherKingdom(first.GetInt("kid"), ZubMsgNo.ACK_MAP_MARCH_SYNC))
            return;
        // While the map is closed, only marches that are already known are updated, because the castle's alarm needs
        // them.
        var isOpen = Screens.IsUIActive(UIWorldMap.Screen);
        foreach (var march in marches)
        {
            if (march.GetInt("to") == (int)MarchTo.MARCH_TO_END)
                marchInfoList.Remove(march.GetString("id"));
            else if (isOpen || marchInfoList.ContainsKey(march.GetString("id")))
                marchInfoList[march.GetString("id")] = march;
        }
        Screens.eventService.FireEvent("OnSyncMarchList", marchInfoList);
        if (!isOpen)
            return;
        NotifyMap(nameof(UIWorldMap.OnUpdateMarchInfo));
        Screens.OnEvent("UnionBuildingBuildUI", "UpdateMarchInfo", marches);
        Screens.OnEvent("UnionBuildGarrisonUI", "UpdateMarchInfo", marches);
    }

    private void OnGetMarchQueueList(XEvent e)
    {
        isQueueAwaited = false;
        marchQueueList.Clear();
        marchQueueList.AddRange(e.ps.GetSubJsonTreeList("marchQueueInfo"));
        UpdateQueueScreens();
    }

    private void OnGetMarchQueueInfo(XEvent e)
    {
        if (e.ps.GetSubJsonTree("marchQueueInfo") is not { } march)
            return;
        var id = march.GetString("marchId");
        var index = marchQueueList.FindIndex(known => known.GetString("marchId") == id);
        if (index >= 0)
            marchQueueList.RemoveAt(index);
        if (march.GetInt("marchTo") != (int)MarchTo.MARCH_TO_END)
            marchQueueList.Insert(index >= 0 ? index : marchQueueList.Count, march);
        UpdateMassDic(march);
        UpdateQueueScreens();
        Screens.CloseUI("ArmyMarchDetailUI");
        Screens.OnEvent("SpeedMarchUI", "OnMarchUpdate",
            JsonTree.Create("endTime", march.GetInt("eTime"), "marchId", id));
    }

    private void OnUpdateUserInfo(XEvent e) => UpdateMarchData(e.ps);

    private void OnUpdateActionPower(XEvent e) => SetActionPower(e.ps.GetInt("aPower"), e.ps.GetInt("aPowerT"));

    private void SetActionPower(int power, int time) =>
        Store.UpdatePropertySet(
            new JsonTree { ["a_power"] = power, ["last_energy"] = power, ["last_energy_time"] = time });
}
