namespace Movra.Game;

// The ways to ask for a presentation. Items and resources are counts by id.
public partial class UITaskReward
{
    /// <param name="flowToPos">On the desktop, for <see cref="FlowType.ToPosition"/>.</param>
    /// <param name="tweenOnFinished">Runs each time an item has landed.</param>
    /// <param name="cb">Runs once, at the end.</param>
    /// <param name="flow_delay">The least seconds since the presentation before; 0 for the usual.</param>
    public static void Show(
        JsonTree? items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb, float flow_delay) =>
        Open(Flow(items, resources, vipScore, lordExp, flowType, flowToPos, tweenOnFinished, cb), "flow_delay",
            flow_delay);

    public static void ShowTaskScore(
        JsonTree? items, JsonTree? resources, int taskScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb) =>
        Open(Flow(items, resources, 0, lordExp, flowType, flowToPos, tweenOnFinished, cb), "taskScore", taskScore);

    /// <param name="flowToPosList">Where each item flies to; the first serves for those beyond its end.</param>
    public static void ShowUnionTech(
        JsonTree? items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        List<Vector3> flowToPosList, StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb) =>
        Open(Flow(items, resources, vipScore, lordExp, flowType, flowToPos, tweenOnFinished, cb), "flowPositionList",
            flowToPosList);

    /// <param name="targetPos">Destinations by item or resource.</param>
    public static void ShowToTargetPos(
        JsonTree? items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb, JsonTree targetPos) =>
        Open(Flow(items, resources, vipScore, lordExp, flowType, flowToPos, tweenOnFinished, cb),
            "targetPos", targetPos);

    /// <summary>Waits until no other popup is open.</summary>
    public static void ShowInQueue(
        JsonTree? items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb) =>
        UIShowQueueMgr.instance.ShowUI(Screen,
            Flow(items, resources, vipScore, lordExp, flowType, flowToPos, tweenOnFinished, cb));

    /// <param name="cb">Runs each time an item has landed.</param>
    public static void ShowGetRewardsFlowToPosition(JsonTree? rewards, Vector3 pos, JsonTree? res,
        StdCallbackFunc? cb) =>
            Show(rewards, res, 0, 0, FlowType.ToPosition, pos, cb, null, 0);

    public static void ShowGetRewardsFlowToTopLeft(JsonTree? rewards, JsonTree? res, StdCallbackFunc? cb) =>
        ShowGetRewardsFlowToPosition(rewards, TopLeft, res, cb);

    public static void ShowTaskGrowthReward(TaskObj task, FlowType flowtype) =>
        Show(task.reward, task.res, 0, 0, flowtype, default, null, null, 0);

    public static void ShowTaskDailyReward(string taskID)
    {
        var row = ConfigManager.Row("task_daily", taskID);
        ShowTaskScore(
            row.GetSubJsonTree("reward"), row.GetSubJsonTree("res"), row.GetInt("score"), row.GetInt("lord_exp"),
            FlowType.ToTaskUI, default, null, null);
    }

    /// <param name="reward">What the chest really held; without it, what its row says.</param>
    public static void ShowTaskDailyBoxReward(string index, JsonTree? reward)
    {
        var row = ConfigManager.Row("task_daily_reward", index);
        var items = reward is { IsEmpty: false } ? reward : row.GetSubJsonTree("reward");
        Show(items, row.GetSubJsonTree("res"), 0, 0, FlowType.ToTaskUI, default, null, null, 0);
    }

    public static void ShowStoredRewards(string payID)
    {
        var row = ConfigManager.Row("payment_pc_h5", payID);
        ShowGetRewardsFlowToTopLeft(row.GetSubJsonTree("item"),
            JsonTree.Create("D", row.GetInt("usual_giving_diamond")), null);
    }

    private static void Open(JsonTree flow, string key, object value)
    {
        flow[key] = value;
        UIMgr.instance.ShowUI(Screen, flow);
    }

    private static JsonTree Flow(
        JsonTree? items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb) => JsonTree.Create(
            "items", items, "resources", resources, "vipScore", vipScore, "lordExp", lordExp, "flowtype", (int)flowType,
            "flowPosition", flowToPos, "tweenOnFinished", tweenOnFinished, "cb", cb);
}
