namespace Movra.Game;

// Methods that start a reward animation. Items and resources are given as counts by id.
public partial class UITaskReward
{
    /// <param name="flowToPos">The destination in desktop coordinates, for <see cref="FlowType.ToPosition"/>.</param>
    /// <param name="tweenOnFinished">Called each time an item has reached its destination.</param>
    /// <param name="cb">Called once, at the end of the animation.</param>
    /// <param name="flow_delay">The minimum number of seconds between the starts of the previous animation and this
    /// one; 0 for the default.</param>
    public static void Show(
        JsonTree? items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb, float flow_delay) =>
        Open(CreateFlow(items, resources, vipScore, lordExp, flowType, flowToPos, tweenOnFinished, cb), "flow_delay",
            flow_delay);

    public static void ShowTaskScore(
        JsonTree? items, JsonTree? resources, int taskScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb) =>
        Open(CreateFlow(items, resources, 0, lordExp, flowType, flowToPos, tweenOnFinished, cb), "taskScore",
            taskScore);

    /// <param name="flowToPosList">The destination of each item. Items beyond the end of the list fly to the first
    /// destination.</param>
    public static void ShowUnionTech(
        JsonTree? items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        List<Vector3> flowToPosList, StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb) =>
        Open(CreateFlow(items, resources, vipScore, lordExp, flowType, flowToPos, tweenOnFinished, cb),
            "flowPositionList",
            flowToPosList);

    /// <param name="targetPos">The destinations by item or resource id.</param>
    public static void ShowToTargetPos(
        JsonTree? items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb, JsonTree targetPos) =>
        Open(CreateFlow(items, resources, vipScore, lordExp, flowType, flowToPos, tweenOnFinished, cb),
            "targetPos", targetPos);

    /// <summary>Like <see cref="Show"/>, but waits until no other popup is open.</summary>
    public static void ShowInQueue(
        JsonTree? items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb) =>
        UIShowQueueMgr.instance.ShowUI(Screen,
            CreateFlow(items, resources, vipScore, lordExp, flowType, flowToPos, tweenOnFinished, cb));

    /// <param name="cb">Called each time an item has reached its destination.</param>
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

    /// <param name="reward">The chest's actual contents. If there are none, the contents in its table row are
    /// shown.</param>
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

    private static JsonTree CreateFlow(
        JsonTree? items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb) => JsonTree.Create(
            "items", items, "resources", resources, "vipScore", vipScore, "lordExp", lordExp, "flowtype", (int)flowType,
            "flowPosition", flowToPos, "tweenOnFinished", tweenOnFinished, "cb", cb);
}
