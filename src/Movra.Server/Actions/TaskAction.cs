using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class TaskAction : GameAction
{
    /// <summary>Rewards a finished growth task; the next of its chain takes its place.</summary>
    public void getTaskRewardH5()
    {
        var (id, tasks) = (Form.Id("id"), Player.Data.Need("task_data.grow_task"));
        if (!tasks.ContainsKey(id) || Tables["task_growth"].Tree(id) is not { } row || !IsDone(row))
            throw new Refusal("msg_impossible_check");
        Player.Gain(row["reward"]);
        Player.Gain(row["res"]);
        Player.AddLordExp(row.Number("lord_exp"));
        tasks.Remove(id);
        if (row.Text("next_id") is { Length: > 0 } next)
            tasks[next] = 1;
        Reply["task_id"] = id;
        Reply["grow_task"] = tasks.DeepClone();
    }

    private bool IsDone(JsonObject row) => Player.Buildings.Count(building =>
        building.Value.Text("build_id") == row.Text("target")
        && Player.FinishedLevel(building.Key) >= row.Int("target_state")) >= row.Int("target_num");
}
