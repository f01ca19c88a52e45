namespace Movra.Game;

// The arrow that shows new players what to do next.
public partial class UIMain
{
    private const int TaskBarArrow = 0;
    private const int QueueArrow = 1;

    /// <summary>The ids of tasks to which the player has already been led.</summary>
    private readonly HashSet<string> m_shownTaskIds = [];

    /// <summary>Shows the arrow at the task bar, or removes it once it isn't needed.</summary>
    public void CheckShowArrow(XEvent? e)
    {
        if (e is not null && !e.ps.GetBool("isShow"))
            RemoveTaskArrow();
        else if (TaskController.isGuiding)
            return;
        else if (!IsNeedShowArrow(TaskBarArrow))
            RemoveTaskArrow();
        else if (FindChild("task") is { ActiveInHierarchy: true } task)
            ArrowManager.ShowArrowAtObj(task, ArrowDirection.NONE, "", 0, null);
    }

    /// <summary>
    /// Returns whether to show an arrow. If the current task's construction can be finished for free, leads the player
    /// there once instead.
    /// </summary>
    /// <param name="kind">0 for the arrow at the task bar, 1 for the arrow in the list of work in progress.</param>
    public bool IsNeedShowArrow(int kind)
    {
        var city = Player.GetZubCityController();
        var castleLevel = city.castleLevel;
        if ((kind == TaskBarArrow ? castleLevel >= 3 : castleLevel > 9) || m_uiState != City
            || UIMgr.instance.alreadyShowPanel())
            return false;
        if (kind == QueueArrow)
            return true;
        // Shows no arrow while the player steers, because the task bar is then transparent, or while a building's menu
        // is open, because the menu has an arrow of its own.
        if (FindWidget<Widget>("task") is { Alpha: 0 } || UIMgr.instance.IsUIActive(UICityMenu.Screen))
            return false;
        if (ArrowManager.GetNameArrowShow() is { } shownAt)
            return shownAt == ArrowManager.TASK_BTN_NAME;
        if (Player.GetTaskController().m_curTask is not { fn: >= 1 and <= TaskObj.Complete } task)
            return false;
        if (task is not { type: (int)TASK_SUB_TYPE.BUILDING_UPGRADE, fn: TaskObj.Running })
            return true;
        var slot = city.GetBuildIduById(task.target);
        if (city.GetBuildLvByIdu(slot) >= task.targetState)
            return true;
        if (!city.BuildingCanFreeBuild(slot))
            return !city.BuildOnUpgrade(task.target);
        if (m_shownTaskIds.Add(task.m_id))
            TaskManager.instance.DoTask(task);
        return false;
    }

    public void RemoveTaskArrow()
    {
        if (ArrowManager.GetNameArrowShow() == ArrowManager.TASK_BTN_NAME)
            ArrowManager.RemoveArrow();
    }

    /// <summary>
    /// In the list of work in progress, shows the arrow at the current construction or research, depending on the
    /// event's "type". Removes the arrow if "isShow" is false.
    /// </summary>
    public void CheckShowArrowQueue(XEvent? e)
    {
        if (e is not null && !e.ps.GetBool("isShow"))
        {
            RemoveQueueArrow(e);
            return;
        }
        if (TaskController.isGuiding || !IsNeedShowArrow(QueueArrow))
            return;
        var city = Player.GetZubCityController();
        switch ((XQueueItemBase.QueueItemType)(e?.ps.GetInt("type") ?? 0))
        {
            case XQueueItemBase.QueueItemType.Building when city.GetBuildQueueData(1) is { } queue
                && city.BuildOnUpgrade(queue):
                var slot = queue.GetString("build_idu");
                if (city.BuildingList?.ContainsKey(slot) == true)
                    Player.FireEvent(CommonEventName.Show_Queue_Item_Arrow,
                        JsonTree.Create("type", 1, "isShow", true, "idu", slot));
                break;
            case XQueueItemBase.QueueItemType.Tech
                when city.FindInstitute()?.GetSubJsonTree("buildCfg") is { } institute
                    && Now < institute.GetInt("end_time"):
                Player.FireEvent(
                    CommonEventName.Show_Queue_Item_Arrow,
                    JsonTree.Create("type", 2, "techId", institute.GetString("tech_id")));
                break;
        }
    }

    public void RemoveQueueArrow(XEvent e)
    {
        if (ArrowManager.GetNameArrowShow() is ArrowManager.QUEUE_BTN or XQueueCell.ActionButton
            && ArrowManager.GetArrowExtJsonTree() is { } shown
            && shown.GetInt("type") == e.ps.GetInt("type"))
            ArrowManager.RemoveArrow();
    }

    /// <summary>Shows the arrow at the object of the main screen that has the event's "targetId" as its name.</summary>
    public void ShowArrowToTarget(XEvent e) => ShowArrowBelow(Object, e);

    /// <summary>Shows the arrow at the descendant whose name is the event's "targetId", if there is one.</summary>
    internal static void ShowArrowBelow(SceneObject parent, XEvent e)
    {
        if (e.ps.GetString("targetId") is { Length: > 0 } name && parent.FindSubObjectRecursive(name) is { } target)
            ArrowManager.ShowArrowAtObj(target, e.ps.GetEnum<ArrowDirection>("dir"), "", e.ps.GetInt("maskType"), null);
    }
}
