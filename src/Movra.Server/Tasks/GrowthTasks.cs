using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The chains of tasks in the table "task_growth". A player has one task of each chain at a time. A task with a
/// "castle" only becomes available when the castle has this level. Deeds are counted in "growth_stat", which clients
/// have too.
/// </summary>
internal sealed class GrowthTasks : Feature
{
    private const string Category = "growth";

    // Runs after the features that give the player the buildings, heroes and technologies of his starting state.
    public override int Order => 100;

    /// <summary>Claims the reward of a finished task, which is then replaced by the next of its chain.</summary>
    public static void Claim(Player player, string id)
    {
        if (!CurrentTasks(player).ContainsKey(id) || player.Tables["task_growth"].Tree(id) is not { } row
            || !IsDone(player, row))
            throw RefusalException.Impossible();
        player.Gain(row["reward"]);
        player.Gain(row["res"]);
        player.AddLordExp(row.Long("lord_exp"));
        CompleteTask(player, id);
        AddAvailableTasks(player);
    }

    public static JsonObject CurrentTasks(Player player) => player.Data.GetOrAdd("task_data.grow_task");

    /// <summary>
    /// Skips finished tasks and those for a much lower castle if the player's starting state is an advanced one.
    /// </summary>
    public override void InitializePlayer(Player player, JsonObject startingState)
    {
        var table = player.Tables["task_growth"];
        var castleLevel = startingState.Int("castle");
        if (castleLevel <= 1 || player.IsNpc)
            return;
        AddAvailableTasks(player);
        while (CurrentTasks(player).FirstOrDefault(task => IsOutgrown(table[task.Key]!.AsObject())).Key is { } id)
        {
            CompleteTask(player, id);
            AddAvailableTasks(player);
        }

        bool IsOutgrown(JsonObject row) => IsDone(player, row)
            || row.Int("castle") is > 0 and var level && level < castleLevel - 2;
    }

    public override void AddLoginData(Player player, JsonObject data)
    {
        AddAvailableTasks(player);
        data["task_data"] = player.Data["task_data"]!.DeepClone();
    }

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (deed == Deed.Build && !player.IsNpc && AddAvailableTasks(player))
            player.MarkChanged("grow_task");
        foreach (var (type, rule) in player.Tables["deeds"][Category].Members()
            .Where(rule => rule.Value.Text("deed") == deed))
        {
            var path =
                rule.Text("counter").Replace("{target}", target, StringComparison.Ordinal) is { Length: > 0 } counter
                ? $"growth_stat.{type}.{counter}"
                : $"growth_stat.{type}";
            player.Data.Set(path, player.Data.Long(path) + amount);
        }
    }

    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        from rule in player.Tables["deeds"][Category].Members()
        where rule.Value.Text("deed") is { Length: > 0 } deed && isAsked(deed)
        let path = $"growth_stat.{rule.Key}"
        from count in player.Data.At(path) is JsonObject counters
            ? counters.Amounts().Select(counter => ($"{path}.{counter.Id}", counter.Amount))
            : [(path, player.Data.Long(path))]
        select count;

    private static void CompleteTask(Player player, string id)
    {
        CurrentTasks(player).Remove(id);
        if (player.Tables["task_growth"].Text(id + ".next_id") is { Length: > 0 } next)
            player.ServerData.GetOrAdd("tasks.waiting")[next] = 1;
    }

    /// <returns>Whether the player has got a new task.</returns>
    private static bool AddAvailableTasks(Player player)
    {
        var table = player.Tables["task_growth"];
        var waiting = player.ServerData.GetOrAdd("tasks.waiting");
        var started = player.ServerData.GetOrAdd("tasks.begun");
        foreach (var (id, _) in table.Where(task => task.Value.Int("begins") == 1 && !started.ContainsKey(task.Key)))
            (started[id], waiting[id]) = (1, 1);
        var castleLevel = player.FinishedLevel(Player.CastleSlot);
        var available = waiting.Select(task => task.Key).Where(id => table.Int(id + ".castle") <= castleLevel).ToList();
        foreach (var id in available)
        {
            waiting.Remove(id);
            CurrentTasks(player)[id] = 1;
        }
        return available.Count > 0;
    }

    public static bool IsDone(Player player, JsonObject row)
    {
        var (type, target, state, count) =
            (row.Int("type"), row.Text("target"), row.Int("target_state"), row.Int("target_num"));
        var rule = player.Tables["deeds"].At($"{Category}.{type}");
        var value = player.Data.At(rule.Text("path").Replace("{target}", target, StringComparison.Ordinal));
        return rule.Text("counts") switch
        {
            "buildings" => player.Buildings.Count(building =>
                (target == "build" || building.Value.Text("build_id") == target)
                && player.FinishedLevel(building.Key) >= state) >= count,
            "entries" => value.Members().Count(entry => entry.Value.Int(rule.Text("field")) >= state) >= count,
            "hero_equipment" => player.Data.At("heroView.had").Members()
                .Sum(hero => hero.Value.At("military").Members().Count(piece => piece.Value.Text("id") != "")) >= count,
            "lord_equipment" => player.Data.At("lord.equip_on").Members()
                .Concat(player.Data.At("lord.equip_bag").Members())
                .Count(piece => player.Tables["item"].Int(piece.Value.Text("id") + ".quality") >= state) >= count,
            "study" => new Institute(player).FinishedLevel(target) >= state,
            "level" => long.TryParse(value?.ToString(), out var level)
                && level >= (state > 0 ? state : row.Int("target")),
            _ => player.Data.Long(
                rule?["counter"] == null ? $"growth_stat.{type}" : $"growth_stat.{type}.{GetCounter()}") >= count,
        };

        string GetCounter() => target.Length > 0 ? target : $"{state}";
    }
}
