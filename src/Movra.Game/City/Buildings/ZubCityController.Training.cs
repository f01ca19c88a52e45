namespace Movra.Game;

// Training, promoting and dismissing soldiers. Replies don't contain the new numbers of soldiers, so the client
// calculates them.
public partial class ZubCityController
{
    private const int SevenDayTraining = 35;

    /// <summary>How a training is paid for.</summary>
    public enum TrainSoldierType
    {
        Normal = 0,
        UseDiamond = 1,
        UseTrainItem = 2,
    }

    /// <param name="time">Duration in seconds; 0 for instant training.</param>
    public void TrainSoldierBuilding(
        string soldierID, string slotId, int soldierNum, int time, TrainSoldierType trainSoldierType,
        UIEventCallback? cb)
    {
        var form = JsonTree.Create(
            "build_idu", slotId, "soldier_id", soldierID, "num_soldier", soldierNum, "time", time,
            "quick", (int)trainSoldierType);
        Request("BuildingAction.trainSoldier", form, reply =>
        {
            UpdateTaskProgress(soldierID, soldierNum);
            var path = BuildingMember(slotId, "train");
            var end = reply.GetInt("end_time");
            if (end < 1)
                AddSoldiers(JsonTree.Create("soldier_id", soldierID, "num", soldierNum), slotId, "train");
            else
                // Use the reply's times: unlike the requested time, they include buffs and speed-up items.
                Store.UpdatePropertySet(new JsonTree
                {
                    [path] = JsonTree.Create("soldier_id", soldierID, "num", soldierNum, "time", end,
                        "total_time", reply.GetInt("total_time", time)),
                });
            ShowReturnedItems(reply);
            cb?.Invoke(reply);
        });
    }

    /// <summary>Collects the trained soldiers of a barracks.</summary>
    /// <param name="type">1 to finish at once for diamonds.</param>
    /// <param name="cb">Also called if the training isn't finished yet, with "msg_code_412" as "error".</param>
    public void TrainSoldierBuildingEnd(int type, string slotId, UIEventCallback? cb) => Server.Request(
        "BuildingAction.finishTrain", JsonTree.Create("type", type, "build_idu", slotId), (_, _, status, reply) =>
        {
            if (status == "ok")
            {
                GlobalManager.instance.guideMgr?.TriggerGuide("HarvestSoldires", reply.GetString("soldier_id"));
                AddSoldiers(reply, slotId, "train");
                cb?.Invoke(reply);
                return;
            }
            UIMgr.instance.ShowMessage(status);
            if (status != "msg_code_412")
                return;
            Store.SetInt(BuildingMember(slotId, "train.time"), reply.GetInt("info.end_time"));
            cb?.Invoke(JsonTree.Create("error", status));
        }, isHandleError: true);

    /// <summary>Collects the promoted soldiers of a barracks.</summary>
    /// <param name="type">1 to finish at once for diamonds.</param>
    public void FinishSoldierUp(string slotId, int type, UIEventCallback? cb) =>
        Request("BuildingAction.finishSoldierUp", JsonTree.Create("build_idu", slotId, "type", type), reply =>
        {
            AddSoldiers(reply, slotId, "upgrade");
            cb?.Invoke(reply);
        });

    /// <summary>Shortens a training with items.</summary>
    /// <param name="type">The type of the items, which is reported to the open screens.</param>
    public void AccelTrainSoldier(string item_id, int count, string slotId, int type, UIEventCallback? cb) =>
        SpeedUpSoldiers(item_id, count, slotId, type, reply =>
        {
            SetTrainingEndTimeData(reply, slotId);
            cb?.Invoke(reply);
        });

    /// <summary>Promotes soldiers to a higher tier.</summary>
    /// <param name="quick">1 to finish at once for diamonds.</param>
    public void UpgradeSoldier(int quick, string old_soldier_id, string soldier_id, int soldier_num, string slotId,
        UIEventCallback? cb)
    {
        var form = JsonTree.Create("quick", quick, "soldier_id", old_soldier_id, "up_soldier_id", soldier_id,
            "soldier_num", soldier_num);
        Request("BuildingAction.upgradeSoldier", form, reply =>
        {
            UpdateTaskProgress(soldier_id, soldier_num);
            if (quick is 0 or 1)
                UpdateUpgradeSoldierNum(old_soldier_id, -soldier_num);
            if (quick == 0)
                Store.UpdatePropertySet(new JsonTree
                {
                    [BuildingMember(slotId, "upgrade")] = JsonTree.Create(
                        "old_soldier_id", old_soldier_id, "soldier_id", soldier_id, "num", soldier_num,
                        "time", reply.GetInt("end_time"), "total_time", reply.GetInt("total_time")),
                });
            else if (quick == 1)
                AddSoldiers(JsonTree.Create("soldier_id", soldier_id, "num", soldier_num), slotId, "upgrade");
            cb?.Invoke(reply);
        });
    }

    /// <summary>Shortens a promotion with items. Works like <see cref="AccelTrainSoldier"/>.</summary>
    public void AccelUpgradeSoldier(string item_id, int count, string slotId, int type, UIEventCallback? cb) =>
        SpeedUpSoldiers(item_id, count, slotId, type, reply =>
        {
            SetWorkEndTime(slotId, "upgrade", reply.GetInt("extra.endTime"));
            cb?.Invoke(reply);
        });

    /// <summary>Dismisses soldiers.</summary>
    /// <param name="type">1 to dismiss wounded soldiers.</param>
    public void DeleteSoldier(string soldier_id, int num_soldier, int type, UIEventCallback? cb) =>
        Request("BuildingAction.fireSoldier",
            JsonTree.Create("soldier_id", soldier_id, "num_soldier", num_soldier, "type", type), reply =>
            {
                DeleteSoldierData(reply, num_soldier);
                cb?.Invoke(reply);
            });

    /// <summary>Requests the player's soldiers.</summary>
    public void GetUserSoldider(UIEventCallback? cb) =>
        Request("UserAction.getUserSoldier", new JsonTree(), reply => cb?.Invoke(reply));

    /// <summary>Sets the soldiers' battle formation.</summary>
    public void ReqSoldierFormation(int type, UIEventCallback? cb) =>
        Request("AttackAction.setSoldierFormation", JsonTree.Create("type", type), reply =>
        {
            Store.SetInt("soldier_formation", reply.GetInt("soldier_formation"), fireEvent: false);
            cb?.Invoke(reply);
        });

    public void SetSoliderList(JsonTree soldiers) =>
        Store.UpdatePropertySet(new JsonTree { ["soldier_list"] = soldiers });

    public JsonTree? GetBuildingTrainData(string slotId) => Store.GetSubJsonTree(BuildingMember(slotId, "train"));

    /// <param name="includeReceiveSoldierAfterTraining">Whether finished training counts while its soldiers wait to be
    /// collected.</param>
    public bool IsSoldierTraining(string slotId, bool includeReceiveSoldierAfterTraining) =>
        IsWorkActive(GetBuildingTrainData(slotId), includeReceiveSoldierAfterTraining);

    /// <summary>
    /// Whether soldiers are being promoted, or wait to be collected if <paramref
    /// name="includeReceiveSoldierAfterUpgrading"/> is true.
    /// </summary>
    public bool IsSoldierUpgrading(string slotId, out JsonTree? upgradeData,
        bool includeReceiveSoldierAfterUpgrading)
    {
        upgradeData = Store.GetSubJsonTree(BuildingMember(slotId, "upgrade"));
        return IsWorkActive(upgradeData, includeReceiveSoldierAfterUpgrading);
    }

    public void SetTrainingEndTimeData(int endTime, string slotId) => SetWorkEndTime(slotId, "train", endTime);

    /// <param name="reply">Reply to the request that used speed-up items.</param>
    public void SetTrainingEndTimeData(JsonTree reply, string slotId) =>
        SetTrainingEndTimeData(reply.GetInt("extra.endTime"), slotId);

    /// <summary>Changes the number of soldiers at home by <paramref name="delta"/>.</summary>
    public void UpdateUpgradeSoldierNum(string soldier_id, int delta)
    {
        var changes = new JsonTree();
        AddSoldierChanges(changes, soldier_id, delta);
        Store.UpdatePropertySet(changes);
    }

    private static bool IsWorkActive(JsonTree? record, bool includeFinished) =>
        record is { IsEmpty: false } && (includeFinished || record.GetInt("time") > Now);

    /// <summary>Shows the items that the server gave back after an instant training.</summary>
    private static void ShowReturnedItems(JsonTree reply)
    {
        var changed = reply.GetSubJsonTreeList("syncItem");
        if (changed.Count == 0)
            return;
        var items = new JsonTree();
        foreach (var item in changed)
            if (item.GetInt("diff") is >= 0 and var count)
                items[item.GetString("itemId")] = count;
        UITaskReward.Show(items, null, 0, 0, UITaskReward.FlowType.ToMainUI, default, null, null, 0.2f);
    }

    /// <summary>
    /// Adds the soldiers in a reply to the army, and deletes the record of their training or promotion.
    /// </summary>
    private void AddSoldiers(JsonTree reply, string slotId, string workKey)
    {
        var changes = new JsonTree { [BuildingMember(slotId, workKey)] = null };
        AddSoldierChanges(changes, reply.GetString("soldier_id"), reply.GetInt("num"));
        Store.UpdatePropertySet(changes);
        SoldierkManager.CreateSoldierWalkAnim(slotId);
    }

    private void DeleteSoldierData(JsonTree reply, int count)
    {
        if (reply.GetSubJsonTree("soldier").GetFirstPair() is not { Key: var id })
            return;
        var soldiers = SoldierList.GetSubJsonTree(id, JsonTree.Empty);
        if (soldiers.GetInt("sum") < count)
            GlobalManager.LogError($"curSum < 0, data:{reply} ,count:{count} ,curSoldier:{soldiers}");
        else
            UpdateUpgradeSoldierNum(id, -count);
    }

    private void SpeedUpSoldiers(string item_id, int count, string slotId, int type, UIEventCallback cb) =>
        Object.GetZubItemController().UseSpeedItems(item_id, count, 2, slotId, "", cb, type);

    private void SetWorkEndTime(string slotId, string workKey, int endTime)
    {
        var path = BuildingMember(slotId, workKey);
        if (Store.GetSubJsonTree(path) is not { IsEmpty: false } record)
            return;
        record.SetInt("time", endTime);
        Store.UpdatePropertySet(new JsonTree { [path] = record });
    }

    private void AddSoldierChanges(JsonTree changes, string id, int delta)
    {
        var path = "soldier_list." + id;
        changes[path + ".soldier_id"] = id;
        changes[path + ".sum"] = Math.Max(0, Store.GetInt(path + ".sum") + delta);
        changes[path + ".curnum"] = Math.Max(0, Store.GetInt(path + ".curnum") + delta);
    }

    private void UpdateTaskProgress(string soldier_id, int count)
    {
        var tasks = Object.GetTaskController();
        tasks.AddGrowTaskProcessValue(TASK_SUB_TYPE.TRAINING_SOLIDER, soldier_id, count);
        tasks.UpdateDailyProgress(TASK_SUB_TYPE.TRAINING_SOLIDER, count);
        var activities = Object.GetZubActivityController();
        activities.UpdateSevenDayTaskProgress(SevenDayTraining, count, true);
        activities.UpdateThemeActivityProgress("5", count);
    }
}
