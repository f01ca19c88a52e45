namespace Movra.Game;

// The two seven-day events. The client counts the progress of their tasks; the server's own counts replace it whenever
// an event is opened.
public partial class ZubActivityController
{
    public const int TaskDays = 7;

    /// <summary>The duration of an event: seven days of tasks, and two more days for claiming rewards.</summary>
    public const int activityTotalTime = 9 * SecondsPerDay;

    private const int LordLevelTask = 12, CampaignTask = 36, ArenaRankTask = 37, CastleTask = 48, PowerTask = 49;

    private readonly int[] m_seven_close_time = new int[3];

    /// <summary>
    /// Whether a task is complete. For arena ranks, lower is better. A task without a target number is complete at 1.
    /// </summary>
    public static bool IsSevenDayTaskMet(JsonTree task, int progress) =>
        task.GetString("condition").AsNumber() is var target
            && task.GetInt("task_type") == ArenaRankTask ? progress <= target : progress >= Math.Max(1, target);

    public int SevenDaySecondsLeft(int flag) => m_seven_close_time[flag] - Now;

    /// <summary>Returns the current day: 1 to 9 in the first event, 8 to 16 in the second.</summary>
    public int SevenDayToday(int flag) =>
        TaskDays * (flag - 1) + (activityTotalTime - SevenDaySecondsLeft(flag)) / SecondsPerDay + 1;

    public bool SevenDayIsOpen(int flag) =>
        flag is 1 or 2 && SevenDaySecondsLeft(flag) is >= 1 and <= activityTotalTime
            && IsUnlocked(flag == 1 ? "SEVENDAY" : "SEVENDAY2");

    public void SevenTaskView(int flag, XUIEventCallback? cb) =>
        Send("SevenTaskAction.sevenTaskView", JsonTree.Create("flag", flag), ToCallback(cb), reply =>
        {
            m_seven_close_time[flag] = Now + reply.GetInt("close_time");
            Store.SetSubJsonTree($"sevenTaskView{flag}", reply);
        });

    public void GetSevenTask(int flag, int date, string id, UIEventCallback? cb) =>
        Claim("SevenTaskAction.getSevenTask", JsonTree.Create("flag", flag, "date", date, "id", id), cb, _ =>
        {
            Increment($"sevenTaskView{flag}.score");
            Store.SetInt($"sevenTaskView{flag}.tast_get_info.{date}.{id}", 1);
        });

    public void SevenSnap(int flag, int date, string id, UIEventCallback? cb) =>
        Send("SevenTaskAction.sevenSnap", JsonTree.Create("flag", flag, "date", date, "id", id), cb, _ =>
        {
            AddRewardData(Table("payment_sevenday_buy", $"{date}").SubTree(id + ".item"));
            Increment($"sevenTaskView{flag}.snap_info.{date}.{id}");
        });

    public void OpenBox(int flag, int index, UIEventCallback? cb) =>
        Send("SevenTaskAction.openBox", JsonTree.Create("flag", flag, "index", index), cb, _ =>
        {
            AddRewardData(Table("payment_sevenday_total", $"{flag}").SubTree($"{index}.reward"));
            Store.SetInt($"sevenTaskView{flag}.box.{index}", 1);
        });

    /// <summary>Returns the tasks of a day whose rewards can be claimed.</summary>
    public IEnumerable<JsonTree> GetClaimableSevenDayTasks(int flag, int day)
    {
        var view = GetStored($"sevenTaskView{flag}");
        return Table("payment_sevenday_task", $"{day}").SubTrees()
            .Where(task => day <= SevenDayToday(flag) && view.GetInt($"tast_get_info.{day}.{task.Key}") == 0
                && view.GetInt($"task_info.{day}.{task.Key}", -1) is >= 0 and var progress
                && IsSevenDayTaskMet(task.Row, progress))
            .Select(static task => task.Row);
    }

    /// <param name="startDay">0 for the first event, 7 for the second.</param>
    public bool GetSevenDayRed(int startDay)
    {
        var flag = startDay / TaskDays + 1;
        var view = GetStored($"sevenTaskView{flag}");
        return startDay is 0 or TaskDays && SevenDayIsOpen(flag)
            && (Enumerable.Range(startDay + 1, TaskDays).Any(day => GetClaimableSevenDayTasks(flag, day).Any())
                || Table("payment_sevenday_total", $"{flag}").SubTrees()
                    .Any(box => box.Row.GetInt("point") <= view.GetInt("score") && view.GetInt("box." + box.Key) == 0));
    }

    /// <summary>
    /// Updates the progress of the open tasks of a type in both events. The number is added if <paramref
    /// name="isDelta"/> is true; otherwise it becomes the new progress.
    /// </summary>
    public void UpdateSevenDayTaskProgress(int taskType, int deltaNum, bool isDelta)
    {
        for (var flag = 1; flag <= 2; flag++)
        {
            var path = $"sevenTaskView{flag}.task_info";
            var today = SevenDayToday(flag);
            if (!SevenDayIsOpen(flag) || today > TaskDays * flag)
                continue;
            var isChanged = false;
            foreach (var (day, progress) in GetStored(path).SubTrees())
                foreach (var (id, task) in Table("payment_sevenday_task", day).SubTrees())
                    if (task.GetInt("task_type") == taskType && day.AsNumber() <= today
                        && today < day.AsNumber() + task.GetInt("duration_time") / SecondsPerDay)
                        isChanged |= ChangeTaskInfo(id, deltaNum, isDelta, progress, task);
            if (isChanged)
                Store.FirePropertyChangeEvent(path);
        }
    }

    private bool ChangeTaskInfo(string taskId, int deltaNum, bool isDelta, JsonTree curTaskInfo, JsonTree task)
    {
        var before = curTaskInfo.GetInt(taskId);
        var now = task.GetInt("task_type") != CampaignTask ? deltaNum + (isDelta ? before : 0)
            : Order(Store.GetString("dungeonView.dungeon")) >= Order(task.GetString("condition")) ? 1 : 0;
        curTaskInfo[taskId] = now;
        return now != before;

        static int Order(string level) => Table("barrier", level).GetInt("sort");
    }

    private void WatchSevenDays()
    {
        for (var flag = 1; flag <= 2; flag++)
        {
            // The login data gives the seconds that are left, not the end time.
            m_seven_close_time[flag] = Now + Store.GetInt($"sevenTaskView{flag}.close_time");
            Listen($"sevenTaskView{flag}", CheckSevenDayRedPoints);
        }
        foreach (var (path, task) in ((string, int)[])[(LordLevel, LordLevelTask), (Power, PowerTask),
            (CastleLevel, CastleTask)])
            Listen(path, () => UpdateSevenDayTaskProgress(task, Store.GetInt(path), false));
        ReloadSevenDayViews();
        DayBegan += ReloadSevenDayViews;
    }

    private void Increment(string path) => Store.SetInt(path, Store.GetInt(path) + 1);

    private void CheckSevenDayRedPoints()
    {
        RedPoints.SetHandleState("celebration.seven_day", GetSevenDayRed(0));
        RedPoints.SetHandleState("celebration.seven_day2", GetSevenDayRed(TaskDays));
    }

    /// <summary>
    /// Reloads the progress of the open events, for example after something that only the server counts.
    /// </summary>
    public void ReloadSevenDayViews()
    {
        CheckSevenDayRedPoints();
        foreach (var flag in ((int[])[1, 2]).Where(SevenDayIsOpen))
            ZubBridge.WithBackgroundRequests(() => SevenTaskView(flag, null));
    }
}
