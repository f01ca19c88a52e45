namespace Movra.Game;

public partial class UITask
{
    private const int MaxRewards = 15;

    /// <summary>Returns the name of the list object for a category of tasks.</summary>
    public static string GetTypeByIndex(string index) => index switch
    {
        "-1" => "canFinished", "0" => "recommend", "1" => "building", "2" => "war", "3" => "institute",
        "4" => "challenge", "5" => "growth", "6" => "other", _ => "",
    };

    /// <summary>Claims the rewards of all completed tasks, except the recommended one.</summary>
    public void AKeyToGet()
    {
        var complete = Tasks.GetAllCanFinishedGrowTasks();
        if (complete.Count == 0)
            UIMgr.instance.ShowMessage("msg_code_906");
        foreach (var task in complete)
            Claim(task, CloseIfNothingToClaim);
    }

    private static void Claim(TaskObj task, Action onClaimed) => Tasks.GetTaskReward(task.m_taskType, task.m_id, _ =>
    {
        if (!task.reward.IsEmpty || !task.res.IsEmpty)
            UITaskReward.ShowTaskGrowthReward(task, UITaskReward.FlowType.ToTaskUI);
        onClaimed();
    });

    private static void ShowRewards(XList list, TaskObj task)
    {
        List<ID_Count> experience = task.lord_exp > 0 ? [new ID_Count("EXP_L", task.lord_exp)] : [];
        List<ID_Count> gains = [.. JsonTree.ToID_CountArray(task.res), .. experience,
            .. JsonTree.ToID_CountArray(task.reward)];
        if (gains.Count > MaxRewards)
            Log.Error("成长任务界面需要制作大于15个奖励的预制件");
        list.Resize(gains.Count);
        foreach (var (i, gain) in gains.Index())
            list[i].Object.Need<XZubViewBox>().SetItem(gain.id, gain.count);
    }

    private void CloseIfNothingToClaim()
    {
        if (this != null && !Tasks.GetGrowTaskList().Exists(task => task.fn == TaskObj.Complete))
            CloseUI();
    }

    private void UpdateTaskList()
    {
        FillCategory(0, Tasks.curGrowTaskObj is { } recommended ? [recommended] : []);
        FillCategory(-1, Tasks.GetAllCanFinishedGrowTasks());
        foreach (var kind in Enum.GetValues<TASK_KIND>())
            FillCategory((int)kind, Tasks.GetGrowTaskListByKind(kind));
        xWidget<ScrollView>("Grow/task").ResetPosition();
    }

    private void FillCategory(int index, List<TaskObj> tasks)
    {
        var list = xWidget<XList>($"Grow/task/list/{index}/{GetTypeByIndex($"{index}")}");
        list.Object.Parent!.SetActive(tasks.Count > 0);
        list.Resize(tasks.Count);
        foreach (var (i, task) in tasks.Index())
            FillRow(list, list[i].Object, task);
    }

    private void FillRow(XList list, SceneObject row, TaskObj task)
    {
        var (done, target) = TaskManager.instance.CheckGrowTaskProgress(task.m_id);
        var shownProgress = task.fn == TaskObj.Locked ? 0 : done;
        var isComplete = done >= target;
        row.GetWidget<Label>("desc").Text = task.desc;
        row.GetWidget<ProgressBar>("slider").Value = target > 0 ? (float)shownProgress / target : 1;
        row.GetWidget<Label>("slider/count").Text = NumberFormat.Fraction(shownProgress, target);
        ShowRewards(row.GetWidget<XList>("list"), task);

        var button = row.GetWidget<Button>("btn");
        button.Object.SetActive(task.fn is TaskObj.Offered or TaskObj.Running or TaskObj.Complete);
        SetUpButton(button, task.fn == TaskObj.Offered ? "word_accept" : isComplete ? "word_receive" : "word_goTo",
            isComplete, () =>
            {
                if (!isComplete)
                {
                    CloseUI();
                    TaskManager.instance.DoTask(task);
                    return;
                }
                SuspendRedraws(3);
                Claim(task, () =>
                {
                    if (this != null && !canUpdate)
                        SlideAway(list, row);
                });
            });
    }
}
