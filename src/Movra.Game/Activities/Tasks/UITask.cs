namespace Movra.Game;

/// <summary>Shows the growth tasks and the daily tasks on separate tabs.</summary>
[RequiresChild("ExpIcon")]
public partial class UITask : XUI
{
    public const string Screen = "TaskUI";

    private const string Growth = "grow", Daily = "daily";

    private string m_type = Daily;
    private UIToggleEx m_toggle = null!;

    public UITask() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <summary>
    /// Whether the screen may be redrawn. False while a claimed row slides away, because a redraw would interrupt the
    /// animation.
    /// </summary>
    public bool canUpdate { get; set; } = true;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static TaskController Tasks => Player.GetTaskController();

    private static GuideController RedPoints => Player.GetGuideController();

    private static PropController Store => Player.GetPropController();

    private static bool IsGrowthOver =>
        Tasks.GetGrowTaskCount() == 0 || Tasks.GetGrowTaskList() is [{ fn: TaskObj.Claimed }];

    public static void Show() =>
        Player.GetZubActivityController().DailyTaskView(static _ => UIMgr.instance.ShowUI(Screen));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        canUpdate = true;
        xSubObject("Toggle/grow").SetActive(!IsGrowthOver);
        m_toggle.SetTab(!IsGrowthOver && RedPoints.IsNeedHandle("task.grow") && !RedPoints.IsNeedHandle("TaskView")
            ? Growth
            : Daily);
    }

    [Callable]
    public void RefreshUI()
    {
        canUpdate = true;
        UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_toggle = xWidget<UIToggleEx>("Toggle").SetListener(OnTab);
        xButton("achievements").SetListener(UIAchievement.Show);
        xButton("AKeyToGet").SetListener(AKeyToGet);
        Player.GetEventController().SetEventListener("task_update", this, _ => NextFrameOnce(nameof(UpdateUI), _ =>
        {
            if (m_type == Growth)
                UpdateUI();
        }));
        Store.SetPropertyChangeEventListenerNextFrameOnce("TaskView", nameof(UpdateDailyTaskInfo), this, _ =>
        {
            if (m_type == Daily)
                UpdateUI();
        });
        RedPoints.SetEventListener("task", this, _ => ShowRedPoints());
        RedPoints.SetEventListener("TaskView", this, _ => ShowRedPoints());
    }

    private static void SetUpButton(Button button, string text, bool isClaim, Action press)
    {
        button.SetTextKey(text);
        button.SetButtonSpriteName(isClaim ? "btn_lvse" : "btn_chengse");
        button.SetListener(press);
    }

    private void OnTab()
    {
        m_type = m_toggle.currentTab!.Name;
        xLabel("TitleBG/title").SetTextKey(m_type == Daily ? "word_TASK_DAILY" : "word_GrowTask");
        RefreshUI();
    }

    private void UpdateUI()
    {
        if (!IsActive())
            return;
        ShowRedPoints();
        if (!canUpdate)
            return;
        xSubObject("Grow").SetActive(m_type == Growth);
        xSubObject("DailyTaskInfo").SetActive(m_type == Daily);
        if (m_type == Daily)
        {
            UpdateDailyTaskInfo();
        }
        else if (IsGrowthOver)
        {
            CloseUI();
            UIMgr.instance.ShowMessage("task_complete_tips1", true);
        }
        else
        {
            UpdateTaskList();
        }
    }

    private void ShowRedPoints()
    {
        xSubObject("grow/point").SetActive(RedPoints.IsNeedHandle("task.grow"));
        xSubObject("daily/point").SetActive(RedPoints.IsNeedHandle("TaskView"));
    }

    /// <summary>
    /// Suspends redraws for some seconds, so that a claimed row can slide away. Redraws resume even if the claim fails.
    /// </summary>
    private void SuspendRedraws(float seconds)
    {
        canUpdate = false;
        DelayCall(seconds, _ =>
        {
            if (!canUpdate)
                RefreshUI();
        });
    }

    private void SlideAway(XList list, SceneObject row) =>
        list.RemoveElementBySceneObjectWithTwwenMoveTop(row, null, _ =>
        {
            if (list.count == 0)
                RefreshUI();
        });
}
