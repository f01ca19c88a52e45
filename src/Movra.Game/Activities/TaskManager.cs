namespace Movra.Game;

/// <summary>Leads the player to where a task is done.</summary>
public sealed class TaskManager
{
    public static TaskManager instance => GameHost.Current.Service<TaskManager>();

    /// <summary>The task that the player is being led to.</summary>
    public TaskObj? waitTask { get; set; }

    public void DoTask(TaskObj task)
    {
        waitTask = task;
        if (task.type is (int)TASK_SUB_TYPE.BUILDING or (int)TASK_SUB_TYPE.BUILDING_UPGRADE)
            JumpToBuilding(task);
    }

    /// <param name="type">The kind of daily task.</param>
    public void JumpDailyTask(int type) => UIFunctionButton.OpenWindow("RENWU", null);

    /// <summary>Opens the building that is closest to what a task asks for, or a plot for a new one.</summary>
    private void JumpToBuilding(TaskObj task)
    {
        var city = GlobalManager.main_actor!.GetZubCityController()!;
        var type = task.target == "build" ? EnumBuildName.Castle : task.target;
        var own = city.GetBuildListInfoById(type).Where(building => building.GetInt("build_lv") < task.targetState)
            .MaxBy(building => (building.GetInt("build_lv"), city.BuildingIsInQueue(building.GetString("build_idu"))));
        if ((own?.GetString("build_idu") ?? city.FindBuild(type, true)) is not { Length: > 0 } slot)
        {
            waitTask = null;
            UIMgr.instance.ShowMessage("no_free_plot");
            return;
        }
        ZhuChengCityController.MoveToBuildIdu(slot, () =>
        {
            if (city.BuildingIsInQueue(slot))
                ArrowManager.ShowArrowByBuildIds(slot, false);
            else if (own is null)
                UIBuildBuildingInfo.Show(type, int.Parse(slot, CultureInfo.InvariantCulture));
            else
                ZubCityController.ShowBuildUpgradePanel(slot);
        });
    }
}
