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
            GlobalManager.main_actor!.GetZubCityController()!.FindBuildingById(task.target, true);
    }

    /// <param name="type">The kind of daily task.</param>
    public void JumpDailyTask(int type) => UIFunctionButton.OpenWindow("RENWU", null);
}
