namespace Movra.Game;

// Daily tasks and their chests. The client counts progress until the server sends its own numbers.
public partial class TaskController
{
    private const int DailyClaimed = 2;
    private const int UnreachableScore = 1000;

    /// <summary>The task that leads to the shop. It is recommended last.</summary>
    private const string ShopTask = "DQ_5";

    private readonly Dictionary<int, List<string>> dailyTypeLookup = [];

    private JsonTree DailyData => Store.GetSubJsonTree("TaskView") ?? JsonTree.Empty;

    /// <summary>Groups the IDs of all daily tasks by type.</summary>
    public void CheckDailyTaskType()
    {
        dailyTypeLookup.Clear();
        foreach (var group in GetTableRows("task_daily").GroupBy(task => task.Row.GetInt("type"), task => task.Id))
            dailyTypeLookup[group.Key] = [.. group];
    }

    /// <summary>Updates the badges of the daily tasks and their chests.</summary>
    public void UpdateDailyTask()
    {
        var dailyData = DailyData;
        foreach (var (id, row) in GetTableRows("task_daily"))
            RedPoints.SetHandleState(
                "TaskView." + id,
                dailyData.GetInt("index_arr." + id) >= row.GetInt("num") && dailyData.GetInt("single_task." + id) == 0);
        if (ConfigManager.GetConfig("task_daily_reward") is null)
            Log.Error("task_daily_reward == null");
        foreach (var (key, row) in GetTableRows("task_daily_reward"))
            RedPoints.SetHandleState("TaskView.box." + key,
                dailyData.GetInt("score") >= row.GetInt("score") && dailyData.GetInt("box." + key) == 0);
    }

    public void UpdateDailyProgress(string? taskId, int deltaNum)
    {
        if (deltaNum < 1 || string.IsNullOrEmpty(taskId) || ConfigManager.GetConfig("task_daily", taskId) is not { } row
            || DailyData.GetInt("single_task." + taskId) == DailyClaimed)
            return;
        var progress = Math.Min(row.GetInt("num"), (long)DailyData.GetInt("index_arr." + taskId) + deltaNum);
        Store.SetInt("TaskView.index_arr." + taskId, (int)progress);
    }

    public void UpdateDailyProgress(TASK_SUB_TYPE taskType, int deltaNum)
    {
        if (dailyTypeLookup.GetValueOrDefault((int)taskType) is { Count: > 1 })
            Log.Error($"error:({taskType})task can not calling the current method");
        UpdateDailyProgress(GetDailyTaskId(taskType), deltaNum);
    }

    public string? GetDailyTaskId(TASK_SUB_TYPE taskType) => dailyTypeLookup.GetValueOrDefault((int)taskType)?[0];

    /// <summary>
    /// Returns the daily task to do next: its table row with "id" and "curNum" added. Returns null if there is none.
    /// </summary>
    public JsonTree? GetRecommendedDailyTask()
    {
        if (Store.GetSubJsonTree("TaskView") is not { } dailyData)
            return null;
        var (id, row) = GetTableRows("task_daily").Where(task => dailyData.GetInt("single_task." + task.Id) == 0)
            .OrderBy(task =>
                dailyData.GetInt("index_arr." + task.Id) >= task.Row.GetInt("num") ? 0 : task.Id == ShopTask ? 2 : 1)
            .FirstOrDefault();
        if (row is null)
            return null;
        var next = row.Clone();
        (next["id"], next["curNum"]) = (id, dailyData.GetInt("index_arr." + id));
        return next;
    }

    public static bool IsHadDailyRward() => false;

    /// <summary>
    /// Returns the points needed to open a chest of the older daily activity. The table lists them as pairs of a player
    /// level and the points from that level on.
    /// </summary>
    public int GetBoxNeedScore(int box_id) =>
        (ConfigManager.GetConfig("daily_active_reward", $"{box_id}")?.GetIntList("score") ?? []).Chunk(2)
            .TakeWhile(pair => pair[0] <= Store.GetInt("level")).Select(pair => pair[^1])
            .LastOrDefault(UnreachableScore);

    /// <summary>Whether a chest of the older daily activity can be opened now.</summary>
    public bool DailyIsBoxOpened(int index, int score) => score >= GetBoxNeedScore(index) && !DailyBoxStatus(index);

    /// <summary>Whether a chest of the older daily activity has been opened.</summary>
    public bool DailyBoxStatus(int index) => Store.GetBool($"daily_active.box.{index}.status");

    public static int DailyBoxNeedScore(int index) =>
        ConfigManager.GetConfig("daily_active_reward", $"{index}")?.GetInt("score") ?? 0;
}
