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

    /// <summary>Starts the construction of a new building. Does nothing if no building queue is idle.</summary>
    public void AddBuilding(string buildingType, string slotId, int quick, UIEventCallback? cb)
    {
        var queue = GetIdleBuildingQueue();
        if (queue == 0)
            return;
        Request("BuildingAction.add",
            JsonTree.Create("index", slotId, "build_id", buildingType, "quick", quick, "queue", queue), reply =>
            {
                var building = reply.GetSubJsonTree("building") ?? new JsonTree();
                var level = building.GetInt("build_lv", 1);
                var replySlotId = building.GetString("build_idu");
                var now = Now;
                // Prefers the end time in the reply, which includes buffs, to the duration in the table.
                var end =
                    reply.GetInt("end_time", now + (GetBuildingCfg(buildingType, level)?.GetInt("need_time") ?? 0));
                var changes = new JsonTree { [BuildingMember(replySlotId, "start_time")] = now };
                UpdateBuildingInfo(changes, building, need_reduce_lv: true);
                var entry = JsonTree.Create("time", end, "start_time", now, "build_idu", replySlotId);
                CopyRental(entry, queue);
                StoreQueueEntry(queue, entry, changes, "BuildingAction.add");
                SetTiemrFreeBuilding(level - 1, replySlotId, end);
                cb?.Invoke(reply);
                Log.Info("fire build complete");
                GlobalManager.instance.guideMgr?.TriggerGuide("BuildComplete", buildingType);
            });
    }

    /// <summary>Builds a new building at once, for diamonds.</summary>
    public void SpeedUpgradeBuilding(string buildingType, string slotId, int quick, UIEventCallback? cb) =>
        Request("BuildingAction.add", JsonTree.Create("build_id", buildingType, "index", slotId, "quick", quick),
            reply =>
        {
            var changes = new JsonTree { [BuildingMember(slotId, "start_time")] = Now };
            Store.UpdatePropertySet(
                UpdateBuildingInfo(changes, reply.GetSubJsonTree("building"), need_reduce_lv: false));
            FireBuildComplete(slotId);
            cb?.Invoke(reply);
        });

    /// <summary>Starts to upgrade the building in a slot.</summary>
    /// <param name="queue">Ignored: the first idle queue is used.</param>
    public void UpgradeBuilding(string buildingType, string slotId, int queue, UIEventCallback? cb)
    {
        queue = GetIdleBuildingQueue();
        Request("BuildingAction.buildingUpgrade",
            JsonTree.Create("build_id", buildingType, "build_idu", slotId, "queue", queue), reply =>
            {
                var building = reply.GetSubJsonTree("building") ?? new JsonTree();
                var end = reply.GetInt("end_time");
                var replySlotId = building.GetString("build_idu");
                var level = building.GetInt("build_lv");
                HelpJoinUnionFlag |= string.IsNullOrEmpty(Group?.GetString("gid"));
                var entry = JsonTree.Create("time", end, "start_time", Now, "build_idu", replySlotId, "queue", queue);
                CopyRental(entry, queue);
                var changes = UpdateBuildingInfo(null, building, need_reduce_lv: true) ?? new JsonTree();
                StoreQueueEntry(queue, entry, changes, "BuildingAction.buildingUpgrade");
                cb?.Invoke(reply);
                if (replySlotId == CastleSlot)
                {
                    FireCastleUpgrade(level);
                    if (level == 2)
                        Events.FireEvent("Show_MainUI_Queue_View", JsonTree.Create("isShow", true));
                    FunnelManager.BuildUpLv(EnumBuildName.Castle, level);
                }
                Events.FireEvent("Show_Main_Queue_Item_Arrow",
                    JsonTree.Create("isShow", true, "type", 1, "idu", replySlotId));
                SetTiemrFreeBuilding(level - 1, replySlotId, end);
                ShowRewards(reply);
            });
    }

    /// <summary>Finishes a construction or an upgrade at once, for diamonds.</summary>
    public void BuildingDiamondBuild(string slotId, int quick, UIEventCallback? cb)
    {
        var queue = GetBuildQueue(slotId) is > 0 and var currentQueue ? currentQueue : GetIdleBuildingQueue();
        if (queue == 0)
            return;
        var wasInProgress = TryGetBuildOnUpgradeQueenData(slotId) is not null;
        Request("BuildingAction.immediatelyBuildingUpgrade",
            JsonTree.Create("build_idu", slotId, "quick", quick, "queue", queue, "running", wasInProgress ? 1 : 0),
            reply =>
            {
                var building = reply.GetSubJsonTree("building");
                Store.UpdatePropertySet(UpdateBuildingInfo(null, building, need_reduce_lv: false));
                RemoveUnionHelp(HelpBuilding, slotId);
                // Stop the timer that asks the server to finish the construction, because it is finished already.
                TimerMgr.instance.RemoveTimer(FinishTimer + slotId);
                if (GetBuildQueueData(queue) is { } entry && entry.GetInt("start_time") is > 0 and var start)
                {
                    SetBuildingQueueTime(queue, start);
                    SetBuildQueueLog(entry, queue, "BuildingAction.immediatelyBuildingUpgrade");
                }
                FireMapBlock(slotId);
                cb?.Invoke(reply);
                if (building?.GetString("build_idu") == CastleSlot)
                {
                    var level = building.GetInt("build_lv");
                    if (!wasInProgress)
                        FireCastleUpgrade(level);
                    FunnelManager.BuildUpLv(EnumBuildName.Castle, level);
                }
                FireBuildComplete(slotId);
                ShowRewards(reply);
            });
    }

    /// <summary>Finishes a construction for free when its time is up or nearly up.</summary>
    /// <param name="lv">The level shown during construction, which is one below the new level.</param>
    /// <param name="queue">Ignored: the slot's own queue is used.</param>
    public void FreeBuildBuilding(string slotId, int lv, int queue, UIEventCallback? cb)
    {
        queue = GetBuildQueue(slotId);
        if (queue == 0)
            return;
        // Stop the timer, which must not send a second request while this one is pending.
        TimerMgr.instance.RemoveTimer(FinishTimer + slotId);
        Server.Request("BuildingAction.freeBuild", JsonTree.Create("build_idu", slotId, "queue", queue),
            (_, _, status, reply) =>
            {
                if (status != "ok")
                {
                    UIMgr.instance.ShowMessage(status);
                    if (status != NotFinishedYet)
                    {
                        RetryFinish(slotId, lv, RetrySeconds);
                        return;
                    }
                    var end = reply.GetInt("info.end_time");
                    SetBuildingQueueTime(queue, end);
                    // Retry at the server's end time, but not at once: the client's clock may be a little ahead.
                    RetryFinish(slotId, lv, Math.Max(MinRetrySeconds, end - Now));
                    SetBuildQueueLog(GetBuildQueueData(queue)!, queue, "BuildingAction.freeBuild1");
                    return;
                }
                var type = CurBuildingData(slotId).GetString("build_id");
                if (GetBuildQueue(slotId) != queue
                    || (GetBuildLvByIdu(slotId) > lv && BuildingIsInQueue(slotId)))
                {
                    // Reloads the city if the slot or the queue has started another construction meanwhile, because
                    // only the server knows which construction this reply finished.
                    GetMainCity();
                }
                else
                {
                    TimerMgr.instance.RemoveTimer(FinishTimer + slotId);
                    var building = JsonTree.Create("build_idu", slotId, "build_lv", lv + 1, "build_id", type);
                    Store.UpdatePropertySet(UpdateBuildingInfo(null, building, need_reduce_lv: false));
                    SetBuildingQueueTime(queue, Now);
                    SetBuildQueueLog(GetBuildQueueData(queue)!, queue, "BuildingAction.freeBuild2");
                }
                RemoveUnionHelp(HelpBuilding, slotId);
                FireMapBlock(slotId);
                ArrowManager.RemoveArrow();
                cb?.Invoke(reply);
                GlobalManager.instance.guideMgr?.TriggerGuide("BuildComplete", type);
                FireBuildComplete(slotId);
                UIMgr.instance.eventService.FireEvent(
                    "building_use_item", JsonTree.Create("obj", slotId, "type", UseItemTaskType, "time", Now));
                Events.FireEvent("Show_MainUI_Task_Arrow", JsonTree.Create("isShow", true));
            }, isHandleError: true);
    }

    /// <summary>
    /// Repeats the request to finish a construction after a delay. Otherwise the city would keep showing the building
    /// as unfinished.
    /// </summary>
    private void RetryFinish(string slotId, int lv, int seconds) =>
        TimerMgr.instance.SetDelayTimer(this, FinishTimer + slotId, seconds, () => RequestFinish(slotId, lv));

    private void RequestFinish(string slotId, int lv)
    {
        // Reloads the city if the slot has no queue any more, because the queue may have started another building.
        if (GetBuildQueue(slotId) == 0)
            GetMainCity();
        else
            FreeBuildBuilding(slotId, lv, 0, null);
    }

    /// <summary>Uses items that speed up the construction in a slot.</summary>
    public void AccelBuildingUpgrade(string item_id, int count, string slotId, int type, XUIEventCallback? cb) =>
        Object.GetZubItemController().UseBuildingSpeedItems(slotId, item_id, count, 1, reply =>
        {
            // The construction may have ended while the player was choosing the items.
            if (!BuildingIsInQueue(slotId))
            {
                cb?.Callback(reply);
                return;
            }
            var end = reply.GetInt("end_time");
            var level = GetBuildLvByIdu(slotId);
            var queue = GetBuildQueue(slotId);
            if (end > 0 && end - Now < Lord.vip_free_time)
            {
                FreeBuildBuilding(slotId, level, 1, _ =>
                {
                    UpdateBuildQueueData(Now, slotId);
                    cb?.Callback(reply);
                });
            }
            else
            {
                UpdateBuildQueueData(end, slotId);
                SetTiemrFreeBuilding(level, slotId, end);
                cb?.Callback(reply);
            }
            if (GetBuildQueueData(queue) is { } entry)
                SetBuildQueueLog(entry, queue, "buildUseItem");
        }, type);

    public void RemoveBuilding(string buildingType, string slotId, UIEventCallback? cb) =>
        Request("BuildingAction.agreeDelet", JsonTree.Create("build_idu", slotId, "build_id", buildingType), reply =>
        {
            Store.UpdatePropertySet(new JsonTree { ["maincity.building_list." + slotId] = null });
            RemoveUnionHelp(HelpBuilding, slotId);
            cb?.Invoke(reply);
        });

    /// <summary>Collects what the buildings in the given slots have produced.</summary>
    public void GetBuildingResource(List<int> slotIds, SceneItem? item, UIEventCallback? cb) =>
        Request("BuildingAction.win", JsonTree.Create("build_list", $"[{string.Join(",", slotIds)}]"), reply =>
        {
            Object.GetTaskController()
                .UpdateDailyProgress(TASK_SUB_TYPE.HAVREST, reply.SubTree("build_list_win").Count);
            var changes = new JsonTree { ["user_info.score"] = reply.GetSubJsonTree("money") };
            foreach (var slotId in slotIds)
                changes[BuildingMember(Text(slotId), "start_time")] = Now;
            if (item != null)
                item.m_lastGetResTime = Now;
            Store.UpdatePropertySet(changes);
            cb?.Invoke(reply);
        });

    /// <summary>Confirms a building's new star, after which the building shows its true level.</summary>
    public void DelBuildingTips(string slotId, StdCallbackFunc? cb) =>
        Request("BuildingAction.delBuildingTips", JsonTree.Create("build_idu", slotId), _ =>
        {
            Store.SetInt(BuildingMember(slotId, "tips"), 0);
            RemoveBuildStarTipFlag(int.Parse(slotId, CultureInfo.InvariantCulture));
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
    public void SetTiemrFreeBuilding(int lv, string slotId, int endTime)
    {
        if (Now >= endTime)
            ZubBridge.WithBackgroundRequests(() => FreeBuildBuilding(slotId, lv, 0, null));
        else
            TimerMgr.instance.SetEndTimeTimer(this, FinishTimer + slotId, endTime, () =>
                RequestFinish(slotId, lv));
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
        var slotId = Text(building.GetInt("build_idu"));
        foreach (var (member, value) in building)
            change_set[BuildingMember(slotId, member)] = value;
        var (level, type) = (building.GetInt("build_lv"), building.GetString("build_id"));
        if (BuildingRule.EarnsStar(type, level))
        {
            change_set[BuildingMember(slotId, "tips")] = level;
            change_set[BuildingMember(slotId, "build_lv")] = level - 1;
        }
        else if (level >= 1)
        {
            change_set[BuildingMember(slotId, "build_lv")] = need_reduce_lv ? level - 1 : level;
        }
        return change_set;
    }

    /// <summary>Copies the time when a queue's rental ends to the queue's new entry.</summary>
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
