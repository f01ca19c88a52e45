namespace Movra.Game;

/// <summary>
/// Manages the kingdom's activities. Each has goals for all players of the kingdom and runs for a few days.
/// </summary>
public class ZubKingdomActivityController : XActorBehaviour
{
    public const string Root = "kingdomActivity";

    /// <summary>The activities that are running now.</summary>
    public List<JsonTree> m_openActvityData => [.. Periods.Where(IsOpen)];

    private IEnumerable<JsonTree> Periods => Store.GetSubJsonTree(Root + ".period")?.Values.OfType<JsonTree>() ?? [];

    private PropController Store => Object.GetPropController();

    /// <summary>
    /// Returns the goals of an activity with the player's progress: "index", "hasNum" (the progress), "can" (1 if the
    /// reward can be claimed) and "status" (1 if it has been claimed).
    /// </summary>
    public List<JsonTree> GetGoals(string activityId) =>
        Store.GetSubJsonTreeList($"{Root}.userActivityData.{activityId}.index_arr");

    /// <summary>
    /// Marks an activity as seen. Until the activity's next period, its badge then only appears for rewards.
    /// </summary>
    public void MarkSeen(JsonTree activity)
    {
        ZubRedPointController.Instance.SetUidkInt(ZubRedPointController.RedPointType.kingdomActivity,
            GetPeriodKey(activity), 0);
        UpdateRed();
    }

    public void RequestKingdomActivity(UIEventCallback? cb) => Request("FeedAction.kingdomActivity", [], reply =>
    {
        Store.SetSubJsonTree(Root, reply);
        cb?.Invoke(reply);
    });

    public void ClaimKingdomReward(string activityId, int index, UIEventCallback? cb) =>
        Request("FeedAction.getKingdomReward", JsonTree.Create("activityId", activityId, "index", index), reply =>
        {
            UpdateGoal(activityId, index, ("status", 1), ("can", 0));
            Object.GetZubItemController().FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
            cb?.Invoke(reply);
        });

    public void GetActivityRankInfo(string activityId, int kid, UIEventCallback? cb) =>
        Request("RankingAction.kingdomActivityView", JsonTree.Create("activityId", activityId, "kid", kid), cb);

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()
            ?.RegisterHandler(ZubMsgNo.ACK_KINGDOM_ACTIVITY_DATA, this, OnUpdateKingdomActData);
        Store.SetPropertyChangeEventListener(Root, this, _ => UpdateRed());
        NextFrame(_ => UpdateRed());
    }

    private static bool IsOpen(JsonTree activity) => activity.GetInt("open_status") != 0
        && TimeMgr.instance.GetTimeStamp() is var now && activity.GetInt("begin_time") <= now
        && now < activity.GetInt("end_time");

    private static string GetPeriodKey(JsonTree activity) =>
        $"{activity.GetString("activity_id")}.{activity.GetInt("begin_time")}";

    private static void Request(string action, JsonTree form, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(action, form, (_, _, _, reply) => cb?.Invoke(reply));

    private void OnUpdateKingdomActData(XEvent e)
    {
        foreach (var goal in e.ps.GetSubJsonTreeList("list"))
            UpdateGoal(goal.GetString("activityId"), goal.GetInt("index"), ("hasNum", goal.GetInt("hasnum")),
                ("can", goal.GetInt("can")));
    }

    private void UpdateGoal(string activityId, int index, params ReadOnlySpan<(string Key, int Value)> fields)
    {
        var goals = GetGoals(activityId);
        if (goals.Find(goal => goal.GetInt("index") == index) is not { } changed)
            return;
        foreach (var (key, value) in fields)
            changed[key] = value;
        Store.UpdatePropertySet(new JsonTree { [$"{Root}.userActivityData.{activityId}.index_arr"] = goals });
    }

    private void UpdateRed()
    {
        // Updates the badges of all activities, not only of the running ones, so that ended activities lose theirs.
        var idsWithBadge =
            m_openActvityData.Where(activity => IsNew(activity) || HasReward(activity.GetString("activity_id")))
                .Select(static activity => activity.GetString("activity_id")).ToHashSet();
        foreach (var id in ConfigManager.GetConfig("activity_entry", "1")?.Keys ?? [])
            Object.GetGuideController().SetHandleState($"{Root}.{id}", idsWithBadge.Contains(id));
    }

    private static bool IsNew(JsonTree activity) =>
        ZubRedPointController.Instance.GetFirstClickUidkRed(ZubRedPointController.RedPointType.kingdomActivity,
            GetPeriodKey(activity));

    private bool HasReward(string id) => GetGoals(id).Exists(static goal => goal.GetInt("can") == 1);
}
