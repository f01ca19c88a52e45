namespace Movra.Game;

/// <summary>Shows what the player has got.</summary>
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
        Tell(task.reward);
        Tell(task.res);
        if (flowType == FlowType.ToMainUI && UIMain.resBar?.GetComponent<XResourceBar>() is { } bar)
            foreach (var resource in task.res.GetKeys())
                bar.StartGetResourceEffect(resource);
    }

    public static void ShowTaskDailyReward(string id) => Tell(ConfigManager.GetConfig("task_daily", id)?.GetSubJsonTree("reward"));

    /// <summary>Items fly to the upper left corner.</summary>
    public static void ShowGetRewardsFlowToTopLeft(JsonTree rewards, JsonTree? res, StdCallbackFunc? cb)
    {
        Tell(rewards);
        Tell(res);
        cb?.Invoke();
    }

    private static void Tell(JsonTree? gains)
    {
        if (gains is { IsEmpty: false })
            UIMgr.instance.ShowMessage(string.Join("  ", gains.GetKeys().Select(id => $"{Localization.Get("item_name_" + id)} +{gains.GetInt(id)}")));
    }
}
