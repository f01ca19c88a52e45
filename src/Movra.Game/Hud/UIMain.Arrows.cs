namespace Movra.Game;

/// <summary>The arrow that shows new players what to do next.</summary>
public partial class UIMain
{
    private const int ForTaskBar = 0;
    private const int ForQueues = 1;

    /// <summary>The ids of tasks to which the player has already been led.</summary>
    private readonly HashSet<string> m_doTaskMap = [];

    /// <summary>Shows the arrow at the task bar, or removes it once it isn't needed.</summary>
    public void CheckShowArrow(XEvent? e)
    {
        if (e is not null && !e.ps.GetBool("isShow"))
            RemoveTaskArrow();
        else if (TaskController.isGuiding)
            return;
        else if (!IsNeedShowArrow(ForTaskBar))
            RemoveTaskArrow();
        else if (FindChild("task") is { ActiveInHierarchy: true } task)
            ArrowManager.ShowArrowAtObj(task, ArrowDirection.NONE, "", 0, null);
    }

    /// <param name="kind">0 for the arrow at the task bar, 1 for the arrow in the list of running work.</param>
    public bool IsNeedShowArrow(int kind)
    {
        var city = Player.GetZubCityController();
        var castle = city.castleLevel;
        if ((kind == ForTaskBar ? castle >= 3 : castle > 9) || m_uiState != City || UIMgr.instance.alreadyShowPanel())
            return false;
        if (kind == ForQueues)
            return true;
        // The menu of a building has an arrow of its own.
        if (UIMgr.instance.IsUIActive(UICityMenu.Screen))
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
        if (m_doTaskMap.Add(task.m_id))
            TaskManager.instance.DoTask(task);
        return false;
    }

    public void RemoveTaskArrow()
    {
        if (ArrowManager.GetNameArrowShow() == ArrowManager.TASK_BTN_NAME)
            ArrowManager.RemoveArrow();
    }

    /// <summary>Lets a cell in the list of running work show the arrow at its button.</summary>
    public void CheckShowArrowQueue(XEvent? e)
    {
        if (e is not null && !e.ps.GetBool("isShow"))
        {
            RemoveQueueArrow(e);
            return;
        }
        if (TaskController.isGuiding || !IsNeedShowArrow(ForQueues))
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

    /// <summary>Shows the arrow at an object of the main screen that the event names.</summary>
    public void ShowArrowToTarget(XEvent e) => ShowArrowBelow(Object, e);

    /// <summary>
    /// Shows the arrow at the object that an event names, if the object is a descendant of the given one.
    /// </summary>
    internal static void ShowArrowBelow(SceneObject parent, XEvent e)
    {
        if (e.ps.GetString("targetId") is { Length: > 0 } name && parent.FindSubObjectRecursive(name) is { } target)
            ArrowManager.ShowArrowAtObj(target, e.ps.GetEnum<ArrowDirection>("dir"), "", e.ps.GetInt("maskType"), null);
    }
}
