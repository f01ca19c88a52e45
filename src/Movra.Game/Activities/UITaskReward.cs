namespace Movra.Game;

/// <summary>Shows what the player has got.</summary>
public static partial class UITaskReward
{
    /// <summary>Where the gains fly to.</summary>
    public enum FlowType
    {
        ToMainUI,
        ToPosition,
        ToTaskUI,
    }

    public static void ShowTaskGrowthReward(TaskObj task, FlowType flowType)
    {
        ShowGetRewardsFlowToTopLeft(task.reward, task.res, null);
        if (flowType == FlowType.ToMainUI && UIMain.resBar?.GetComponent<XResourceBar>() is { } bar)
            foreach (var resource in task.res.GetKeys())
                bar.StartGetResourceEffect(resource);
    }

    public static void ShowTaskDailyReward(string id)
    {
        if (ConfigManager.GetConfig("task_daily", id)?.GetSubJsonTree("reward") is { } reward)
            ShowGetRewardsFlowToTopLeft(reward, null, null);
    }
}
