using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Sends clients today's tasks and their progress.</summary>
internal sealed class DailyTasksFeature : Feature
{
    public override void AddLoginData(Player player, JsonObject data) =>
        new DailyTasks(player).FillView(data.GetOrAdd("TaskView"));

    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        player.Tables["task_daily"]
            .Where(task => isAsked(Goal.Of(player.Tables, "daily", task.Value.Int("type")).Deed))
            .Select(task => ("TaskView.index_arr." + task.Key, new DailyTasks(player).Progress(task.Value)));
}
