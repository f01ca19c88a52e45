namespace Movra.Game;

// The older task system: one task of each type, with rules for when it is open. Current servers don't send these tasks.
public partial class TaskController
{
    private const string MonthCard = "1800", SuperMonthCard = "2100";

    /// <summary>The older tasks by type.</summary>
    internal JsonTree? m_tasks { get; set; }

    /// <summary>
    /// Whether a task is open at the given time. Weekdays are counted from 1 (Monday) and change at the reset hour.
    /// </summary>
    public static bool IsLogicRightWeekDay(List<int> openWeekdays, DateTime now, int reset_hour) =>
        openWeekdays.Contains(((int)now.AddHours(-reset_hour).DayOfWeek + 6) % 7 + 1);

    public static bool IsRightWeekDay(JsonTree task_cfg) =>
        task_cfg.GetIntList("open_week_day") is not { Count: > 0 } days
            || IsLogicRightWeekDay(days, TimeMgr.instance.GetServerLocalTime(),
                ConfigManager.misc.GetInt("task_reset_time"));

    /// <summary>Whether a task is shown at this hour. Tasks appear an hour before they open.</summary>
    public static bool IsRightShowTime(JsonTree task_cfg) => IsWithinHours(task_cfg, 1);

    /// <summary>Whether a task is open at this hour.</summary>
    public static bool IsRightTime(JsonTree task_cfg) => IsWithinHours(task_cfg, 0);

    /// <summary>Whether a task can be claimed at least once more. Types without a limit always can.</summary>
    public static bool IsAvailTimesEnough(JsonTree task) =>
        (ConfigManager.GetConfig("task_type", task.GetString("type"))?.GetInt("max_avail_times") ?? 0) == 0
            || task.GetInt("avail_times") > 0;

    /// <summary>Sorts the tasks: claimable tasks come first, closed tasks last.</summary>
    public static void SortTasks(List<JsonTree> list) =>
        list.Sort(static (a, b) => GetSortValue(b).CompareTo(GetSortValue(a)));

    public static string GetLevelName(string level_id) =>
        Localization.Get(ConfigManager.GetConfig("levels", level_id)?.GetString("name") ?? "");

    public static string FormatTaskDesc(string desc, JsonTree task, JsonTree task_cfg)
    {
        var isLevelTask = task.GetString("type") is "1" or "3" or "7" or "8" or "9";
        var needed = task_cfg.GetString("target_value");
        return string.Format(
            CultureInfo.InvariantCulture, Localization.Get(desc),
            isLevelTask ? GetLevelName(task_cfg.GetString("target_id")) : needed, needed);
    }

    public JsonTree? GetTask(string type)
    {
        var task = m_tasks?.GetSubJsonTree(type);
        task?.prototype = ConfigManager.GetConfig("task_type", type);
        return task;
    }

    public bool IsBoughtMonthCard() => GetTask(MonthCard)?.GetInt("avail_times") is not (null or 0);

    public bool IsBoughtSuperMonthCard() => GetTask(SuperMonthCard)?.GetInt("avail_times") is not (null or 0);

    /// <summary>Whether the player has no active month card. Also true if he has never bought one.</summary>
    public bool IsMonthCardUsedUp() => !IsBoughtMonthCard();

    /// <summary>Whether the player has no active super month card. Also true if he has never bought one.</summary>
    public bool IsSuperMonthCardUsedUp() => !IsBoughtSuperMonthCard();

    public List<JsonTree> GetTaskShowList(TASK_CATEGORY category, string sub_category, bool isSort, bool includeClosed)
    {
        var list = (m_tasks?.GetKeys() ?? []).Select(GetTask).OfType<JsonTree>().Where(task =>
            GetTableRow(task) is { } row && !row.GetBool("need_facebook")
            && (row.GetString("task_type") != SuperMonthCard || IsBoughtMonthCard() || IsBoughtSuperMonthCard())
            && task.GetInt("category") == (int)category && (includeClosed || task.GetString("status") == "open")
            && (sub_category.Length == 0 || sub_category == task.GetString("sub_category"))
            && IsActorQualified(row) && IsRightWeekDay(row) && IsRightShowTime(row)).ToList();
        if (isSort)
            SortTasks(list);
        return list;
    }

    public List<JsonTree> GetDailyTasks() => GetTaskShowList(TASK_CATEGORY.DAILY_TASK, "1", true, true);

    public List<JsonTree> GetAchievements(string sub_category) =>
        GetTaskShowList(TASK_CATEGORY.ACHIEVEMENT, sub_category, true, false);

    public bool IsActorQualified(JsonTree task_cfg) => Store.GetInt("level") >= task_cfg.GetInt("open_level")
        && (task_cfg.GetIntList("open_vip_level_range") is not [var min, var max]
            || Object.GetMainActorController().vip_level is var vip && vip >= min && vip <= max);

    public bool IsTaskCanShow(JsonTree task) => GetOpenRow(task) is { } row && IsRightShowTime(row);

    public bool IsTaskOpen(string task_type) => GetOpenRow(GetTask(task_type)) is { } row && IsRightTime(row);

    /// <summary>
    /// Whether the task is open today and has claims left. Doesn't check whether its target is reached.
    /// </summary>
    public bool IsCanTakeRewardToday(string task_type) =>
        GetTask(task_type) is { } task && GetOpenRow(task) != null && IsAvailTimesEnough(task);

    public bool IsCanTakeReward(string task_type) =>
        IsTaskOpen(task_type) && GetTask(task_type) is { } task && IsAvailTimesEnough(task) && IsReached(task);

    /// <summary>Takes the player to where a task can be done, by running the action in its table row.</summary>
    public void GotoTask(JsonTree task, JsonTree task_cfg)
    {
        if (JsonTree.Parse(task_cfg.GetString("action_script")) is not { } action)
            return;
        if (action.GetObject("param_1") is "")
            action["param_1"] = task_cfg.GetString("target_id", "0");
        StartRoutine(Object.GetMainActorController().ExecuteActionAsync(action));
    }

    private static JsonTree? GetTableRow(JsonTree? task) =>
        task is null ? null : ConfigManager.GetConfig("task", task.GetString("cur_task"));

    private static bool IsReached(JsonTree task) => task.GetInt("value") >= GetTableRow(task)?.GetInt("target_value");

    private static int GetSortValue(JsonTree task) =>
        task.GetString("status") != "open" ? int.MinValue : IsReached(task) ? int.MaxValue : task.GetInt("show_order");

    private static bool IsWithinHours(JsonTree row, int hoursEarly) =>
        row.GetIntList("open_time") is not [var from, var to]
        || TimeMgr.instance.serverUTCTime.Hour is var hour && hour >= from - hoursEarly && hour < to;

    /// <summary>Returns a task's table row if the player can do the task today, otherwise null.</summary>
    private JsonTree? GetOpenRow(JsonTree? task) =>
        GetTableRow(task) is { } row && task!.GetString("status") != "over" && IsActorQualified(row)
        && IsRightWeekDay(row)
            ? row
            : null;
}
