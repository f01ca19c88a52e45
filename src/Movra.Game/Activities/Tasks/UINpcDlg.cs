namespace Movra.Game;

/// <summary>
/// The dialog with a character who gives out a task or accepts a completed one. Closes at once if the character has no
/// task for the player.
/// </summary>
[RequiresChild("reward/resList", typeof(XList))]
[RequiresChild("reward/rewardList", typeof(XList))]
public class UINpcDlg : XUI
{
    private const string ClickTarget = "btn_task_1";

    private string m_npcID = "";
    private TaskObj? m_growthTask;
    private TaskObj m_task = null!;

    /// <summary>The remaining lines, each followed by the player's answer; null until the dialog has begun.</summary>
    private Queue<string>? m_curTaskDialog;

    public UINpcDlg() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(string npcID) => UIMgr.instance.ShowUI("NpcDlgUI", JsonTree.Create("npc_id", npcID));

    /// <param name="e">Has "npc_id", and optionally "task", the id of a growth task to talk about instead of the main
    /// task.</param>
    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_npcID = e.ps.GetString("npc_id");
        m_growthTask = e.ps.GetString("task") is { Length: > 0 } id
            ? GlobalManager.main_actor!.GetTaskController().GetTaskObj(id)
            : null;
        UpdateDialog();
        GlobalManager.instance.guideMgr.TriggerGuide("EnterView", "view_npcDialog");
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btn").SetListener(ShowNextLine);
    }

    private void UpdateDialog()
    {
        m_curTaskDialog = null;
        _ = int.TryParse(m_npcID, CultureInfo.InvariantCulture, out var npc);
        if ((m_growthTask ?? TaskManager.instance.GetNcpCurTask(npc)) is not { fn: < TaskObj.Claimed } task)
        {
            CloseUI();
            return;
        }
        m_task = task;
        xWidget<Picture>("heroIcon").Texture = ResourceManager.Load<Texture>("texture/npc/" + m_npcID);
        xLabel("name").SetTextKey("npc_name_" + m_npcID);
        xLabel("desc").SetTextKey("npc_dialog_" + m_npcID);
        xSubObject("reward").SetActive(false);
        var colour = task.fn switch { TaskObj.Running => "38AAB1", TaskObj.Complete => "057000", _ => "A45D1D" };
        xLabel("btn/title").Text =
            $"[A45D1D][{Localization.Get("word_mainLine")}][-] [{colour}]{task.name} {task.schedule} "
                + $"({Localization.Get($"task_fn_{task.fn}")})";
        GuideActionManager.ForceAddClickRect(ClickTarget, xSubObject("btn"));
        GlobalManager.instance.guideMgr.TriggerGuide("RegisteredControl", ClickTarget);
    }

    private void ShowNextLine()
    {
        m_curTaskDialog ??= new(
            m_task.fn == TaskObj.Complete ? m_task.taskCompleteDialog : m_task.taskGetDialog);
        if (m_curTaskDialog.Count == 0)
        {
            FinishDialog(m_task);
            return;
        }
        xLabel("desc").Text = m_curTaskDialog.Dequeue();
        xLabel("btn/title").Text = "[00829E]" + m_curTaskDialog.Dequeue();
        if (m_curTaskDialog.Count == 0)
            ShowRewards(m_task);
    }

    private void FinishDialog(TaskObj task)
    {
        if (task.fn == TaskObj.Complete)
        {
            GlobalManager.main_actor!.GetTaskController()
                .GetTaskReward(task.m_taskType, task.m_id, _ => UpdateDialog());
            return;
        }
        CloseUI();
        if (task.fn != TaskObj.Offered)
            TaskManager.instance.DoTask(task);
        else if (task.IsOfType(TASK_SUB_TYPE.PVP_PK))
            TaskManager.TalkTo(TaskManager.ArenaNpc);
        else if (task.IsOfType(TASK_SUB_TYPE.NPC_DIALOG))
            TaskManager.TalkTo(task.npc_b);
        else if (task.IsOfType(TASK_SUB_TYPE.PASS_FB))
            TaskManager.targetDupID = task.target;
    }

    private void ShowRewards(TaskObj task)
    {
        xSubObject("reward").SetActive(true);
        var resources = xWidget<XList>("resList");
        var gains = JsonTree.ToID_CountArray(task.res);
        if (task.lord_exp > 0)
            gains.Add(new ID_Count("exp", task.lord_exp));
        resources.Resize(gains.Count);
        foreach (var (i, gain) in gains.Index())
        {
            resources[i].Object.GetWidget<Sprite>("icon").SetSpriteName(gain.id);
            resources[i].Object.GetWidget<Label>("count").Text = $"{gain.count:N0}";
        }
        xWidget<XList>("rewardList").ShowItems(task.reward);
    }
}
