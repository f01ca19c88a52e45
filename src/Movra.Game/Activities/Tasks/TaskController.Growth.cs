namespace Movra.Game;

// Growth tasks: their progress, their rewards, and which task to recommend.
public partial class TaskController
{
    // The values of the column "first". Leading tasks are recommended before normal ones.
    private const int Normal = 1, Leading = 2;

    /// <summary>
    /// The castle level from which recommendations can skip tasks that are in progress. Below it, the first leading
    /// task is always recommended.
    /// </summary>
    private const int MinCastleForSkipping = 3;

    private readonly Dictionary<string, TaskObj> taskMap = [];

    /// <summary>The task that the main screen recommends.</summary>
    public TaskObj? m_curTask { get; private set; }

    public TaskObj? curGrowTaskObj => m_curTask;

    public TaskObj? GetMinSortTask => GetGrowTaskList().FirstOrDefault();

    private JsonTree AssignedTasks => Store.GetSubJsonTree("task_data.grow_task") ?? JsonTree.Empty;

    private ZubCityController CityController => Object.GetZubCityController();

    public TaskObj GetTaskObj(string id) => taskMap[id];

    public int GetGrowTaskCount() => AssignedTasks.Count;

    /// <summary>Returns the player's growth tasks, sorted by their order number.</summary>
    public List<TaskObj> GetGrowTaskList() =>
        [.. AssignedTasks.GetKeys().Where(taskMap.ContainsKey).Select(GetTaskObj).OrderBy(t => t.s_id)];

    public List<TaskObj> GetGrowTaskListByKind(TASK_KIND kind) =>
        GetGrowTaskList().FindAll(task => task.kind == kind && task != m_curTask && task.fn != TaskObj.Complete);

    public List<TaskObj> GetAllCanFinishedGrowTasks() =>
        GetGrowTaskList().FindAll(task => task != m_curTask && task.fn == TaskObj.Complete);

    /// <summary>Whether a growth task has been offered or is running.</summary>
    public bool IsGrowTaskCanReceive(string taskID)
    {
        if (taskMap.TryGetValue(taskID, out var task))
            return task.fn is TaskObj.Offered or TaskObj.Running;
        GlobalManager.LogException(new KeyNotFoundException("no such growth task ##||## taskId= " + taskID));
        return false;
    }

    /// <summary>Whether the player has this task and is already constructing or researching what it asks for.</summary>
    public bool CheckTaskIsDoing(string taskId) =>
        AssignedTasks.ContainsKey(taskId) && taskMap.TryGetValue(taskId, out var task) && IsInProgress(task);

    /// <summary>Updates the progress and badges of all growth tasks, and picks the recommended task.</summary>
    public void UpdateTask(bool init)
    {
        foreach (var id in AssignedTasks.GetKeys().Where(id => !taskMap.ContainsKey(id)))
            GlobalManager.LogException(new KeyNotFoundException("taskGrowConfing lose id:" + id));
        foreach (var task in GetGrowTaskList())
        {
            var (done, target) = task.curParams = TaskManager.GetProgress(Object, task);
            task.fn = done < target ? TaskObj.Running : TaskObj.Complete;
            RedPoints.SetHandleState("task.grow." + task.m_id, task.fn == TaskObj.Complete);
        }
        m_curTask = getRecommendedTask();
        Object.FireEvent("task_update", JsonTree.Empty);
    }

    public void CheckTaskRed()
    {
        foreach (var task in GetGrowTaskList().Where(task => task.fn == TaskObj.Complete))
            RedPoints.SetHandleState("task.grow." + task.m_id, true);
    }

    /// <summary>
    /// Returns the task to recommend: normally the first leading task that is complete or can be started now.
    /// </summary>
    public TaskObj? getRecommendedTask()
    {
        var leading = GetGrowTaskList().FindAll(task => task.task.GetInt("first") == Leading);
        if (leading.Count == 0)
            return GetNormalTask();
        if (CityController.GetBuildLv(EnumBuildName.Castle) < MinCastleForSkipping)
            return leading[0];
        var busyKinds = new HashSet<TASK_KIND>();
        foreach (var task in leading)
        {
            if (task.fn == TaskObj.Complete || !busyKinds.Contains(task.kind) && !IsInProgress(task))
                return task;
            busyKinds.Add(task.kind);
        }
        return leading[0];
    }

    public TaskObj? GetNormalTask()
    {
        var normal = GetGrowTaskList().FindAll(task => task.task.GetInt("first") == Normal);
        return normal.Find(task => task.fn == TaskObj.Complete || !IsInProgress(task)) ?? normal.FirstOrDefault();
    }

    /// <summary>Claims the reward of a completed task.</summary>
    public void GetTaskReward(int type, string id, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("TaskAction.getTaskRewardH5", JsonTree.Create("type", type, "id", id),
            (_, _, _, reply) =>
            {
                UIMgr.instance.PlaySound("sound/click_finish", "Voice_Building_Task2");
                if (type == (int)TASK_TYPE.GROW_TYPE)
                {
                    // Clears the task list if the reply contains no new task, because the claimed task was the last
                    // one.
                    if (reply.GetSubJsonTree("grow_task") is not { IsEmpty: false })
                        Store.SetSubJsonTree("task_data.grow_task", null);
                    CompleteTask(reply.GetString("task_id"));
                    RedPoints.SetHandleState("task.grow." + id, false);
                }
                cb?.Invoke(reply);
                Object.FireEvent(CommonEventName.Show_MainUI_Task_Arrow, JsonTree.Create("isShow", true));
            });

    public void CompleteTask(string id)
    {
        if (taskMap.GetValueOrDefault(id) is not { getState: false } task)
            return;
        task.fn = TaskObj.Claimed;
        task.getState = true;
        Log.Info($"============ finish grow task id:{id} name:{task.name}");
        if (IsCastleTaskIn("ice_lv"))
            UIFunctionButton.OpenWindow("H3", null);
        else if (IsCastleTaskIn("quick_lv"))
            UIFunctionButton.OpenWindow("GIFT", null);
        GlobalManager.instance.guideMgr.TriggerGuide("TaskOver", id);

        bool IsCastleTaskIn(string column) =>
            task.target == EnumBuildName.Castle
                && ConfigManager.Table("kelda_rule").GetIntList(column).Contains(task.targetState);
    }

    /// <summary>Fills a task's row. Returns whether the row is highlighted.</summary>
    public static bool SetTaskData(SceneObject panel, TaskObj task)
    {
        var isLit = task.fn is TaskObj.Offered or TaskObj.Complete
            || task.fn != TaskObj.Locked && isGuiding && TaskManager.IsLevelTask(task);
        panel.FindSubObject("light")?.SetActive(isLit);
        if (panel.FindWidget<Label>("desc") is { } label)
            label.Text = (task.fn == TaskObj.Locked ? "[E76161]" : "[DECB70]") + task.desc + task.schedule;
        return isLit;
    }

    private bool IsInProgress(TaskObj task) => task.kind switch
    {
        TASK_KIND.BUILDING => CityController.IsBuilding(task.target),
        TASK_KIND.INSTITUTE => CityController.TechOnUpgrade(task.target),
        _ => false,
    };
}
