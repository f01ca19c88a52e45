namespace Movra.Game;

// Traps are built in one batch at a time. Damaged traps are repaired in a separate batch.
public partial class ZubCityController
{
    private const string TrapPath = "wall_data.traps_list.{0}.{1}";

    /// <summary>The traps that are being built, or null.</summary>
    public JsonTree? GetTrapdata => Store.GetSubJsonTree("wall_data.train_data");

    /// <summary>Returns the number of all traps, including damaged ones.</summary>
    public int GetAllTrapSum() =>
        (Store.GetSubJsonTree("wall_data.traps_list") ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .Sum(static trap => trap.GetInt("sum") + trap.GetInt("hurt"));

    /// <summary>Returns the number of undamaged traps of a kind.</summary>
    public int GetTrapnum(string trap_id) => Store.GetInt(string.Format(TrapPath, trap_id, "sum"));

    /// <param name="quick">1 to build the traps at once for diamonds.</param>
    public void TrainTraps(int trap_num, string trap_id, UIEventCallback? cb, int quick) => StartTrapBatch(
        "BuildingAction.trainTraps", JsonTree.Create("num", trap_num, "id", trap_id, "quick", quick),
        "Maincity_193", reply =>
        {
            Object.GetTaskController().AddGrowTaskProcessValue(TASK_SUB_TYPE.Train_Trap, trap_id, trap_num);
            var batch = reply.GetSubJsonTree("train_data");
            Store.UpdatePropertySet(new JsonTree { ["wall_data.train_data"] = batch });
            // The reply doesn't contain traps that were built at once, so reload all traps.
            if (batch is null)
                UpdateWallData();
            cb?.Invoke(reply);
        });

    public void CancelTrainTraps(UIEventCallback? cb) =>
        CancelTrapBatch("BuildingAction.cancelTrainTraps", "wall_data.train_data", cb);

    /// <summary>Destroys undamaged traps.</summary>
    public void DelTraps(int trap_num, string trap_id, UIEventCallback? cb) =>
        DestroyTraps("BuildingAction.delTraps", trap_num, trap_id, "sum", cb);

    /// <summary>Destroys damaged traps.</summary>
    public void DelRepairTraps(int trap_num, string trap_id, UIEventCallback? cb) =>
        DestroyTraps("BuildingAction.delRepairTraps", trap_num, trap_id, "hurt", cb);

    /// <param name="quick">1 to repair the traps at once for diamonds.</param>
    /// <param name="traps_list">Number of traps of each kind.</param>
    public void TrapsRepair(int quick, JsonTree traps_list, UIEventCallback? cb) => StartTrapBatch(
        "BuildingAction.trapsRepair", JsonTree.Create("quick", quick, "traps_list", traps_list),
        "Maincity_186", reply =>
        {
            Store.UpdatePropertySet(new JsonTree
            {
                ["wall_data.traps_list"] = reply.GetSubJsonTree("traps_list"),
                ["wall_data.repair_data"] = reply.GetSubJsonTree("repair_data"),
            });
            cb?.Invoke(reply);
        });

    public void CancelTrapsRepair(UIEventCallback? cb) =>
        CancelTrapBatch("BuildingAction.cancelTrapsRepair", "wall_data.repair_data", cb);

    public void SetTrainDataEndTime(int endtime) =>
        Store.UpdatePropertySet(new JsonTree { ["wall_data.train_data.end_time"] = endtime });

    public void SetRepairDataEndTime(int endTime) =>
        Store.UpdatePropertySet(new JsonTree { ["wall_data.repair_data.end_time"] = endTime });

    /// <summary>Adds the traps of the finished batch to the player's undamaged traps.</summary>
    public void addTreatData()
    {
        if (Store.GetSubJsonTree("wall_data.traps_list") is null)
            return;
        var builtTraps = GetTrapdata?.GetSubJsonTree("traps_list") ?? JsonTree.Empty;
        var changes = new JsonTree { ["wall_data.train_data"] = null };
        foreach (var id in builtTraps.GetKeys())
            changes[string.Format(TrapPath, id, "sum")] = GetTrapnum(id) + builtTraps.GetInt(id);
        Store.UpdatePropertySet(changes);
    }

    /// <param name="busyError">The error code that the server returns while another batch is running. In that case, the
    /// wall and its traps are reloaded.</param>
    private void StartTrapBatch(string action, JsonTree request, string busyError, UIEventCallback onStarted) =>
        Server.Request(action, request, (_, _, status, reply) =>
        {
            if (status == "ok")
            {
                onStarted(reply);
                return;
            }
            UIMgr.instance.ShowMessage(status);
            if (status == busyError && reply.GetInt("info.end_time") > Now)
                UpdateWallData();
        }, isHandleError: true);

    private void CancelTrapBatch(string action, string path, UIEventCallback? cb) =>
        Request(action, new JsonTree(), reply =>
        {
            Store.UpdatePropertySet(new JsonTree { [path] = null });
            cb?.Invoke(reply);
        });

    private void DestroyTraps(string action, int count, string id, string countKey, UIEventCallback? cb) =>
        Request(action, JsonTree.Create("num", count, "id", id), reply =>
        {
            var path = string.Format(TrapPath, id, countKey);
            Store.UpdatePropertySet(new JsonTree { [path] = Math.Max(0, Store.GetInt(path) - count) });
            cb?.Invoke(reply);
        });
}
