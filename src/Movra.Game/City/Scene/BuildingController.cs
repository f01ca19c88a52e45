namespace Movra.Game;

/// <summary>Knows the city's fences and the task arrows of its buildings.</summary>
public partial class BuildingController : XActorBehaviour
{
    /// <summary>
    /// Points at a button when the task that the player is being led to is about this type of building.
    /// </summary>
    /// <param name="isClearTask">The player is led no further.</param>
    public static void CheckTaskUpgradeGrowTask(SceneObject upgradeBtn, string buildingID, bool isClearTask)
    {
        if (TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.BUILDING or (int)TASK_SUB_TYPE.BUILDING_UPGRADE } task
            && task.target == buildingID)
            ArrowManager.ShowArrowAtObj(upgradeBtn, ArrowDirection.RIGHT, "", 0, null);
        if (isClearTask)
            TaskManager.instance.waitTask = null;
    }
}
