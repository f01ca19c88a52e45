namespace Movra.Game;

// The task bar, which shows what the player should do next.
public partial class UIMain
{
    private const string TaskEntrance = "RENWU2";

    public void UpdateTask()
    {
        var tasks = Player.GetTaskController();
        if (m_uiState != City || !(ShowTask(tasks) || ShowDailyTask(tasks)))
            SetActive("task", false);
    }

    /// <summary>Updates the badges for task rewards, at the task bar and at the entrance to the task screen.</summary>
    public void UpdateTaskRedNum()
    {
        SetActive("task/point", IsShowRedPoint(TaskEntrance));
        UpdateButtonRedPoint(TaskEntrance, true, null);
    }

    private bool ShowTask(TaskController tasks)
    {
        if (tasks.m_curTask is not { } task)
            return false;
        ShowTaskBar(task.desc, task.schedule, task.fn == TaskObj.Complete, () =>
        {
            if (task.fn == TaskObj.Complete)
                ClaimReward(task);
            else
                TaskManager.instance.DoTask(task);
        });
        GuideActionManager.ForceAddClickRect("task_rend", xSubObject("task"));
        if (task.fn == TaskObj.Complete)
            CheckShowArrow(null);
        return true;
    }

    private bool ShowDailyTask(TaskController tasks)
    {
        if (tasks.GetRecommendedDailyTask() is not { } task)
            return false;
        var (id, done, needed) = (task.GetString("id"), task.GetInt("curNum"), task.GetInt("num"));
        var text = string.Format(CultureInfo.InvariantCulture, Localization.Get("daily_" + id),
            NumberFormat.Grouped(needed));
        ShowTaskBar(text, $"({done:N0}/{needed:N0})", done >= needed, () =>
        {
            if (done >= needed)
                Player.GetZubActivityController().GetDailyTaskReward(id, _ => UITaskReward.ShowTaskDailyReward(id));
            else
                TaskManager.instance.JumpDailyTask(task.GetInt("type"));
        });
        return true;
    }

    private void ShowTaskBar(string text, string progress, bool isDone, Action click)
    {
        if (FindChild("task") is not { } bar)
            return;
        if (FindWidget<Label>("desc") is { } label)
            label.Text = $"{text} [7C5A34]{progress}[-]";
        SetActive("task/box", isDone);
        SetActive("task/go", !isDone);
        bar.SetListener(click);
        bar.SetActive(true);
    }

    private void ClaimReward(TaskObj task)
    {
        Player.GetTaskController().GetTaskReward(task.m_taskType, task.m_id, _ =>
        {
            if (!task.reward.IsEmpty || !task.res.IsEmpty)
                UITaskReward.ShowTaskGrowthReward(task, UITaskReward.FlowType.ToMainUI);
        });
        if (FindWidget<XUIPopupController>("task") is { } popup)
            popup.Hide(_ => popup.Show(false), false);
    }
}
