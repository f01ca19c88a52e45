namespace Movra.Game;

/// <summary>
/// Stores which of the city's fences are built, and shows the arrow at the button that a building task needs.
/// </summary>
public partial class BuildingController : XActorBehaviour
{
    /// <summary>
    /// Shows an arrow at a button if the player is being guided to a task about this type of building.
    /// </summary>
    /// <param name="isClearTask">Whether to stop guiding the player to the task.</param>
    public static void CheckTaskUpgradeGrowTask(SceneObject upgradeBtn, string buildingID, bool isClearTask)
    {
        if (TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.BUILDING or (int)TASK_SUB_TYPE.BUILDING_UPGRADE } task
            && task.target == buildingID)
            ArrowManager.ShowArrowAtObj(upgradeBtn, ArrowDirection.RIGHT, "", 0, null);
        if (isClearTask)
            TaskManager.instance.waitTask = null;
    }
}
