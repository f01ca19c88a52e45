using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Daily tasks count today's deeds; their points open chests.</summary>
internal sealed class DailyTasks(Player player)
{
    private const int Taken = 2;

    /// <summary>What has been taken today: "single_task", "box" and the "score".</summary>
    private JsonObject Claims
    {
        get
        {
            if (player.Own.Text("daily.day") != player.Today)
                player.Own["daily"] = new JsonObject { ["day"] = player.Today };
            return player.Own.Need("daily");
        }
    }

    public void Show(JsonObject view)
    {
        view["index_arr"] = player.Tables["task_daily"].Select(task => (task.Key, Progress(task.Value))).ToTree();
        view["single_task"] = Claims.Need("single_task").DeepClone();
        view["box"] = Claims.Need("box").DeepClone();
        view["score"] = Claims.Number("score");
        view["end_time"] = Calendar.DayStart(player.Now) + Calendar.Day;
    }

    /// <summary>Clients credit the task's items and experience themselves, but not what buffs add to that.</summary>
    /// <returns>The lord's experience without the task's own.</returns>
    public long Claim(string id)
    {
        if (player.Tables["task_daily"][id] is not { } row || Progress(row) < row.Number("num")
            || Claims.Int("single_task." + id) != 0)
            throw Refusal.Impossible();
        Claims.Set("single_task." + id, Taken);
        Claims["score"] = Claims.Number("score") + row.Number("score");
        foreach (var (item, count) in row["reward"].Amounts())
            player.ChangeSilently(item, count);
        player.AddLordExp(row.Number("lord_exp"));
        player.Untouch("lord_exp");
        return player.Data.Number("lord.exp") - row.Number("lord_exp");
    }

    public void OpenChest(string key)
    {
        if (player.Tables["task_daily_reward"][key] is not { } row || Claims.Number("score") < row.Number("score")
            || Claims.Int("box." + key) != 0)
            throw Refusal.Impossible();
        Claims.Set("box." + key, Taken);
        player.Gain(row["reward"]);
    }

    public long Progress(JsonNode? row) =>
        Math.Min(row.Number("num"), Goal.Of(player.Tables, "daily", row.Int("type")).Progress(player, player.Today));
}
