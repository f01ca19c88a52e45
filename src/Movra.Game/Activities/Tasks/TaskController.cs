namespace Movra.Game;

/// <summary>
/// Manages the player's tasks. The server assigns the tasks, and the client works out their progress.
/// </summary>
public partial class TaskController : XActorBehaviour
{
    private static readonly string[] s_progressPaths =
        ["task_data", "growth_stat", "lord.lv", "genius", "techView.tech", "heroView.had", "highAttack", "ladyInfo",
            "lord.equip_bag"];

    /// <summary>Whether a tutorial is guiding the player. The back key does nothing during that time.</summary>
    public static bool isGuiding { get; set; }

    /// <summary>The player's main task. Always null, because there are no main tasks at present.</summary>
    public TaskObj? mainTaskObj => null;

    private PropController Store => Object.GetPropController();

    private GuideController RedPoints => Object.GetGuideController();

    public override void OnLateStart()
    {
        UpdateTask(true);
        CheckDailyTaskType();
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (id, row) in GetTableRows("task_growth"))
            taskMap[id] = new TaskObj(id, row);
        foreach (var path in s_progressPaths)
            Store.SetPropertyChangeEventListener(path, this, _ => UpdateTask(false));
        foreach (var path in (ReadOnlySpan<string>)["maincity.building_list", "maincity.queue"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, "TaskCtrl.UpdateTask", this,
                _ => UpdateTask(false));
        Object.GetEventController().SetEventListener("hero_count_change", this, _ => UpdateTask(false));
        Store.SetPropertyChangeEventListener("TaskView", this, _ => UpdateDailyTask());
    }

    private static IEnumerable<(string Id, JsonTree Row)> GetTableRows(string table)
    {
        foreach (var (id, value) in ConfigManager.GetConfig(table) ?? JsonTree.Empty)
            if (value is JsonTree row)
                yield return (id, row);
    }
}
