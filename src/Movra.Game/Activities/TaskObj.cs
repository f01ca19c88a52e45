namespace Movra.Game;

/// <summary>A task of the chain that leads a player through his first weeks.</summary>
public class TaskObj(string id, JsonTree row)
{
    /// <summary>How far a task is.</summary>
    public const int Running = 2, Complete = 3;

    public string m_id { get; } = id;

    public int m_taskType => 3;

    /// <summary>Its row of the table.</summary>
    public JsonTree task { get; } = row;

    /// <summary>0 locked, 1 offered, 2 running, 3 complete, 4 rewarded.</summary>
    public int fn { get; set; }

    /// <summary>How much is done, and how much is asked for.</summary>
    public (int Done, int Target) curParams { get; set; }

    /// <summary>The slot at which it is to be done; empty while that is open.</summary>
    public string buildingIdu { get; set; } = "";

    public int type => task.GetInt("type");

    public string target => task.GetString("target");

    /// <summary>The level or rank that counts.</summary>
    public int targetState => task.GetInt("target_state");

    public int targetNum => task.GetInt("target_num");

    /// <summary>The place in the chain.</summary>
    public int s_id => task.GetInt("s_id");

    public JsonTree reward => task.GetSubJsonTree("reward", JsonTree.Empty);

    public JsonTree res => task.GetSubJsonTree("res", JsonTree.Empty);

    /// <summary>The number in its id.</summary>
    public int idNum => int.Parse(m_id.AsSpan(m_id.IndexOf('_', StringComparison.Ordinal) + 1), CultureInfo.InvariantCulture);

    public string desc => string.Format(CultureInfo.InvariantCulture, Localization.Get("task_desc_" + m_id), targetNum);

    public string schedule => $"({curParams.Done}/{curParams.Target})";
}
