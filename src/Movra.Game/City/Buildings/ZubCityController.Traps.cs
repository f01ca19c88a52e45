namespace Movra.Game;

// Traps are made in one lot at a time, and damaged ones repaired in another.
public partial class ZubCityController
{
    private const string TrapPath = "wall_data.traps_list.{0}.{1}";

    /// <summary>The traps that are being made, or null.</summary>
    public JsonTree? GetTrapdata => Store.GetSubJsonTree("wall_data.train_data");

    /// <summary>All traps, damaged ones too.</summary>
    public int GetAllTrapSum() =>
        (Store.GetSubJsonTree("wall_data.traps_list") ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .Sum(static trap => trap.GetInt("sum") + trap.GetInt("hurt"));

    /// <summary>The traps of a kind that are fit for use.</summary>
    public int GetTrapnum(string trap_id) => Store.GetInt(string.Format(TrapPath, trap_id, "sum"));

    /// <param name="quick">1 to pay for having them at once.</param>
    public void TrainTraps(int trap_num, string trap_id, UIEventCallback? cb, int quick) => SendTrapWork(
        "BuildingAction.trainTraps", JsonTree.Create("num", trap_num, "id", trap_id, "quick", quick),
        "Maincity_193", reply =>
        {
            Object.GetTaskController().AddGrowTaskProcessValue(TASK_SUB_TYPE.Train_Trap, trap_id, trap_num);
            var work = reply.GetSubJsonTree("train_data");
            Store.UpdatePropertySet(new JsonTree { ["wall_data.train_data"] = work });
            // Traps that were made at once are in the stock already, which the reply doesn't tell.
            if (work is null)
                UpdateWallData();
            cb?.Invoke(reply);
        });

    public void CancelTrainTraps(UIEventCallback? cb) =>
        CancelTrapWork("BuildingAction.cancelTrainTraps", "wall_data.train_data", cb);

    /// <summary>Destroys traps that are fit for use.</summary>
    public void DelTraps(int trap_num, string trap_id, UIEventCallback? cb) =>
        DestroyTraps("BuildingAction.delTraps", trap_num, trap_id, "sum", cb);

    /// <summary>Destroys damaged traps.</summary>
    public void DelRepairTraps(int trap_num, string trap_id, UIEventCallback? cb) =>
        DestroyTraps("BuildingAction.delRepairTraps", trap_num, trap_id, "hurt", cb);

    /// <param name="quick">1 to pay for having them at once.</param>
    /// <param name="traps_list">How many of each kind.</param>
    public void TrapsRepair(int quick, JsonTree traps_list, UIEventCallback? cb) => SendTrapWork(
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
        CancelTrapWork("BuildingAction.cancelTrapsRepair", "wall_data.repair_data", cb);

    public void SetTrainDataEndTime(int endtime) =>
        Store.UpdatePropertySet(new JsonTree { ["wall_data.train_data.end_time"] = endtime });

    public void SetRepairDataEndTime(int endTime) =>
        Store.UpdatePropertySet(new JsonTree { ["wall_data.repair_data.end_time"] = endTime });

    /// <summary>Puts the traps that are done among the others.</summary>
    public void addTreatData()
    {
        if (Store.GetSubJsonTree("wall_data.traps_list") is null)
            return;
        var made = GetTrapdata?.GetSubJsonTree("traps_list") ?? JsonTree.Empty;
        var changes = new JsonTree { ["wall_data.train_data"] = null };
        foreach (var id in made.GetKeys())
            changes[string.Format(TrapPath, id, "sum")] = GetTrapnum(id) + made.GetInt(id);
        Store.UpdatePropertySet(changes);
    }

    /// <param name="busy">The code for work that is still running, which the client then takes over from the
    /// server.</param>
    private void SendTrapWork(string action, JsonTree request, string busy, UIEventCallback begun) =>
        Server.Request(action, request, (_, _, error, reply) =>
        {
            if (error == "ok")
            {
                begun(reply);
                return;
            }
            UIMgr.instance.ShowMessage(error);
            if (error == busy && reply.GetInt("info.end_time") > Now)
                UpdateWallData();
        }, isHandleError: true);

    private void CancelTrapWork(string action, string path, UIEventCallback? cb) =>
        Request(action, new JsonTree(), reply =>
        {
            Store.UpdatePropertySet(new JsonTree { [path] = null });
            cb?.Invoke(reply);
        });

    private void DestroyTraps(string action, int count, string id, string kind, UIEventCallback? cb) =>
        Request(action, JsonTree.Create("num", count, "id", id), reply =>
        {
            var path = string.Format(TrapPath, id, kind);
            Store.UpdatePropertySet(new JsonTree { [path] = Math.Max(0, Store.GetInt(path) - count) });
            cb?.Invoke(reply);
        });
}
