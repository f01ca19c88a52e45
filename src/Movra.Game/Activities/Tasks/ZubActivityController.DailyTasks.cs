namespace Movra.Game;

// The requests of the daily tasks.
public partial class ZubActivityController
{
    private const int MaxStaleReplies = 3, StaleReplyRetryDelay = 2, Claimed = 2;

    private int staleReplyRetriesLeft = MaxStaleReplies;

    /// <summary>Loads today's tasks, and loads them again when the next day begins.</summary>
    public void DailyTaskView(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("DailyTaskAction.TaskView", new JsonTree(), (_, _, _, reply) =>
        {
            if (this == null)
                return;
            Store.SetSubJsonTree("TaskView", reply);
            cb?.Invoke(reply);
            var secondsLeft = reply.GetInt("end_time") - TimeMgr.instance.GetTimeStamp();
            staleReplyRetriesLeft = secondsLeft < 1 ? staleReplyRetriesLeft - 1 : MaxStaleReplies;
            if (staleReplyRetriesLeft >= 0)
                TimerMgr.instance.SetDelayTimer(this, "DailyTaskView",
                    secondsLeft < 1 ? StaleReplyRetryDelay : secondsLeft,
                    () => DailyTaskView(null));
        }, showLoading: cb != null);

    public void OpenDailyTaskBox(int index, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("DailyTaskAction.openBox", JsonTree.Create("index", index), (_, _, _, reply) =>
        {
            Store.UpdatePropertySet(new JsonTree { [$"TaskView.box.{index}"] = Claimed });
            cb?.Invoke(reply);
        });

    public void GetDailyTaskReward(string index, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("DailyTaskAction.getDailyTaskReward", JsonTree.Create("index", index),
            (_, _, _, reply) =>
            {
                UIMgr.instance.PlaySound("sound/click_finish", "Voice_Building_Task2");
                AddDailyTaskData(index);
                var score = Store.GetInt("TaskView.score") + ConfigManager.Row("task_daily", index).GetInt("score");
                Store.UpdatePropertySet(
                    new JsonTree { ["TaskView.single_task." + index] = Claimed, ["TaskView.score"] = score });
                cb?.Invoke(reply);
            });

    private void WatchDailyTasks()
    {
        Listen("TaskView", CheckActiveRedPoint);
        DailyTaskView(null);
    }

    /// <summary>
    /// Adds a task's items and experience to the player's data, because the server's reply doesn't contain them.
    /// </summary>
    public void AddDailyTaskData(string taskId)
    {
        var row = ConfigManager.Row("task_daily", taskId);
        var changes = new JsonTree { ["lord.exp"] = Store.GetInt("lord.exp") + row.GetInt("lord_exp") };
        foreach (var item in JsonTree.ToID_CountArray(row.GetSubJsonTree("reward", JsonTree.Empty)))
            changes["bagView.item_list." + item.id] = Store.GetInt("bagView.item_list." + item.id) + item.count;
        Store.UpdatePropertySet(changes);
    }
}
