using System.Text.Json.Nodes;

namespace Movra.Server;

// The alliance's goals. A lord gets each reward once, however often he changes the alliance.
internal sealed partial class TaskAction
{
    private const string AlliancePower = "2";

    private JsonObject AllianceGoalsTaken => Player.ServerData.GetOrAdd("alliance_goals");

    /// <summary>What isn't power is counted under "goals" in the alliance's data.</summary>
    private JsonObject AllianceProgress
    {
        get
        {
            var progress = Player.Alliance?.Data["goals"]?.DeepClone().AsObject() ?? [];
            progress[AlliancePower] = Player.Alliance?.Members.Sum(member => member.Power) ?? 0;
            return progress;
        }
    }

    public void groupGrowthTaskView() =>
        (Reply["task_get"], Reply["task_state"]) = (AllianceGoalsTaken.DeepClone(), AllianceProgress);

    public void getGroupGrowthTask()
    {
        var id = Form.Id("id");
        if (Tables["union_task_growth"][id] is not { } row || AllianceGoalsTaken.ContainsKey(id)
            || AllianceProgress.Long(row.Text("type")) < row.Long("target_num"))
            throw RefusalException.Impossible();
        AllianceGoalsTaken[id] = 1;
        Player.Gain(row["reward"]);
    }
}
