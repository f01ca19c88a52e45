namespace Movra.Game;

// The two seven-day events. The client counts the progress of their tasks. Whenever an event is opened, the server's
// counts replace the client's.
public partial class ZubActivityController
{
    public const int TaskDays = 7;

    /// <summary>The duration of an event: seven days of tasks, and two more days for claiming rewards.</summary>
    public const int activityTotalTime = 9 * SecondsPerDay;

    private const int LordLevelTask = 12, CampaignTask = 36, ArenaRankTask = 37, CastleTask = 48, PowerTask = 49;

    private readonly int[] m_seven_close_time = new int[3];

    /// <summary>
    /// Whether a task is complete. For arena ranks, lower is better. A task without a target number is complete once
    /// its progress is 1.
    /// </summary>
    public static bool IsSevenDayTaskComplete(JsonTree task, int progress) =>
        task.GetString("condition").AsNumber() is var target
            && task.GetInt("task_type") == ArenaRankTask ? progress <= target : progress >= Math.Max(1, target);

    public int SevenDaySecondsLeft(int eventId) => m_seven_close_time[eventId] - Now;

    /// <summary>Returns the current day: 1 to 9 in the first event, 8 to 16 in the second.</summary>
    public int GetSevenDayEventDay(int eventId) =>
        TaskDays * (eventId - 1) + (activityTotalTime - SevenDaySecondsLeft(eventId)) / SecondsPerDay + 1;

    public bool SevenDayIsOpen(int eventId) =>
        eventId is 1 or 2 && SevenDaySecondsLeft(eventId) is >= 1 and <= activityTotalTime
            && IsUnlocked(eventId == 1 ? "SEVENDAY" : "SEVENDAY2");

    public void SevenTaskView(int eventId, XUIEventCallback? cb) =>
        Send("SevenTaskAction.sevenTaskView", JsonTree.Create("flag", eventId), ToCallback(cb), reply =>
        {
            m_seven_close_time[eventId] = Now + reply.GetInt("close_time");
            Store.SetSubJsonTree($"sevenTaskView{eventId}", reply);
        });

    /// <summary>Claims the reward of a task.</summary>
    public void GetSevenTask(int eventId, int date, string id, UIEventCallback? cb) =>
        Claim("SevenTaskAction.getSevenTask", JsonTree.Create("flag", eventId, "date", date, "id", id), cb, _ =>
        {
            Increment($"sevenTaskView{eventId}.score");
            Store.SetInt($"sevenTaskView{eventId}.tast_get_info.{date}.{id}", 1);
        });

    /// <summary>Buys one of a day's deals.</summary>
    public void SevenSnap(int eventId, int date, string id, UIEventCallback? cb) =>
        Send("SevenTaskAction.sevenSnap", JsonTree.Create("flag", eventId, "date", date, "id", id), cb, _ =>
        {
            AddRewardData(Table("payment_sevenday_buy", $"{date}").SubTree(id + ".item"));
            Increment($"sevenTaskView{eventId}.snap_info.{date}.{id}");
        });

    public void OpenBox(int eventId, int index, UIEventCallback? cb) =>
        Send("SevenTaskAction.openBox", JsonTree.Create("flag", eventId, "index", index), cb, _ =>
        {
            AddRewardData(Table("payment_sevenday_total", $"{eventId}").SubTree($"{index}.reward"));
            Store.SetInt($"sevenTaskView{eventId}.box.{index}", 1);
        });

    /// <summary>Returns the tasks of a day whose rewards can be claimed.</summary>
    public IEnumerable<JsonTree> GetClaimableSevenDayTasks(int eventId, int day)
    {
        var view = GetStored($"sevenTaskView{eventId}");
        return Table("payment_sevenday_task", $"{day}").SubTrees()
            .Where(task => day <= GetSevenDayEventDay(eventId) && view.GetInt($"tast_get_info.{day}.{task.Key}") == 0
                && view.GetInt($"task_info.{day}.{task.Key}", -1) is >= 0 and var progress
                && IsSevenDayTaskComplete(task.Row, progress))
            .Select(static task => task.Row);
    }

    /// <summary>Whether the player can claim a reward of the event.</summary>
    /// <param name="startDay">0 for the first event, 7 for the second.</param>
    public bool GetSevenDayRed(int startDay)
    {
        var eventId = startDay / TaskDays + 1;
        var view = GetStored($"sevenTaskView{eventId}");
        return startDay is 0 or TaskDays && SevenDayIsOpen(eventId)
            && (Enumerable.Range(startDay + 1, TaskDays).Any(day => GetClaimableSevenDayTasks(eventId, day).Any())
                || Table("payment_sevenday_total", $"{eventId}").SubTrees()
                    .Any(box => box.Row.GetInt("point") <= view.GetInt("score") && view.GetInt("box." + box.Key) == 0));
    }

    /// <summary>
    /// Updates the progress of all open tasks of a type in both events. Adds the number if <paramref name="isDelta"/>
    /// is true, otherwise sets it. Campaign tasks ignore the number and use the player's campaign level instead.
    /// </summary>
    public void UpdateSevenDayTaskProgress(int taskType, int number, bool isDelta)
    {
        for (var eventId = 1; eventId <= 2; eventId++)
        {
            var path = $"sevenTaskView{eventId}.task_info";
            var today = GetSevenDayEventDay(eventId);
            if (!SevenDayIsOpen(eventId) || today > TaskDays * eventId)
                continue;
            var isChanged = false;
            foreach (var (day, progress) in GetStored(path).SubTrees())
                foreach (var (id, task) in Table("payment_sevenday_task", day).SubTrees())
                    if (task.GetInt("task_type") == taskType && day.AsNumber() <= today
                        && today < day.AsNumber() + task.GetInt("duration_time") / SecondsPerDay)
                        isChanged |= UpdateTask(id, number, isDelta, progress, task);
            if (isChanged)
                Store.FirePropertyChangeEvent(path);
        }
    }

    private bool UpdateTask(string taskId, int number, bool isDelta, JsonTree dayProgress, JsonTree task)
    {
        var oldProgress = dayProgress.GetInt(taskId);
        var newProgress = task.GetInt("task_type") != CampaignTask ? number + (isDelta ? oldProgress : 0)
            : GetLevelOrder(Store.GetString("dungeonView.dungeon")) >= GetLevelOrder(task.GetString("condition"))
            ? 1 : 0;
        dayProgress[taskId] = newProgress;
        return newProgress != oldProgress;

        static int GetLevelOrder(string level) => Table("barrier", level).GetInt("sort");
    }

    private void WatchSevenDays()
    {
        for (var eventId = 1; eventId <= 2; eventId++)
        {
            // Converts the remaining seconds in the login data to an end time.
            m_seven_close_time[eventId] = Now + Store.GetInt($"sevenTaskView{eventId}.close_time");
            Listen($"sevenTaskView{eventId}", CheckSevenDayRedPoints);
        }
        foreach (var (path, taskType) in ((string, int)[])[(LordLevel, LordLevelTask), (Power, PowerTask),
            (CastleLevel, CastleTask)])
            Listen(path, () => UpdateSevenDayTaskProgress(taskType, Store.GetInt(path), false));
        ReloadSevenDayViews();
        DayBegan += ReloadSevenDayViews;
    }

    private void Increment(string path) => Store.SetInt(path, Store.GetInt(path) + 1);

    private void CheckSevenDayRedPoints()
    {
        RedPoints.SetHandleState("celebration.seven_day", GetSevenDayRed(0));
        RedPoints.SetHandleState("celebration.seven_day2", GetSevenDayRed(TaskDays));
    }

    /// <summary>Reloads the open events, because the server also counts actions that the client doesn't.</summary>
    public void ReloadSevenDayViews()
    {
        CheckSevenDayRedPoints();
        foreach (var eventId in ((int[])[1, 2]).Where(SevenDayIsOpen))
            ZubBridge.WithBackgroundRequests(() => SevenTaskView(eventId, null));
    }
}
