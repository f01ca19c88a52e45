namespace Movra.Game;

/// <summary>
/// A cell in the main screen's list of constructions and research. It shows what is being done, the remaining time and
/// a button with the best available action.
/// </summary>
public abstract class XQueueItemBase : XUIBehaviour
{
    /// <summary>
    /// Kinds of jobs in the list. The values from 100 mean that the guide arrow for that kind has been shown and
    /// removed.
    /// </summary>
    public enum QueueItemType
    {
        None = 0,
        Building = 1,
        Tech = 2,

        /// <summary>The guide arrow for construction has been shown and removed.</summary>
        None_AlreadyShow_Building = 100,
        None_AlreadyShow_Tech = 101,
    }

    /// <summary>The kinds of jobs that have had a guide arrow since they were last idle.</summary>
    private static readonly HashSet<QueueItemType> s_shownArrows = [];

    /// <summary>The kind of job that had the last guide arrow.</summary>
    public static QueueItemType curArrowType { get; set; }

    /// <summary>The job that the cell shows. Setting this property updates the cell.</summary>
    [NotInTemplate]
    public JsonTree? data
    {
        get;
        set
        {
            field = value;
            ShowUI();
        }
    }

    protected static SceneObject Player => GlobalManager.main_actor!;

    protected static ZubCityController City => Player.GetZubCityController();

    protected static int Now => TimeMgr.instance.GetTimeStamp();

    protected static EventController Events => Player.GetEventController();

    protected XQueueCell Cell => Object.Need<XQueueCell>();

    /// <summary>Called when the guide arrow has been removed.</summary>
    public static void OnArrowRemoved()
    {
        s_shownArrows.Add(curArrowType);
        curArrowType = AlreadyShown(curArrowType);
    }

    public virtual void ShowUI()
    {
        if (!Object.ActiveInHierarchy)
            return;
        Events.SetEventListener(CommonEventName.Show_Queue_Item_Arrow, this, ShowArrwo);
        Events.SetEventListener(CommonEventName.Update_Queue_Item_Info, this, UpdateUI);
    }

    /// <summary>Reloads the job and updates the cell. Ignores events about another kind of job.</summary>
    public abstract void UpdateUI(XEvent e);

    public virtual void UpdateQueue()
    {
    }

    /// <summary>Shows the guide arrow at the cell's button if the event is about this cell.</summary>
    public abstract void ShowArrwo(XEvent e);

    /// <summary>Shows the guide arrow at the cell's button, unless a screen is open.</summary>
    public virtual void ShowArrowToTarget() => NextFrame(_ =>
    {
        if (UIMgr.instance.alreadyShowPanel() || Cell.button is not { ActiveInHierarchy: true } button)
            return;
        Events.FireEvent(CommonEventName.Show_MainUI_Queue_View, JsonTree.Create("isShow", true));
        var kind = data?.GetInt("type") ?? 0;
        ArrowManager.ShowArrowAtObj(button, ArrowDirection.LEFT, "", 0,
            kind == 0 ? null : JsonTree.Create("type", kind));
    });

    protected override void OnStart()
    {
        base.OnStart();
        ShowUI();
    }

    protected void ShowIdle(QueueItemType kind, string icon, string key, Action click)
    {
        Cell.ShowIdle(icon, Localization.Get(key));
        Object.SetListener(click);
        Events.FireEvent(CommonEventName.Show_Main_Queue_Item_Arrow,
            JsonTree.Create("isShow", false, "type", (int)kind));
        s_shownArrows.Remove(kind);
        if (curArrowType == kind || curArrowType == AlreadyShown(kind))
            curArrowType = QueueItemType.None;
    }

    /// <summary>
    /// Starts a countdown until the job can be finished for free, or until its end if that is already possible.
    /// </summary>
    /// <returns>Whether the job can already be finished for free.</returns>
    protected bool StartCountdown(int secondsLeft, StdCallbackFunc onEnd)
    {
        var freeSeconds = Player.GetMainActorController().vip_free_time;
        var mode = XCountdown.GetModeBySeconds(secondsLeft);
        if (freeSeconds < secondsLeft)
        {
            Cell.time.StartCountdownSpecial(secondsLeft, freeSeconds, mode, Refresh, true, "FFFFFF");
            return false;
        }
        Events.FireEvent("maincity.queue.free", JsonTree.Empty);
        Cell.time.StartCountdown(secondsLeft, mode, onEnd, true, "FFFFFF");
        return true;
    }

    protected void Refresh() => UpdateUI(XEvent.Empty);

    /// <summary>Makes the cell's button suggest an alliance, whose members could help the player.</summary>
    protected void OfferToJoinUnion() => Cell.SetAction(XQueueCell.AskHelpSprite, () =>
    {
        UIStrongestUnionJoin.Show(true);
        Refresh();
    });

    /// <summary>Runs an action and logs its exceptions instead of throwing them.</summary>
    protected static void RunAndLogErrors(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    /// <summary>
    /// Requests the guide arrow for a kind of job, unless an arrow is visible or this kind has already had one.
    /// </summary>
    protected void RequestArrow(QueueItemType kind, QueueItemType otherAlreadyShown, JsonTree parameters)
    {
        if ((curArrowType != QueueItemType.None && curArrowType != otherAlreadyShown) || s_shownArrows.Contains(kind))
            return;
        Events.FireEvent(CommonEventName.Show_Main_Queue_Item_Arrow, parameters);
        UIMgr.instance.DelayCall(1, _ => curArrowType = kind, nameof(XQueueItemBase));
    }

    private static QueueItemType AlreadyShown(QueueItemType kind) => kind switch
    {
        QueueItemType.Building => QueueItemType.None_AlreadyShow_Building,
        QueueItemType.Tech => QueueItemType.None_AlreadyShow_Tech,
        _ => kind,
    };
}
