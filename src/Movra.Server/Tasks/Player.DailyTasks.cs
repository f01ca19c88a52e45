using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Daily tasks count today's deeds; their points open chests.</summary>
internal sealed partial class Player
{
    private const int DailyTaken = 2;

    /// <summary>What has been taken today: "single_task", "box" and the "score".</summary>
    private JsonObject DailyClaims
    {
        get
        {
            if (Own.Text("daily.day") != Today)
                Own["daily"] = new JsonObject { ["day"] = Today };
            return Own.Need("daily");
        }
    }

    public void ShowDailyTasks(JsonObject view)
    {
        view["index_arr"] = _tables["task_daily"].Select(task => (task.Key, DailyProgress(task.Value))).ToTree();
        view["single_task"] = DailyClaims.Need("single_task").DeepClone();
        view["box"] = DailyClaims.Need("box").DeepClone();
        view["score"] = DailyClaims.Number("score");
        view["end_time"] = Calendar.DayStart(_now) + Calendar.Day;
    }

    /// <summary>Clients credit the task's items and experience themselves, but not what buffs add to that.</summary>
    /// <returns>The lord's experience without the task's own.</returns>
    public long ClaimDailyTask(string id)
    {
        if (_tables["task_daily"][id] is not { } row || DailyProgress(row) < row.Number("num") || DailyClaims.Int("single_task." + id) != 0)
            throw Refusal.Impossible();
        DailyClaims.Set("single_task." + id, DailyTaken);
        DailyClaims["score"] = DailyClaims.Number("score") + row.Number("score");
        foreach (var (item, count) in row["reward"].Amounts())
            ChangeSilently(item, count);
        AddLordExp(row.Number("lord_exp"));
        _touched.Remove("lord_exp");
        return Data.Number("lord.exp") - row.Number("lord_exp");
    }

    public void OpenDailyChest(string key)
    {
        if (_tables["task_daily_reward"][key] is not { } row || DailyClaims.Number("score") < row.Number("score")
            || DailyClaims.Int("box." + key) != 0)
            throw Refusal.Impossible();
        DailyClaims.Set("box." + key, DailyTaken);
        Gain(row["reward"]);
    }

    public long DailyProgress(JsonNode? row) => Math.Min(row.Number("num"), Goal.Of(_tables, "daily", row.Int("type")).Progress(this, Today));
}
