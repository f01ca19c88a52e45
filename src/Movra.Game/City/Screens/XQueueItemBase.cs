namespace Movra.Game;

/// <summary>
/// A cell of the main screen's list of running work: what it is, how long it takes, and a button for what can be done
/// about it.
/// </summary>
public abstract class XQueueItemBase : XUIBehaviour
{
    /// <summary>Kinds of cells, and which of them the guide arrow has pointed at since its work began.</summary>
    public enum QueueItemType
    {
        None = 0,
        Building = 1,
        Tech = 2,

        /// <summary>The arrow was shown and has been taken away.</summary>
        None_AlreadyShow_Building = 100,
        None_AlreadyShow_Tech = 101,
    }

    public static QueueItemType curArrowType { get; set; }

    /// <summary>What the cell shows; setting it draws the cell anew.</summary>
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

    /// <summary>The arrow has gone.</summary>
    public static void OnArrowRemoved() => curArrowType = AlreadyShown(curArrowType);

    public virtual void ShowUI()
    {
        if (!Object.ActiveInHierarchy)
            return;
        Events.SetEventListener(CommonEventName.Show_Queue_Item_Arrow, this, ShowArrwo);
        Events.SetEventListener(CommonEventName.Update_Queue_Item_Info, this, UpdateUI);
    }

    /// <summary>Reads the work anew. Events about another kind of work are ignored.</summary>
    public abstract void UpdateUI(XEvent e);

    public virtual void UpdateQueue()
    {
    }

    public abstract void ShowArrwo(XEvent e);

    /// <summary>Points the guide arrow at the cell's button, unless a screen is open.</summary>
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
        if (curArrowType == kind || curArrowType == AlreadyShown(kind))
            curArrowType = QueueItemType.None;
    }

    /// <summary>
    /// Counts down until the work can be finished for nothing, or to its end when that is so already.
    /// </summary>
    /// <returns>Whether it can be.</returns>
    protected bool CountDown(int left, StdCallbackFunc atEnd)
    {
        var free = Player.GetMainActorController().vip_free_time;
        var mode = XCountdown.GetModeBySeconds(left);
        if (free < left)
        {
            Cell.time.StartCountdownSpecial(left, free, mode, Refresh, true, "FFFFFF");
            return false;
        }
        Events.FireEvent("maincity.queue.free", JsonTree.Empty);
        Cell.time.StartCountdown(left, mode, atEnd, true, "FFFFFF");
        return true;
    }

    protected void Refresh() => UpdateUI(XEvent.Empty);

    /// <summary>Offers the help of an alliance to a player who has none.</summary>
    protected void OfferUnion() => Cell.SetAction(XQueueCell.AskHelp, () =>
    {
        UIStrongestUnionJoin.Show(true);
        Refresh();
    });

    /// <summary>After a fault the cell keeps what it showed.</summary>
    protected static void Guarded(Action draw)
    {
        try
        {
            draw();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    /// <summary>Asks for the arrow once while the work runs.</summary>
    protected void AskForArrow(QueueItemType kind, QueueItemType other, JsonTree ps)
    {
        if (curArrowType != QueueItemType.None && curArrowType != other)
            return;
        Events.FireEvent(CommonEventName.Show_Main_Queue_Item_Arrow, ps);
        UIMgr.instance.DelayCall(1, _ => curArrowType = kind, nameof(XQueueItemBase));
    }

    private static QueueItemType AlreadyShown(QueueItemType kind) => kind switch
    {
        QueueItemType.Building => QueueItemType.None_AlreadyShow_Building,
        QueueItemType.Tech => QueueItemType.None_AlreadyShow_Tech,
        _ => kind,
    };
}
