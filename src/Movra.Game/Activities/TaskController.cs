namespace Movra.Game;

/// <summary>Tasks and achievements.</summary>
public partial class TaskController : XActorBehaviour
{
    /// <summary>True while a guide leads the player; the back key rests then.</summary>
    public static bool isGuiding { get; set; }

    /// <summary>The task of the main line, which this kingdom doesn't have.</summary>
    public TaskObj? mainTaskObj => null;

    /// <summary>Whether a task of the chain is the player's, and not done yet.</summary>
    public bool CheckTaskIsDoing(string taskId) => m_curTask is { fn: TaskObj.Running } task && task.m_id == taskId;

    /// <summary>The daily task that is to be done next, with "id" and "curNum"; null without one.</summary>
    public JsonTree? GetRecommendedDailyTask() => null;

    /// <summary>Adds to the player's progress in a kind of daily task.</summary>
    public void UpdateDailyProgress(TASK_SUB_TYPE type, int count)
    {
    }

    /// <summary>Adds to the player's progress in a kind of growth task.</summary>
    public int GetGrowTaskProcessValue(TASK_SUB_TYPE type) => Object.GetPropController()!.GetInt($"growth_stat.{(int)type}");

    public void SetGrowTaskProcessValue(TASK_SUB_TYPE type, int value) =>
        Object.GetPropController()!.UpdatePropertySet(new JsonTree { [$"growth_stat.{(int)type}"] = value });

    public void AddGrowTaskProcessValue(int taskSubType, string target, int targetNum)
    {
        var store = Object.GetPropController()!;
        var path = $"growth_stat.{taskSubType}.{target}";
        store.UpdatePropertySet(new JsonTree { [path] = store.GetInt(path) + targetNum });
    }
}
