namespace Movra.Server;

/// <summary>Tells clients of today's counts.</summary>
internal sealed class DailyTasksFeature : Feature
{
    public override IEnumerable<(string Path, long Count)> Counts(Player player, Predicate<string> isAsked) =>
        player.Tables["task_daily"]
            .Where(task => isAsked(Goal.Of(player.Tables, "daily", task.Value.Int("type")).Deed))
            .Select(task => ("TaskView.index_arr." + task.Key, new DailyTasks(player).Progress(task.Value)));
}
