/*
 * Draws the rows of the config table "union_task_growth" against the progress stored under
 * "groupGrowthTaskView". Show requests that progress first and opens the screen from the callback.
 * Later requests, from the poll and from building changes, pass no callback: their reply goes to
 * the store, and the listener bound in OnStart redraws the list.
 */
namespace Movra.Game;

/// <summary>
/// Lists the alliance's growth tasks: first those whose reward can be claimed, last those already claimed.
/// </summary>
public class UIUnionGrowthTask : XUnionUI
{
    protected override bool IsForMembers => true;

    public static void Show() => Union.UnionGrowthTaskView(static _ => Open("UnionGrowthTaskUI"));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw();
        Poll(static () => Union.UnionGrowthTaskView(null));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "groupGrowthTaskView");
        RedrawOnBuildingChange(static () => Union.UnionGrowthTaskView(null));
    }

    private static bool IsClaimed(string id) => Store.GetInt("groupGrowthTaskView.task_get." + id) == 1;

    /// <summary>
    /// Progress is stored per type, not per task, so tasks of one type share a counter: a value of
    /// 5 reaches targets of 3 and 5, but not 10.
    /// </summary>
    private static long GetProgress(JsonTree task) =>
        Store.GetInt64("groupGrowthTaskView.task_state." + task.GetString("type"));

    private static bool IsReached(JsonTree task) => GetProgress(task) >= task.GetInt64("target_num");

    private void Draw()
    {
        // False sorts before true, which puts claimed tasks last. The second key counts claimed
        // tasks as reached, so that they tie there and are ordered by s_id alone.
        var tasks = ConfigManager.GetConfig("union_task_growth").SubTrees().OrderBy(static task => IsClaimed(task.Key))
            .ThenByDescending(static task => IsClaimed(task.Key) || IsReached(task.Row))
            .ThenBy(static task => task.Row.GetInt("s_id")).ToList();
        if (tasks.Count == 0)
            GlobalManager.LogException(new InvalidDataException("table'union_task_growth' is null"));
        xWidget<XList>("TaskList").Refill(tasks, (line, task) => Draw(line, task.Key, task.Row));
    }

    private void Draw(SceneObject line, string id, JsonTree task)
    {
        var target = task.GetInt64("target_num");
        var isClaimed = IsClaimed(id);
        var button = line.GetWidget<Button>("btn");
        // A claimed task gets a full bar, whatever its counter says now.
        SetBar(line, "slider", isClaimed ? target : GetProgress(task), target);
        line.SetText("desc", UnionTexts.Format(task.GetString("key"), target));
        line.GetWidget<XList>("list").ShowItems(task.GetSubJsonTree("reward", JsonTree.Empty));
        button.SetTextKey(isClaimed ? "word_aReceive" : IsReached(task) ? "word_receive" : "word_goTo");
        button.SetButtonSpriteName(IsReached(task) ? "btn_lvse" : "btn_chengse");
        button.SetEnabled(!isClaimed);
        // The listener depends on IsReached alone, so it is the disabled button that keeps a
        // claimed task from requesting its reward again.
        button.SetListener(IsReached(task)
            ? () => Union.GetUnionGrowthTaskReward(id, null)
            : () => GoTo((UnionGrowthTaskType)task.GetInt("type")));
    }

    /// <summary>
    /// Types without a branch, such as UnionPower, have no screen to lead to and only close this
    /// one.
    /// </summary>
    private void GoTo(UnionGrowthTaskType type)
    {
        if (type == UnionGrowthTaskType.DemolishedUnionBuilding)
        {
            Close(UIStrongestUnion.Screen);
            UIWorldMap.Show(null);
        }
        else if (type is UnionGrowthTaskType.UnionFlagNum or UnionGrowthTaskType.UnionResMineNum)
        {
            UIUnionBuilding.Show();
        }
        CloseUI();
    }
}
