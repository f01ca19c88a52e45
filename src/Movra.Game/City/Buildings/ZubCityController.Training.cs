namespace Movra.Game;

// Training, promoting and dismissing soldiers. Replies don't hold the new counts: the client keeps them itself.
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

    /// <param name="time">The seconds that it takes; 0 for what is done at once.</param>
    public void TrainSoldierBuilding(
        string soldierID, string build_idu, int soldierNum, int time, TrainSoldierType trainSoldierType,
        UIEventCallback? cb)
    {
        var form = JsonTree.Create(
            "build_idu", build_idu, "soldier_id", soldierID, "num_soldier", soldierNum, "time", time,
            "quick", (int)trainSoldierType);
        Request("BuildingAction.trainSoldier", form, reply =>
        {
            TellTasks(soldierID, soldierNum);
            var path = BuildingMember(build_idu, "train");
            var end = reply.GetInt("end_time");
            if (end < 1)
                AddSoldiers(JsonTree.Create("soldier_id", soldierID, "num", soldierNum), build_idu, "train");
            else
                // What was asked for knows neither the buffs nor what items have covered.
                Store.UpdatePropertySet(new JsonTree
                {
                    [path] = JsonTree.Create("soldier_id", soldierID, "num", soldierNum, "time", end,
                        "total_time", reply.GetInt("total_time", time)),
                });
            ShowReturnedItems(reply);
            cb?.Invoke(reply);
        });
    }

    /// <summary>Takes trained soldiers out of their barracks.</summary>
    /// <param name="type">1 to pay for an end at once.</param>
    /// <param name="cb">Also hears "msg_code_412" as "error": they need more time.</param>
    public void TrainSoldierBuildingEnd(int type, string build_idu, UIEventCallback? cb) => Server.Request(
        "BuildingAction.finishTrain", JsonTree.Create("type", type, "build_idu", build_idu), (_, _, error, reply) =>
        {
            if (error == "ok")
            {
                GlobalManager.instance.guideMgr?.TriggerGuide("HarvestSoldires", reply.GetString("soldier_id"));
                AddSoldiers(reply, build_idu, "train");
                cb?.Invoke(reply);
                return;
            }
            UIMgr.instance.ShowMessage(error);
            if (error != "msg_code_412")
                return;
            Store.SetInt(BuildingMember(build_idu, "train.time"), reply.GetInt("info.end_time"));
            cb?.Invoke(JsonTree.Create("error", error));
        }, isHandleError: true);

    /// <summary>Takes promoted soldiers out of their barracks.</summary>
    /// <param name="type">1 to pay for an end at once.</param>
    public void FinishSoldierUp(string build_idu, int type, UIEventCallback? cb) =>
        Request("BuildingAction.finishSoldierUp", JsonTree.Create("build_idu", build_idu, "type", type), reply =>
        {
            AddSoldiers(reply, build_idu, "upgrade");
            cb?.Invoke(reply);
        });

    /// <summary>Shortens a training with items.</summary>
    /// <param name="type">The items' type, which the screens hear of.</param>
    public void AccelTrainSoldier(string item_id, int count, string build_idu, int type, UIEventCallback? cb) =>
        SpeedUpSoldiers(item_id, count, build_idu, type, reply =>
        {
            SetTrainingEndTimeData(reply, build_idu);
            cb?.Invoke(reply);
        });

    /// <summary>Makes soldiers ones of a higher type.</summary>
    /// <param name="quick">1 to pay for an end at once.</param>
    public void UpgradeSoldier(int quick, string old_soldier_id, string soldier_id, int soldier_num, string build_idu,
        UIEventCallback? cb)
    {
        var form = JsonTree.Create("quick", quick, "soldier_id", old_soldier_id, "up_soldier_id", soldier_id,
            "soldier_num", soldier_num);
        Request("BuildingAction.upgradeSoldier", form, reply =>
        {
            TellTasks(soldier_id, soldier_num);
            if (quick is 0 or 1)
                UpdateUpgradeSoldierNum(old_soldier_id, -soldier_num);
            if (quick == 0)
                Store.UpdatePropertySet(new JsonTree
                {
                    [BuildingMember(build_idu, "upgrade")] = JsonTree.Create(
                        "old_soldier_id", old_soldier_id, "soldier_id", soldier_id, "num", soldier_num,
                        "time", reply.GetInt("end_time"), "total_time", reply.GetInt("total_time")),
                });
            else if (quick == 1)
                AddSoldiers(JsonTree.Create("soldier_id", soldier_id, "num", soldier_num), build_idu, "upgrade");
            cb?.Invoke(reply);
        });
    }

    /// <summary>As <see cref="AccelTrainSoldier"/>, for a promotion.</summary>
    public void AccelUpgradeSoldier(string item_id, int count, string build_idu, int type, UIEventCallback? cb) =>
        SpeedUpSoldiers(item_id, count, build_idu, type, reply =>
        {
            SetEndOfWork(build_idu, "upgrade", reply.GetInt("extra.endTime"));
            cb?.Invoke(reply);
        });

    /// <param name="type">1 for wounded ones.</param>
    public void DeleteSoldier(string soldier_id, int num_soldier, int type, UIEventCallback? cb) =>
        Request("BuildingAction.fireSoldier",
            JsonTree.Create("soldier_id", soldier_id, "num_soldier", num_soldier, "type", type), reply =>
            {
                DeleteSoldierData(reply, num_soldier);
                cb?.Invoke(reply);
            });

    /// <summary>Fetches the soldiers anew.</summary>
    public void GetUserSoldider(UIEventCallback? cb) =>
        Request("UserAction.getUserSoldier", new JsonTree(), reply => cb?.Invoke(reply));

    /// <summary>Chooses how the soldiers stand in battle.</summary>
    public void ReqSoldierFormation(int type, UIEventCallback? cb) =>
        Request("AttackAction.setSoldierFormation", JsonTree.Create("type", type), reply =>
        {
            Store.SetInt("soldier_formation", reply.GetInt("soldier_formation"), fireEvent: false);
            cb?.Invoke(reply);
        });

    public void SetSoliderList(JsonTree soldiers) =>
        Store.UpdatePropertySet(new JsonTree { ["soldier_list"] = soldiers });

    public JsonTree? GetBuildingTrainData(string idu) => Store.GetSubJsonTree(BuildingMember(idu, "train"));

    /// <param name="includeReceiveSoldierAfterTraining">Soldiers that wait to be collected count too.</param>
    public bool IsSoldierTraining(string build_idu, bool includeReceiveSoldierAfterTraining) =>
        IsAtWork(GetBuildingTrainData(build_idu), includeReceiveSoldierAfterTraining);

    /// <summary>As <see cref="IsSoldierTraining"/>, for a promotion.</summary>
    public bool IsSoldierUpgrading(string build_idu, out JsonTree? upgradeData,
        bool includeReceiveSoldierAfterUpgrading)
    {
        upgradeData = Store.GetSubJsonTree(BuildingMember(build_idu, "upgrade"));
        return IsAtWork(upgradeData, includeReceiveSoldierAfterUpgrading);
    }

    public void SetTrainingEndTimeData(int endTime, string build_idu) => SetEndOfWork(build_idu, "train", endTime);

    /// <param name="data">The reply to the use of items.</param>
    public void SetTrainingEndTimeData(JsonTree data, string build_idu) =>
        SetTrainingEndTimeData(data.GetInt("extra.endTime"), build_idu);

    /// <summary>Soldiers at home become more or fewer.</summary>
    public void UpdateUpgradeSoldierNum(string soldier_id, int delta)
    {
        var changes = new JsonTree();
        CountSoldiers(changes, soldier_id, delta);
        Store.UpdatePropertySet(changes);
    }

    private static bool IsAtWork(JsonTree? work, bool includeFinished) =>
        work is { IsEmpty: false } && (includeFinished || work.GetInt("time") > Now);

    /// <summary>Shows the items that a training with items gave back.</summary>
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

    /// <summary>The soldiers of a reply join the army, and the work that made them is over.</summary>
    private void AddSoldiers(JsonTree reply, string build_idu, string work)
    {
        var changes = new JsonTree { [BuildingMember(build_idu, work)] = null };
        CountSoldiers(changes, reply.GetString("soldier_id"), reply.GetInt("num"));
        Store.UpdatePropertySet(changes);
        SoldierkManager.CreateSoldierWalkAnim(build_idu);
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

    private void SpeedUpSoldiers(string item_id, int count, string build_idu, int type, UIEventCallback cb) =>
        Object.GetZubItemController().UseSpeedItems(item_id, count, 2, build_idu, "", cb, type);

    private void SetEndOfWork(string build_idu, string work, int end)
    {
        var path = BuildingMember(build_idu, work);
        if (Store.GetSubJsonTree(path) is not { IsEmpty: false } record)
            return;
        record.SetInt("time", end);
        Store.UpdatePropertySet(new JsonTree { [path] = record });
    }

    private void CountSoldiers(JsonTree changes, string id, int delta)
    {
        var path = "soldier_list." + id;
        changes[path + ".soldier_id"] = id;
        changes[path + ".sum"] = Math.Max(0, Store.GetInt(path + ".sum") + delta);
        changes[path + ".curnum"] = Math.Max(0, Store.GetInt(path + ".curnum") + delta);
    }

    private void TellTasks(string soldier_id, int count)
    {
        var tasks = Object.GetTaskController();
        tasks.AddGrowTaskProcessValue(TASK_SUB_TYPE.TRAINING_SOLIDER, soldier_id, count);
        tasks.UpdateDailyProgress(TASK_SUB_TYPE.TRAINING_SOLIDER, count);
        var activities = Object.GetZubActivityController();
        activities.UpdateSevenDayTaskProgress(SevenDayTraining, count, true);
        activities.UpdateThemeActivityProgress("5", count);
    }
}
