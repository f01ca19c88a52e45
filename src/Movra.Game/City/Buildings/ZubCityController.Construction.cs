namespace Movra.Game;

// Building and upgrading. The client asks the server to finish each construction: a timer for each slot sends the
// request when time is up.
public partial class ZubCityController
{
    private const string FinishTimer = "TIMER_FREE_BUILD.";
    private const string NotFinishedYet = "msg_code_434";
    private const int UseItemTaskType = 15;
    private const int RetrySeconds = 30;
    private const int MinRetrySeconds = 2;

    /// <summary>Starts a new building. Does nothing if no building queue is idle.</summary>
    public void AddBuilding(string build_id, string index, int quick, UIEventCallback? cb)
    {
        var queue = GetIdleBuildingQueue();
        if (queue == 0)
            return;
        Request("BuildingAction.add",
            JsonTree.Create("index", index, "build_id", build_id, "quick", quick, "queue", queue), reply =>
            {
                var building = reply.GetSubJsonTree("building") ?? new JsonTree();
                var level = building.GetInt("build_lv", 1);
                var idu = building.GetString("build_idu");
                var now = Now;
                // The reply's end time includes buffs; the table's duration doesn't.
                var end = reply.GetInt("end_time", now + (GetBuildingCfg(build_id, level)?.GetInt("need_time") ?? 0));
                var changes = new JsonTree { [BuildingMember(idu, "start_time")] = now };
                UpdateBuildingInfo(changes, building, need_reduce_lv: true);
                var entry = JsonTree.Create("time", end, "start_time", now, "build_idu", idu);
                CopyRental(entry, queue);
                StoreQueueEntry(queue, entry, changes, "BuildingAction.add");
                SetTiemrFreeBuilding(level - 1, idu, end);
                cb?.Invoke(reply);
                Log.Info("fire build complete");
                GlobalManager.instance.guideMgr?.TriggerGuide("BuildComplete", build_id);
            });
    }

    /// <summary>Builds a new building at once, for diamonds.</summary>
    public void SpeedUpgradeBuilding(string build_id, string build_idu, int quick, UIEventCallback? cb) =>
        Request("BuildingAction.add", JsonTree.Create("build_id", build_id, "index", build_idu, "quick", quick),
            reply =>
        {
            var changes = new JsonTree { [BuildingMember(build_idu, "start_time")] = Now };
            Store.UpdatePropertySet(
                UpdateBuildingInfo(changes, reply.GetSubJsonTree("building"), need_reduce_lv: false));
            FireBuildComplete(build_idu);
            cb?.Invoke(reply);
        });

    public void UpgradeBuilding(string build_id, string build_idu, int queue, UIEventCallback? cb)
    {
        queue = GetIdleBuildingQueue();
        Request("BuildingAction.buildingUpgrade",
            JsonTree.Create("build_id", build_id, "build_idu", build_idu, "queue", queue), reply =>
            {
                var building = reply.GetSubJsonTree("building") ?? new JsonTree();
                var end = reply.GetInt("end_time");
                var idu = building.GetString("build_idu");
                var level = building.GetInt("build_lv");
                HelpJoinUnionFlag |= string.IsNullOrEmpty(Group?.GetString("gid"));
                var entry = JsonTree.Create("time", end, "start_time", Now, "build_idu", idu, "queue", queue);
                CopyRental(entry, queue);
                var info = UpdateBuildingInfo(null, building, need_reduce_lv: true) ?? new JsonTree();
                StoreQueueEntry(queue, entry, info, "BuildingAction.buildingUpgrade");
                cb?.Invoke(reply);
                if (idu == CastleSlot)
                {
                    FireCastleUpgrade(level);
                    if (level == 2)
                        Events.FireEvent("Show_MainUI_Queue_View", JsonTree.Create("isShow", true));
                    FunnelManager.BuildUpLv(EnumBuildName.Castle, level);
                }
                Events.FireEvent("Show_Main_Queue_Item_Arrow", JsonTree.Create("isShow", true, "type", 1, "idu", idu));
                SetTiemrFreeBuilding(level - 1, idu, end);
                ShowRewards(reply);
            });
    }

    /// <summary>Finishes a construction or an upgrade at once, for diamonds.</summary>
    public void BuildingDiamondBuild(string build_idu, int quick, UIEventCallback? cb)
    {
        var queue = GetBuildQueue(build_idu) is > 0 and var own ? own : GetIdleBuildingQueue();
        if (queue == 0)
            return;
        var wasInProgress = TryGetBuildOnUpgradeQueenData(build_idu) is not null;
        Request("BuildingAction.immediatelyBuildingUpgrade",
            JsonTree.Create("build_idu", build_idu, "quick", quick, "queue", queue, "running", wasInProgress ? 1 : 0),
            reply =>
            {
                var building = reply.GetSubJsonTree("building");
                Store.UpdatePropertySet(UpdateBuildingInfo(null, building, need_reduce_lv: false));
                RemoveUnionHelp(HelpBuilding, build_idu);
                // Stop the timer that asks the server to finish the construction, because it is finished already.
                TimerMgr.instance.RemoveTimer(FinishTimer + build_idu);
                if (GetBuildQueueData(queue) is { } entry && entry.GetInt("start_time") is > 0 and var start)
                {
                    SetBuildingQueueTime(queue, start);
                    SetBuildQueueLog(entry, queue, "BuildingAction.immediatelyBuildingUpgrade");
                }
                FireMapBlock(build_idu);
                cb?.Invoke(reply);
                if (building?.GetString("build_idu") == CastleSlot)
                {
                    var level = building.GetInt("build_lv");
                    if (!wasInProgress)
                        FireCastleUpgrade(level);
                    FunnelManager.BuildUpLv(EnumBuildName.Castle, level);
                }
                FireBuildComplete(build_idu);
                ShowRewards(reply);
            });
    }

    /// <summary>Finishes a construction for free when its time is up or nearly up.</summary>
    /// <param name="lv">The level shown during construction, which is one below the new level.</param>
    public void FreeBuildBuilding(string build_idu, int lv, int queue, UIEventCallback? cb)
    {
        queue = GetBuildQueue(build_idu);
        if (queue == 0)
            return;
        // Stop the timer, which must not send a second request while this one is pending.
        TimerMgr.instance.RemoveTimer(FinishTimer + build_idu);
        Server.Request("BuildingAction.freeBuild", JsonTree.Create("build_idu", build_idu, "queue", queue),
            (_, _, status, reply) =>
            {
                if (status != "ok")
                {
                    UIMgr.instance.ShowMessage(status);
                    if (status != NotFinishedYet)
                    {
                        RetryFinish(build_idu, lv, RetrySeconds);
                        return;
                    }
                    var end = reply.GetInt("info.end_time");
                    SetBuildingQueueTime(queue, end);
                    // Retry at the server's end time, but not at once: the client's clock may be a little ahead.
                    RetryFinish(build_idu, lv, Math.Max(MinRetrySeconds, end - Now));
                    SetBuildQueueLog(GetBuildQueueData(queue)!, queue, "BuildingAction.freeBuild1");
                    return;
                }
                var type = CurBuildingData(build_idu).GetString("build_id");
                if (GetBuildQueue(build_idu) != queue
                    || (GetBuildLvByIdu(build_idu) > lv && BuildingIsInQueue(build_idu)))
                {
                    // Reload the city, because the slot or the queue has started another construction meanwhile. Only
                    // the server knows which construction this reply finished.
                    GetMainCity();
                }
                else
                {
                    TimerMgr.instance.RemoveTimer(FinishTimer + build_idu);
                    var building = JsonTree.Create("build_idu", build_idu, "build_lv", lv + 1, "build_id", type);
                    Store.UpdatePropertySet(UpdateBuildingInfo(null, building, need_reduce_lv: false));
                    SetBuildingQueueTime(queue, Now);
                    SetBuildQueueLog(GetBuildQueueData(queue)!, queue, "BuildingAction.freeBuild2");
                }
                RemoveUnionHelp(HelpBuilding, build_idu);
                FireMapBlock(build_idu);
                ArrowManager.RemoveArrow();
                cb?.Invoke(reply);
                GlobalManager.instance.guideMgr?.TriggerGuide("BuildComplete", type);
                FireBuildComplete(build_idu);
                UIMgr.instance.eventService.FireEvent(
                    "building_use_item", JsonTree.Create("obj", build_idu, "type", UseItemTaskType, "time", Now));
                Events.FireEvent("Show_MainUI_Task_Arrow", JsonTree.Create("isShow", true));
            }, isHandleError: true);
    }

    /// <summary>
    /// Asks the server to finish the construction again after a delay. Otherwise the city would keep showing it as
    /// unfinished.
    /// </summary>
    private void RetryFinish(string build_idu, int lv, int seconds) =>
        TimerMgr.instance.SetDelayTimer(this, FinishTimer + build_idu, seconds, () => RequestFinish(build_idu, lv));

    private void RequestFinish(string build_idu, int lv)
    {
        // Reload the city if the slot has no queue any more: its queue may have started another building.
        if (GetBuildQueue(build_idu) == 0)
            GetMainCity();
        else
            FreeBuildBuilding(build_idu, lv, 0, null);
    }

    /// <summary>Uses items that speed up the construction at a slot.</summary>
    public void AccelBuildingUpgrade(string item_id, int count, string build_idu, int type, XUIEventCallback? cb) =>
        Object.GetZubItemController().UseBuildingSpeedItems(build_idu, item_id, count, 1, reply =>
        {
            var end = reply.GetInt("end_time");
            var level = GetBuildLvByIdu(build_idu);
            var queue = GetBuildQueue(build_idu);
            if (end > 0 && end - Now < Lord.vip_free_time)
            {
                FreeBuildBuilding(build_idu, level, 1, _ =>
                {
                    UpdateBuildQueueData(Now, build_idu);
                    cb?.Callback(reply);
                });
            }
            else
            {
                UpdateBuildQueueData(end, build_idu);
                SetTiemrFreeBuilding(level, build_idu, end);
                cb?.Callback(reply);
            }
            if (GetBuildQueueData(queue) is { } entry)
                SetBuildQueueLog(entry, queue, "buildUseItem");
        }, type);

    public void RemoveBuilding(string build_id, string build_idu, UIEventCallback? cb) =>
        Request("BuildingAction.agreeDelet", JsonTree.Create("build_idu", build_idu, "build_id", build_id), reply =>
        {
            Store.UpdatePropertySet(new JsonTree { ["maincity.building_list." + build_idu] = null });
            RemoveUnionHelp(HelpBuilding, build_idu);
            cb?.Invoke(reply);
        });

    /// <summary>Collects what the buildings in the given slots have produced.</summary>
    public void GetBuildingResource(List<int> slots, SceneItem? item, UIEventCallback? cb) =>
        Request("BuildingAction.win", JsonTree.Create("build_list", $"[{string.Join(",", slots)}]"), reply =>
        {
            Object.GetTaskController()
                .UpdateDailyProgress(TASK_SUB_TYPE.HAVREST, reply.SubTree("build_list_win").Count);
            var changes = new JsonTree { ["user_info.score"] = reply.GetSubJsonTree("money") };
            foreach (var slot in slots)
                changes[BuildingMember(Text(slot), "start_time")] = Now;
            if (item != null)
                item.m_lastGetResTime = Now;
            Store.UpdatePropertySet(changes);
            cb?.Invoke(reply);
        });

    /// <summary>Confirms a building's new star, after which the building shows its true level.</summary>
    public void DelBuildingTips(string build_idu, StdCallbackFunc? cb) =>
        Request("BuildingAction.delBuildingTips", JsonTree.Create("build_idu", build_idu), _ =>
        {
            Store.SetInt(BuildingMember(build_idu, "tips"), 0);
            RemoveBuildStarTipFlag(int.Parse(build_idu, CultureInfo.InvariantCulture));
            cb?.Invoke();
        });

    /// <summary>Rents the second building queue.</summary>
    public void BuySecondQueue(string item_id, int num, int type, UIEventCallback? cb) =>
        Request("BuildingAction.buySecondQueue", JsonTree.Create("item_id", item_id, "num", num, "type", type), reply =>
        {
            Store.UpdatePropertySet(new JsonTree { ["maincity.queue.2.queue_time"] = reply.GetInt("end_time") });
            cb?.Invoke(reply);
        });

    /// <summary>Asks the server to finish a construction at its end time, or at once if that time has passed.</summary>
    public void SetTiemrFreeBuilding(int lv, string build_idu, int endTime)
    {
        if (Now >= endTime)
            ZubBridge.WithBackgroundRequests(() => FreeBuildBuilding(build_idu, lv, 0, null));
        else
            TimerMgr.instance.SetEndTimeTimer(this, FinishTimer + build_idu, endTime, () =>
                RequestFinish(build_idu, lv));
    }

    /// <summary>
    /// Adds a building's record from the server to a change set. The level is stored one lower while the building is
    /// under construction, or until the player has confirmed a new star.
    /// </summary>
    public JsonTree? UpdateBuildingInfo(JsonTree? change_set, JsonTree? building, bool need_reduce_lv)
    {
        if (building is null || building.GetInt("build_idu") <= 0)
            return change_set;
        change_set ??= new JsonTree();
        var idu = Text(building.GetInt("build_idu"));
        foreach (var (member, value) in building)
            change_set[BuildingMember(idu, member)] = value;
        var (level, type) = (building.GetInt("build_lv"), building.GetString("build_id"));
        if (BuildingRule.EarnsStar(type, level))
        {
            change_set[BuildingMember(idu, "tips")] = level;
            change_set[BuildingMember(idu, "build_lv")] = level - 1;
        }
        else if (level >= 1)
        {
            change_set[BuildingMember(idu, "build_lv")] = need_reduce_lv ? level - 1 : level;
        }
        return change_set;
    }

    /// <summary>Copies the end of a rented queue's rental to the queue's new entry.</summary>
    private void CopyRental(JsonTree entry, int queue)
    {
        if (GetBuildQueueData(queue)?.GetInt("queue_time", -1) is >= 1 and var rentalEnd)
            entry.SetInt("queue_time", rentalEnd);
    }

    private void StoreQueueEntry(int queue, JsonTree entry, JsonTree changes, string action)
    {
        changes["maincity.queue." + Text(queue)] = entry;
        SetBuildQueueLog(entry, queue, action);
        Store.UpdatePropertySet(changes);
    }
}
