namespace Movra.Game;

/// <summary>The chain of tasks that leads a new player. The server says which ones he has; how far they are is found here.</summary>
public partial class TaskController
{
    private const int GrowthTask = 3;

    private readonly Dictionary<string, TaskObj> taskMap = [];

    /// <summary>The task that the main screen recommends.</summary>
    public TaskObj? m_curTask { get; private set; }

    private PropController Store => Object.GetPropController()!;

    /// <summary>The player's tasks in the order of the chain.</summary>
    public List<TaskObj> GetGrowTaskList()
    {
        var tasks = new List<TaskObj>();
        foreach (var id in Store.GetSubJsonTree("task_data.grow_task")?.GetKeys() ?? [])
        {
            if (taskMap.TryGetValue(id, out var task))
                tasks.Add(task);
            else
                GlobalManager.LogException(new KeyNotFoundException("taskGrowConfing lose id:" + id));
        }
        tasks.Sort(static (a, b) => a.s_id.CompareTo(b.s_id));
        return tasks;
    }

    public void UpdateTask(bool init)
    {
        var guide = Object.GetGuideController()!;
        var tasks = GetGrowTaskList();
        foreach (var task in tasks)
        {
            var (done, target) = task.curParams = Progress(task);
            task.fn = done < target ? TaskObj.Running : TaskObj.Complete;
            guide.SetHandleState("task.grow." + task.m_id, task.fn == TaskObj.Complete);
        }
        if (TaskManager.instance.waitTask is { } waiting && (waiting.fn != TaskObj.Running || !tasks.Contains(waiting)))
            TaskManager.instance.waitTask = null;
        m_curTask = Recommend(tasks);
        Object.FireEvent("task_update", JsonTree.Empty);
    }

    /// <summary>Asks for the reward of a finished task.</summary>
    public void GetTaskReward(int type, string id, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("TaskAction.getTaskRewardH5", JsonTree.Create("type", type, "id", id), (_, _, _, reply) =>
        {
            UIMgr.instance.PlaySound("sound/click_finish", "Voice_Building_Task2");
            if (type == GrowthTask)
            {
                // The last task of a chain leaves none.
                if (reply.GetSubJsonTree("grow_task") is not { IsEmpty: false })
                    Store.SetSubJsonTree("task_data.grow_task", null);
                Object.GetGuideController()!.SetHandleState("task.grow." + id, false);
                GlobalManager.instance.guideMgr.TriggerGuide("TaskOver", id);
            }
            cb?.Invoke(reply);
            Object.FireEvent(CommonEventName.Show_MainUI_Task_Arrow, JsonTree.Create("isShow", true));
        });

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (id, value) in ConfigManager.GetConfig("task_growth") ?? JsonTree.Empty)
            if (value is JsonTree row)
                taskMap[id] = new TaskObj(id, row);
        foreach (var path in (ReadOnlySpan<string>)["task_data", "growth_stat", "lord.lv", "maincity.building_list", "maincity.queue"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, "TaskCtrl.UpdateTask", this, _ => UpdateTask(false));
    }

    public override void OnLateStart() => UpdateTask(true);

    private (int Done, int Target) Progress(TaskObj task)
    {
        var (done, target) = (TASK_SUB_TYPE)task.type switch
        {
            TASK_SUB_TYPE.BUILDING or TASK_SUB_TYPE.BUILDING_UPGRADE =>
                (Object.GetZubCityController()!.GetBuildNumOfLv(task.target, task.targetState), task.targetNum),
            TASK_SUB_TYPE.LORD_LV => (Store.GetInt("lord.lv"), task.targetState),
            _ => (Store.GetInt($"growth_stat.{task.type}.{task.target}"), task.targetNum),
        };
        return (Math.Min(done, target), target);
    }

    /// <summary>What can be claimed comes first, then what nobody works on yet.</summary>
    private TaskObj? Recommend(List<TaskObj> tasks)
    {
        var city = Object.GetZubCityController()!;
        return tasks.Find(static task => task.fn == TaskObj.Complete)
            ?? tasks.Find(task => !city.BuildOnUpgrade(task.target))
            ?? tasks.FirstOrDefault();
    }
}
