using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The two events of a player's first two weeks. Each has seven days of tasks, and two more days to claim their
/// rewards.
/// </summary>
internal sealed class SevenDays : Feature
{
    private const int Days = 7;

    public static JsonObject View(Player player, int week)
    {
        var (view, period) = (player.ServerData.CopyOf($"seven.{week}"), PeriodOf(player, week));
        (view["flag"], view["close_time"]) = (week, period.End - player.Now);
        view["reside_time"] = Math.Max(0, period.Start + Days * Calendar.SecondsPerDay - player.Now);
        foreach (var (day, id, task) in Tasks(player, week))
            view.Set($"task_info.{day}.{id}", Progress(player, week, day, id, task));
        return view;
    }

    public static void Claim(Player player, int week, int day, string id)
    {
        var (state, task) =
            (StateOf(player, week, day),
                player.Tables["payment_sevenday_task"].At($"{day}.{id}") ?? throw RefusalException.Impossible());
        state.MarkTaken($"tast_get_info.{day}.{id}", IsDone(player, week, day, id, task));
        state["score"] = state.Int("score") + 1;
        player.Gain(task["reward"]);
    }

    public static void BuyOffer(Player player, int week, int day, string id)
    {
        var offer = player.Tables["payment_sevenday_buy"].At($"{day}.{id}") ?? throw RefusalException.Impossible();
        StateOf(player, week, day).CountPurchase($"snap_info.{day}.{id}", 1, offer.Long("limit"));
        player.ChangeGoods("D", -offer.Long("price"));
        player.GainSilently(offer["item"]);
    }

    public static void OpenBox(Player player, int week, string index)
    {
        var box = player.Tables["payment_sevenday_total"].At($"{week}.{index}") ?? throw RefusalException.Impossible();
        var state = StateOf(player, week, Days * (week - 1) + 1);
        state.MarkTaken("box." + index, state.Int("score") >= box.Int("point"));
        player.GainSilently(box["reward"]);
    }

    public override void AddLoginData(Player player, JsonObject data)
    {
        for (var week = 1; week <= 2; week++)
            data[$"sevenTaskView{week}"] = View(player, week);
    }

    /// <summary>
    /// Once an event is over, sends the unclaimed rewards of its tasks, and of the chests that the points of these
    /// tasks open.
    /// </summary>
    public override void CatchUp(Player player)
    {
        for (var week = 1; week <= 2; week++)
            player.SendUnclaimed(PeriodOf(player, week), () => Unclaimed(player, week));
    }

    public override IEnumerable<long> EndTimes(Player player) => [PeriodOf(player, 1).End, PeriodOf(player, 2).End];

    /// <summary>
    /// Stores the values of goals that are measured instead of counted, such as levels. A task keeps the last value
    /// when it closes.
    /// </summary>
    public override void BeforeCommit(Transaction tx)
    {
        foreach (var player in tx.Players)
            foreach (var (path, goal) in OpenTasks(player))
                if (TaskValue(player, path, goal) is var value && value > player.ServerData.Long(path))
                {
                    player.ServerData.Set(path, value);
                    player.MarkGoalsChanged();
                }
    }

    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        OpenTasks(player)
            .Where(task => isAsked(task.Goal.Deed))
            .Select(task => ("sevenTaskView" + task.Path["seven.".Length..], TaskValue(player, task.Path, task.Goal)));

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        foreach (var (path, _) in OpenTasks(player).Where(task => task.Goal.Matches(deed, target)))
            player.ServerData.Set(path, Math.Max(0, player.ServerData.Long(path) + amount));
    }

    private static Period PeriodOf(Player player, int week) =>
        player.Tx.Calendar.Find(week == 1 ? "SEVENDAY" : "SEVENDAY2", 1, player).GetValueOrDefault();

    private static int Today(Player player) => PeriodOf(player, 1).DayAt(player.Now);

    private static JsonObject StateOf(Player player, int week, int day) =>
        !PeriodOf(player, week).Contains(player.Now) ? throw new RefusalException("msg_event_end")
        : day > Today(player) || (day - 1) / Days + 1 != week ? throw RefusalException.Impossible()
        : player.ServerData.GetOrAdd($"seven.{week}");

    private static IEnumerable<(int Day, string Id, JsonNode? Task)> Tasks(Player player, int week) =>
        from day in Enumerable.Range(Days * (week - 1) + 1, Days)
        from task in player.Tables["payment_sevenday_task"][$"{day}"].Members()
        select (day, task.Key, task.Value);

    private static bool IsDone(Player player, int week, int day, string id, JsonNode? task) =>
        Progress(player, week, day, id, task) >= Math.Max(1, task.Long("condition"));

    private static IEnumerable<JsonNode?> Unclaimed(Player player, int week)
    {
        var state = player.ServerData.Tree($"seven.{week}");
        var tasks = Tasks(player, week).Where(task => state.Int($"tast_get_info.{task.Day}.{task.Id}") == 0
            && IsDone(player, week, task.Day, task.Id, task.Task)).ToList();
        var boxes = player.Tables["payment_sevenday_total"][$"{week}"].Members().Where(box =>
            state.Int("box." + box.Key) == 0 && state.Int("score") + tasks.Count >= box.Value.Int("point"));
        return tasks.Select(static task => task.Task).Concat(boxes.Select(static box => box.Value))
            .Select(static row => row!["reward"]);
    }

    private static bool IsOpen(int today, int day, JsonNode? task) =>
        day <= today && today < day + task.Long("duration_time") / Calendar.SecondsPerDay
        && (today - 1) / Days == (day - 1) / Days;

    private static IEnumerable<(string Path, Goal Goal)> OpenTasks(Player player)
    {
        if (player.IsNpc || Today(player) is var today && today > 2 * Days)
            return [];
        var week = (today - 1) / Days + 1;
        return Tasks(player, week).Where(task => IsOpen(today, task.Day, task.Task))
            .Select(task => ($"seven.{week}.task_info.{task.Day}.{task.Id}", GoalOf(player, task.Task)));
    }

    /// <summary>Returns the goal of a task. A condition that isn't a number is the target of the deed.</summary>
    private static Goal GoalOf(Player player, JsonNode? task) =>
        Goal.Of(player.Tables, "seven", task.Int("task_type"), task.Int("condition") > 0 ? "" : task.Text("condition"));

    private static long Progress(Player player, int week, int day, string id, JsonNode? task) =>
        $"seven.{week}.task_info.{day}.{id}" is var path && IsOpen(Today(player), day, task)
            ? TaskValue(player, path, GoalOf(player, task))
            : player.ServerData.Long(path);

    /// <summary>
    /// Returns the progress of an open task. Measured goals may have risen since their value was stored.
    /// </summary>
    private static long TaskValue(Player player, string path, Goal goal) =>
        Math.Max(player.ServerData.Long(path), goal.IsMeasured ? goal.Progress(player) : 0);
}
