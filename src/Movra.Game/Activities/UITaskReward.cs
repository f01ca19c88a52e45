namespace Movra.Game;

/// <summary>Shows what a task has brought.</summary>
public static class UITaskReward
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
    }

    public static void ShowTaskDailyReward(string id)
    {
    }

    /// <summary>Items fly to the upper left corner.</summary>
    public static void ShowGetRewardsFlowToTopLeft(JsonTree rewards, JsonTree? res, StdCallbackFunc? cb) => cb?.Invoke();
}
