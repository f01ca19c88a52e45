namespace Movra.Game;

// Goals of the ancient realm: the rebuilding of the kingdom, the big events and the honour tasks.
public partial class WorldController
{
    private const int Claimed = 1, Finished = 5;
    private const int UpperLimitGoal = 6, LevelGoal = 8;
    private const int ClaimableAfterEnd = 2;

    public JsonTree DonateView => GetAncientData().SubTree("donateView");

    /// <summary>The current stage of the rebuilding: 1 to 3, or 4 when it is finished.</summary>
    public int RebuildingStage => DonateView.GetInt("state") + (UIAncientExplain.isFinishDonate() ? 1 : 0);

    private JsonTree EventsData => GetAncientData().SubTree("eventsView");

    private JsonTree HonorData => GetAncientData().SubTree("honorView");

    /// <summary>
    /// Returns the items that can be donated in the given stage, each with the amount of one donation; null for an
    /// unknown stage.
    /// </summary>
    public static JsonTree? GetDonateCosts(int stage) => stage is < 1 or > 3 ? null
        : ConfigManager.Table("kelda_rule")
            .GetSubJsonTree("donate_cost_" + stage switch { 1 => "res", 2 => "ghost", _ => "g" });

    public static int GetDonateTarget(int stage) =>
        ConfigManager.Row("ancient_unity", $"{stage}").GetInt("1.target_num");

    public static bool IsBigEventReached(JsonTree row, JsonTree eventData) => row.GetInt("type") switch
    {
        UpperLimitGoal => eventData.GetInt("num") <= row.GetInt("target_num"),
        LevelGoal => eventData.GetInt("lv") >= row.GetInt("target_num"),
        _ => eventData.GetInt("num") >= row.GetInt("target_num"),
    };

    /// <summary>
    /// Returns the progress to display. For a goal with an upper limit, this is 1 if the goal is met, otherwise 0.
    /// </summary>
    public static int GetBigEventProgress(JsonTree row, JsonTree eventData) => row.GetInt("type") switch
    {
        UpperLimitGoal => !eventData.IsEmpty && IsBigEventReached(row, eventData) ? 1 : 0,
        LevelGoal => eventData.GetInt("lv"),
        _ => eventData.GetInt("num"),
    };

    public static JsonTree? GetAncientTaskCfgById(string task_id)
    {
        var row = ConfigManager.GetConfig("ancient_honor_task", task_id);
        if (row is null)
            GlobalManager.LogException(new InvalidDataException("error GetAncientTaskCfg " + task_id), null);
        return row;
    }

    /// <summary>Returns the ids of the honour tasks in a group.</summary>
    public static List<string> GetAncientTaskCfgList(int task_type, int task_group) =>
        [.. GetHonorTasks(task_type).Where(task => task.Row.GetInt("task_group") == task_group)
            .Select(static task => task.Key)];

    public static List<int> GetTaskGroupsByTaskType(int task_type)
    {
        List<int> groups =
            [.. GetHonorTasks(task_type).Select(static task => task.Row.GetInt("task_group")).Distinct()];
        if (groups.Count == 0)
            Log.Error($"error list_task_group {task_type}");
        return groups;
    }

    public static void RequestAncientBigEventRank(string task_id, XUIEventCallback? cb) =>
        Request("RankingAction.ancientEventsRank", JsonTree.Create("task_id", task_id), reply => cb?.Callback(reply));

    /// <param name="type">1 for players, 2 for alliances, 3 for kingdoms.</param>
    public static void RequestHonorRank(int type, XUIEventCallback? cb) =>
        Request("RankingAction.ancientHonorRank", JsonTree.Create("type", type), reply => cb?.Callback(reply));

    public static void RequestAncientKillRank(int type, XUIEventCallback? cb) =>
        Request("RankingAction.ancientKillRank", JsonTree.Create("type", type), reply => cb?.Callback(reply));

    public void RequestAncientDonateViewData(UIEventCallback? cb) => RequestAncientData("donateView", cb);

    public void RequestAncientBigEventData(XUIEventCallback? cb) =>
        RequestAncientData("eventsView", reply => cb?.Callback(reply));

    public void RequestAncientHonorView(XUIEventCallback? cb) =>
        RequestAncientData("honorView", reply => cb?.Callback(reply));

    /// <param name="cb">Called with the server's reply. If the server refuses the donation, called with an empty tree
    /// once the donation data has been reloaded.</param>
    public void AncientDonate(int stage, string itemId, XUIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "AncientAction.donate", JsonTree.Create("state", stage, "itemId", itemId), (_, _, status, reply) =>
        {
            if (status != "ok")
            {
                Screens.ShowMessage(status);
                RequestAncientDonateViewData(_ => cb?.Callback(JsonTree.Empty));
                return;
            }
            // Stores the new progress. If the donation has completed a stage, the reply already describes the next one.
            foreach (var key in (string[])["state", "donateNum", "value", "donateLastTime", "ghost", "stateEndTime"])
                if (reply.ContainsKey(key) && !DonateView.IsEmpty)
                    DonateView.SetInt(key, reply.GetInt(key));
            UpdateAncientRed();
            cb?.Callback(reply);
        }, isHandleError: true);

    public void RequestRewardBigEvent(string task_id, XUIEventCallback? cb) =>
        ClaimAncientReward("getEventsReward", "eventsView", task_id, task_id, cb);

    public void RequestHornorReward(string task_id, XUIEventCallback? cb) =>
        ClaimAncientReward("getHonorReward", "honorView", "task_list." + task_id, task_id, cb);

    public int GetAncientTaskStartTime() => HonorData.GetInt("start_time");

    public int GetAncientTaskEndTime() => HonorData.GetInt("end_time");

    public int GetPersonalHonor() => HonorData.GetInt("person_honor");

    public int GetUnionHonor() => HonorData.GetInt("group_honor");

    public int GetKingdomHonor() => HonorData.GetInt("king_honor");

    /// <summary>Returns the state of an honour task; 1 if its reward has been claimed.</summary>
    public int GetHonorWarFn(string task_id) => HonorData.GetInt($"task_list.{task_id}.fn");

    public int GetHonorWarValue(string task_id) => HonorData.GetInt($"task_list.{task_id}.num");

    public JsonTree? GetBigEventDataByTaskId(string task_id) => EventsData.GetSubJsonTree(task_id);

    public int GetAncientBigEventEndTime() =>
        GetAncientStartTime() > 0
            && ConfigManager.Table("ancient_task").SubTrees().OrderBy(static task => task.Row.GetInt("sort"))
                .LastOrDefault().Row is { } lastEvent
            ? GetAncientStartTime() + lastEvent.GetInt("open_time") + lastEvent.GetInt("duration")
            : 0;

    /// <summary>
    /// Returns the ids of a group's tasks in display order; tasks whose reward has been claimed come last.
    /// </summary>
    public List<string> GetAncientTaskIdListBySort(int task_type, int task_group) =>
    [
        .. GetAncientTaskCfgList(task_type, task_group).OrderBy(id => GetHonorWarFn(id) == Claimed)
            .ThenBy(static id => ConfigManager.Row("ancient_honor_task", id).GetInt("sort")),
    ];

    public bool CanClaimHonorTask(string task_id) =>
        ConfigManager.Row("ancient_honor_task", task_id) is { IsEmpty: false } row && GetHonorWarFn(task_id) != Claimed
        && GetPersonalHonor() >= row.GetInt("honor") && GetHonorWarValue(task_id) >= row.GetInt("target_num")
        && (row.GetInt("status") != ClaimableAfterEnd || Now >= GetAncientTaskEndTime());

    /// <summary>
    /// Returns the honour tasks whose reward can be claimed, as a tree of task types, groups and task ids.
    /// </summary>
    public JsonTree CheckHonorTaskRedByTypeGroup()
    {
        var claimable = new JsonTree();
        foreach (var id in HonorData.SubTree("task_list").GetKeys().Where(CanClaimHonorTask))
        {
            var row = ConfigManager.Row("ancient_honor_task", id);
            claimable.SetBool($"{row.GetInt("task_type")}.{row.GetInt("task_group")}.{id}", true);
        }
        return claimable;
    }

    /// <summary>
    /// Calculates the end time of each big event from the remaining seconds that the server has sent.
    /// </summary>
    public void UpdateBigEventEndTime()
    {
        foreach (var (_, entry) in EventsData.SubTrees())
            entry["endTime"] = entry.GetInt("last_time") + Now;
    }

    public void UpdateAncientRed()
    {
        if (Object.FindGuideController() is not { } redPoints)
            return;
        var canDonate = CheckAncientZhongZhiChengChengRed();
        var hasEventReward = CheckAncientBigEventRed();
        var hasHonourReward = CheckAncientHonorWarRed();
        redPoints.SetAncientRedOpenState(GuideController.A_ZhongZhiChengCheng, canDonate);
        redPoints.SetAncientRedOpenState(GuideController.A_YuanGuDaShiJi, hasEventReward);
        redPoints.SetAncientRedOpenState(GuideController.A_RongYuZhiZhan, hasHonourReward);
        redPoints.SetAncientRedOpenState(GuideController.A_AncientWar, canDonate || hasEventReward || hasHonourReward);
        Object.GetComponent<ActivityController>()?.CheckActCalendarRed();
        // Checks again when the honour tasks end, because some of their rewards can only be claimed then.
        TimerMgr.instance.SetEndTimeTimer(this, nameof(UpdateAncientRed), GetAncientTaskEndTime(), UpdateAncientRed);
    }

    /// <summary>
    /// Whether the player could now make every kind of donation to the rebuilding, if his castle were in the realm.
    /// </summary>
    public bool CheckAncientZhongZhiChengChengRed()
    {
        var donation = DonateView;
        var stage = DonateView.GetInt("state");
        return IsOpenAncient() && Object.GetZubCityController().castleLevel >= AncientCastleLevel
            && donation.GetInt("donateNum") > 0 && donation.GetInt("value") < GetDonateTarget(stage)
            && Now <= donation.GetInt("stateEndTime") && GetDonateCosts(stage) is { } costs
            && costs.GetKeys()
                .TrueForAll(id => Object.GetZubItemController().GetAllKindsItemCount(id) >= costs.GetInt(id));
    }

    public bool CheckAncientBigEventRed() =>
        IsOpenAncient() && EventsData.SubTrees().Any(static task => task.Row.GetInt("fn") == Finished
            && ConfigManager.GetConfig("ancient_task", task.Key) is { } row && IsBigEventReached(row, task.Row));

    public bool CheckAncientHonorWarRed() => IsOpenAncient() && !CheckHonorTaskRedByTypeGroup().IsEmpty;

    private static IEnumerable<(string Key, JsonTree Row)> GetHonorTasks(int type) =>
        ConfigManager.Table("ancient_honor_task").SubTrees().Where(task => task.Row.GetInt("task_type") == type);

    private void RequestAncientData(string viewKey, UIEventCallback? cb) =>
        Request("AncientAction." + viewKey, [], reply =>
    {
        GetAncientData()?[viewKey] = reply;
        if (viewKey == "eventsView")
            UpdateBigEventEndTime();
        UpdateAncientRed();
        cb?.Invoke(reply);
    });

    private void ClaimAncientReward(string action, string viewKey, string taskPath, string taskId,
        XUIEventCallback? cb) =>
        Request("AncientAction." + action, JsonTree.Create("task_id", taskId), reply =>
        {
            GetAncientData()?.GetSubJsonTree(viewKey)?.SetInt(taskPath + ".fn", Claimed);
            UpdateAncientRed();
            Object.GetZubItemController().FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
            cb?.Callback(GetAncientData().SubTree(viewKey));
        });
}
