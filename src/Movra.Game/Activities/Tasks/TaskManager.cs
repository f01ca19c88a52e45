using static Movra.Game.TASK_SUB_TYPE;

namespace Movra.Game;

/// <summary>Handles a tap on a task: claims its reward, or takes the player to where the task can be done.</summary>
public sealed partial class TaskManager
{
    /// <summary>The ID of the character who talks about arena fights.</summary>
    public const int ArenaNpc = 10014;

    public static TaskManager instance => GameHost.Current.GetService<TaskManager>();

    /// <summary>The campaign level that the current task requires the player to win; empty for none.</summary>
    public static string targetDupID { get; set; } = "";

    /// <summary>
    /// The task to which the player is being taken. The screen where it can be done points to the right button and
    /// clears this property.
    /// </summary>
    public TaskObj? waitTask { get; set; }

    private static SceneObject Player => GlobalManager.main_actor!;

    private static TaskController Tasks => Player.GetTaskController();

    public static bool IsLevelTask(TaskObj task) => task.IsOfType(PASS_FB) || task.IsOfType(ENTER_DUP);

    /// <summary>
    /// Opens the dialog of a character who gives out tasks. Does nothing for the IDs -1 and 20001, which stand for
    /// nobody.
    /// </summary>
    public static void TalkTo(int npc)
    {
        if (npc is not (-1 or 20001))
            UINpcDlg.Show($"{npc}");
    }

    public void DoTask(TaskObj task)
    {
        targetDupID = IsLevelTask(task)
            && (task.fn == TaskObj.Locked || task is { fn: TaskObj.Running, isGrowth: false })
            ? task.target
            : "";
        if (task.fn == TaskObj.Complete)
            waitTask = null;
        switch (task)
        {
            case { fn: TaskObj.Offered }:
                TalkTo(task.npc_a);
                break;
            case { fn: TaskObj.Running, isGrowth: true } when CheckGrowTaskProgress(task.m_id) is var (done, target)
                && done < target:
            case { fn: TaskObj.Running, isGrowth: false } when task.IsOfType(BUILDING)
                || task.IsOfType(BUILDING_UPGRADE)
                || task.IsOfType(Collection_Res):
                JumpGrowTask(task);
                break;
            case { fn: TaskObj.Running or TaskObj.Complete, isGrowth: true }:
                Tasks.GetTaskReward(task.m_taskType, task.m_id, null);
                break;
            case { fn: TaskObj.Running } when task.IsOfType(PVP_PK) || task.IsOfType(ENTER_PVP_PK):
                TalkTo(ArenaNpc);
                break;
            case { fn: TaskObj.Complete }:
                TalkTo(task.npc_b);
                break;
        }
    }

    /// <summary>Returns the main task if this character is the one to talk to about it, otherwise null.</summary>
    public TaskObj? GetNcpCurTask(int npcId)
    {
        var task = Tasks.mainTaskObj;
        int? characterId = task?.fn switch
        {
            TaskObj.Offered or TaskObj.Running => task.npc_a,
            TaskObj.Complete => task.npc_b,
            _ => null,
        };
        return characterId == npcId ? task : null;
    }
}
