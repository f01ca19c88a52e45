namespace Movra.Game;

/// <summary>The player's tasks. The server says which ones he has; how far they are is found here.</summary>
public partial class TaskController : XActorBehaviour
{
    private static readonly string[] s_counted =
        ["task_data", "growth_stat", "lord.lv", "genius", "techView.tech", "heroView.had", "highAttack", "ladyInfo",
            "lord.equip_bag"];

    /// <summary>True while a guide leads the player; the back key rests then.</summary>
    public static bool isGuiding { get; set; }

    /// <summary>The task of the main line, which this kingdom doesn't have.</summary>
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
        foreach (var (id, row) in Rows("task_growth"))
            taskMap[id] = new TaskObj(id, row);
        foreach (var path in s_counted)
            Store.SetPropertyChangeEventListener(path, this, _ => UpdateTask(false));
        foreach (var path in (ReadOnlySpan<string>)["maincity.building_list", "maincity.queue"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, "TaskCtrl.UpdateTask", this,
                _ => UpdateTask(false));
        Object.GetEventController().SetEventListener("hero_count_change", this, _ => UpdateTask(false));
        Store.SetPropertyChangeEventListener("TaskView", this, _ => UpdateDailyTask());
    }

    private static IEnumerable<(string Id, JsonTree Row)> Rows(string table)
    {
        foreach (var (id, value) in ConfigManager.GetConfig(table) ?? JsonTree.Empty)
            if (value is JsonTree row)
                yield return (id, row);
    }
}
