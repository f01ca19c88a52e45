namespace Movra.Game;

/// <summary>A task from one of the chains that guide new players.</summary>
public class TaskObj(string id, JsonTree row)
{
    /// <summary>The states of a task.</summary>
    public const int Locked = 0, Offered = 1, Running = 2, Complete = 3, Claimed = 4;

    private const int DialogLines = 10;

    public string m_id { get; } = id;

    public int m_taskType { get; set; } = (int)TASK_TYPE.GROW_TYPE;

    /// <summary>The task's table row.</summary>
    public JsonTree task { get; } = row;

    /// <summary>The task's state, for example <see cref="Running"/>.</summary>
    public int fn { get; set; }

    /// <summary>Whether the task's completion has been handled.</summary>
    public bool getState { get; set; }

    /// <summary>The task's progress and its target.</summary>
    public (int Done, int Target) curParams { get; set; }

    /// <summary>The id of the city slot where the task is to be done; empty if it isn't tied to one.</summary>
    public string buildingIdu { get; set; } = "";

    public bool isGrowth => m_taskType == (int)TASK_TYPE.GROW_TYPE;

    public int type => task.GetInt("type");

    public TASK_KIND kind => (TASK_KIND)task.GetInt("kind");

    public string target => task.GetString("target");

    /// <summary>The level or rank that the task requires.</summary>
    public int targetState => task.GetInt("target_state");

    public int targetNum => task.GetInt("target_num");

    public string next_id => task.GetString("next_id");

    /// <summary>The id of the task that unlocks this one.</summary>
    public string task_id => task.GetString("task_id");

    public int lord_lv => task.GetInt("lord_lv");

    /// <summary>The character who gives out the task.</summary>
    public int npc_a => task.GetInt("npc_a");

    /// <summary>The character who accepts the completed task.</summary>
    public int npc_b => task.GetInt("npc_b");

    /// <summary>The task's position in the order of all tasks.</summary>
    public int s_id => task.GetInt("s_id");

    public int lord_exp => task.GetInt("lord_exp");

    public JsonTree reward => task.GetSubJsonTree("reward", JsonTree.Empty);

    public JsonTree res => task.GetSubJsonTree("res", JsonTree.Empty);

    /// <summary>The number after the underscore in the task's ID.</summary>
    public int idNum =>
        int.Parse(m_id.AsSpan(m_id.IndexOf('_', StringComparison.Ordinal) + 1), CultureInfo.InvariantCulture);

    public string name => Localization.Get(isGrowth ? $"task_type_{type}" : "task_name_" + m_id);

    public string desc => Format("task_desc_" + m_id, targetNum);

    /// <summary>The task's state as a text in brackets. For a locked task, the text says what unlocks it.</summary>
    public string fnLang =>
        fn != Locked ? $"({Localization.Get($"task_fn_{fn}")})"
        : GlobalManager.main_actor!.GetPropController().GetInt("lord.lv") < lord_lv
            ? $"({Format("word_unlockL", lord_lv)})"
        : $"({Localization.NameValue(Localization.Get("word_unlock"), Localization.Get("task_name_" + task_id))})";

    /// <summary>The task's progress and target as a text in brackets.</summary>
    public string schedule
    {
        get
        {
            if (!isGrowth)
                return $"({curParams.Done:N0}/{targetState:N0})";
            curParams = TaskManager.instance.CheckGrowTaskProgress(m_id);
            return $"({curParams.Done:N0}/{curParams.Target:N0})";
        }
    }

    /// <summary>The dialog in which the task is given out: each line is followed by the player's answer.</summary>
    public List<string> taskGetDialog => GetDialog(1);

    public List<string> taskCompleteDialog => GetDialog(1 + DialogLines);

    public bool IsOfType(params ReadOnlySpan<TASK_SUB_TYPE> subTypes) => subTypes.Contains((TASK_SUB_TYPE)type);

    private static string Format(string key, int number) =>
        string.Format(CultureInfo.InvariantCulture, Localization.Get(key), NumberFormat.Grouped(number));

    private List<string> GetDialog(int firstLine)
    {
        var lines = new List<string>();
        for (var n = firstLine; n < firstLine + DialogLines
            && LocalizationMgr.Exists($"task_dialog_{m_id}_{n}"); n += 2)
            lines.AddRange(
                [Localization.Get($"task_dialog_{m_id}_{n}"), Localization.Get($"task_dialog_{m_id}_{n + 1}")]);
        return lines;
    }
}
