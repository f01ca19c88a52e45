using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Daily tasks count what the player does today. Their points open reward chests.</summary>
internal sealed class DailyTasks(Player player)
{
    private const int Claimed = 2;

    /// <summary>
    /// What the player has claimed today: tasks ("single_task") and chests ("box"). "score" contains the points of the
    /// claimed tasks.
    /// </summary>
    private JsonObject Claims => player.ServerData.GetOrAdd("daily");

    /// <summary>
    /// Called when a player is loaded. On a new day, sends him the unclaimed rewards of the last day on which he
    /// played, and resets his claims.
    /// </summary>
    public void CatchUp()
    {
        var day = player.ServerData.Text("daily.day");
        if (player.IsNpc || day == player.Today)
            return;
        if (day != "")
            SendUnclaimed(player.ServerData.GetOrAdd("daily"), day);
        player.ServerData["daily"] = new JsonObject { ["day"] = player.Today };
    }

    public void FillView(JsonObject view)
    {
        view["index_arr"] = player.Tables["task_daily"].Select(task => (task.Key, Progress(task.Value))).ToTree();
        view["single_task"] = Claims.GetOrAdd("single_task").DeepClone();
        view["box"] = Claims.GetOrAdd("box").DeepClone();
        view["score"] = Claims.Long("score");
        view["end_time"] = Calendar.DayStart(player.Now) + Calendar.SecondsPerDay;
    }

    /// <summary>
    /// Claims a task's reward. Clients add the items and the task's experience themselves, but not the additional
    /// experience from buffs.
    /// </summary>
    /// <returns>The lord's total experience without the task's reward, which the client adds itself.</returns>
    public long Claim(string id)
    {
        if (player.Tables["task_daily"][id] is not { } row || Progress(row) < row.Long("num")
            || Claims.Int("single_task." + id) != 0)
            throw RefusalException.Impossible();
        Claims.Set("single_task." + id, Claimed);
        Claims["score"] = Claims.Long("score") + row.Long("score");
        foreach (var (item, count) in row["reward"].Amounts())
            player.ChangeGoodsSilently(item, count);
        player.AddLordExp(row.Long("lord_exp"));
        player.MarkReported("lord_exp");
        return player.Data.Long("lord.exp") - row.Long("lord_exp");
    }

    public void OpenChest(string key)
    {
        if (player.Tables["task_daily_reward"][key] is not { } row || Claims.Long("score") < row.Long("score")
            || Claims.Int("box." + key) != 0)
            throw RefusalException.Impossible();
        Claims.Set("box." + key, Claimed);
        player.Gain(row["reward"]);
    }

    public long Progress(JsonNode? row) => Progress(row, player.Today);

    private long Progress(JsonNode? row, string day) =>
        Math.Min(row.Long("num"), Goal.Of(player.Tables, "daily", row.Int("type")).Progress(player, day));

    private void SendUnclaimed(JsonObject claims, string day)
    {
        var tasks = player.Tables["task_daily"].Where(task => claims.Int("single_task." + task.Key) == 0
            && Progress(task.Value, day) >= task.Value.Long("num")).Select(static task => task.Value).ToList();
        var score = claims.Long("score") + tasks.Sum(static task => task.Long("score"));
        var chests = player.Tables["task_daily_reward"].Where(chest => claims.Int("box." + chest.Key) == 0
            && chest.Value.Long("score") <= score).Select(static chest => chest.Value);
        if (EventExtensions.Sum(tasks.Concat(chests)
            .Select(static row => row!["reward"])) is not { Count: > 0 } unclaimedRewards)
            return;
        player.AddLordExp(tasks.Sum(static task => task.Long("lord_exp")));
        player.Award("letter_day_missed", unclaimedRewards);
    }
}
