namespace Movra.Game;

/// <summary>
/// Shows the remaining time of a construction, research or other work, and the items that shorten it. Closes when the
/// work is finished, or when items have shortened it so far that the player can finish it for free.
/// </summary>
public partial class UIUseSpeedItem : XUI
{
    private const string Screen = "UseSpeedItemUI";

    private int m_type;
    private string m_target = "";
    private int m_totalSeconds;
    private int m_end_time;
    private bool m_can_use_free_time;
    private bool can_use_all_speed_item;
    private bool m_isBuilding;
    private UIEventCallback? cb;
    private bool m_is_active;

    /// <summary>
    /// Whether the server has reported a new end time since the screen was opened or an item was last clicked.
    /// </summary>
    private bool m_is_change_end_time;

    private XCountdown m_countdown = null!;

    public UIUseSpeedItem() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubItemController Items => Player.GetZubItemController();

    private static int VipFreeTime => Player.GetMainActorController().vip_free_time;

    private int SecondsWithoutFreeTime => GetCurSec(m_end_time) - (m_can_use_free_time ? VipFreeTime : 0);

    /// <param name="type">The type of the speed-up items for this kind of work, from <see cref="enItemType"/>.</param>
    /// <param name="end_time">When the work ends, in server time.</param>
    /// <param name="totalSec">The total duration of the work in seconds.</param>
    /// <param name="target">What to speed up: a building slot, "train", "repair" or "forging".</param>
    /// <param name="cb">Called with the player's choice: "itemId", "use_num" and "isBuy".</param>
    /// <param name="can_use_free_time">Whether the player can skip the last minutes for free, depending on the VIP
    /// level.</param>
    /// <param name="can_use_all_speed_item">Whether to offer general speed-up items too.</param>
    public static void Show(
        int type, int end_time, int totalSec, string target, UIEventCallback? cb, bool can_use_free_time,
        bool can_use_all_speed_item) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create(
            "type", type, "end_time", end_time, "totalSec", totalSec, "obj", target, "cb", cb,
            "can_use_free_time", can_use_free_time, "can_use_all_speed_item", can_use_all_speed_item));

    /// <summary>Returns the seconds from now until a server time.</summary>
    public static int GetCurSec(int end_time) => end_time - TimeMgr.instance.GetTimeStamp();

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var parameters = e.ps;
        (m_type, m_target, m_isBuilding) =
            (parameters.GetInt("type", (int)enItemType.ALL_SPEED_UP), parameters.GetString("obj"),
                parameters.GetBool("isBuilding"));
        (m_totalSeconds, m_end_time, cb) =
            (parameters.GetInt("totalSec"), parameters.GetInt("end_time"), parameters.GetUIEventCallback("cb"));
        (m_can_use_free_time, can_use_all_speed_item) =
            (parameters.GetBool("can_use_free_time"), parameters.GetBool("can_use_all_speed_item"));
        (m_is_active, m_is_change_end_time) = (true, false);
        UpdateProgress(GetCurSec(m_end_time));
        UpdateList();
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", "SpeedPanel");
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        m_countdown.StopCountDown();
        m_is_active = false;
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_countdown = xWidget<XCountdown>("CountDownInfo/time");
        foreach (var path in (string[])["bagView.item_list", "lord.hallows"])
            Player.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(path, "items", this,
                _ => UpdateList(keepScrollPosition: true));
        UIMgr.instance.eventService.SetEventListener("building_use_item", this, OnEndTimeChanged);
    }

    private void UpdateProgress(int secondsLeft)
    {
        if (secondsLeft < 1)
        {
            CloseUI();
            return;
        }
        xWidget<XProgressSlideBar>("CountDownInfo/ProgressBar").StartProgress(secondsLeft,
            Math.Max(secondsLeft, m_totalSeconds), false);
        m_countdown.StartCountdown(secondsLeft, CloseUI);
    }

    private void OnEndTimeChanged(XEvent e)
    {
        if (!m_is_active || e.ps.GetString("obj") != m_target || e.ps.GetInt("type") != m_type)
            return;
        m_end_time = e.ps.GetInt("time");
        m_is_change_end_time = true;
        CloseOrUpdateProgress();
    }

    /// <summary>
    /// Passes the player's choice to the callback. Then shows the expected end time, unless the server has already
    /// reported the new one.
    /// </summary>
    private void OnChosen(JsonTree choice)
    {
        if (cb is null)
            return;
        cb(choice);
        if (m_is_change_end_time)
            return;
        m_end_time -= UIUseSpeedItems.GetSpeedTimeCount(choice.GetString("itemId"), choice.GetInt("use_num"));
        CloseOrUpdateProgress();
    }

    private void CloseOrUpdateProgress()
    {
        if (SecondsWithoutFreeTime < 1)
            CloseUI();
        else
            UpdateProgress(GetCurSec(m_end_time));
    }
}
