using System.Text.Json.Nodes;

namespace Movra.Server;

// The alliance's goals. Players get each reward only once, even if they change alliances.
internal sealed partial class TaskAction
{
    private const string PowerGoalType = "2";

    private JsonObject ClaimedAllianceGoals => Player.ServerData.GetOrAdd("alliance_goals");

    /// <summary>
    /// The alliance's progress by goal type. Its power is the current sum of its members' power. The other values are
    /// counted over time and stored in its data.
    /// </summary>
    private JsonObject AllianceProgress
    {
        get
        {
            var progress = Player.Alliance?.Data["goals"]?.DeepClone().AsObject() ?? [];
            progress[PowerGoalType] = Player.Alliance?.Members.Sum(member => member.Power) ?? 0;
            return progress;
        }
    }

    public void groupGrowthTaskView() =>
        (Reply["task_get"], Reply["task_state"]) = (ClaimedAllianceGoals.DeepClone(), AllianceProgress);

    public void getGroupGrowthTask()
    {
        var id = Form.Id("id");
        if (Tables["union_task_growth"][id] is not { } row || ClaimedAllianceGoals.ContainsKey(id)
            || AllianceProgress.Long(row.Text("type")) < row.Long("target_num"))
            throw RefusalException.Impossible();
        ClaimedAllianceGoals[id] = 1;
        Player.Gain(row["reward"]);
    }
}
