namespace Movra.Game;

/// <summary>
/// Shows new items in the middle of the window, then lets them fly to their destinations, such as the bag.
/// </summary>
[UsesTemplate("cssRoot/flow_rewards")]
public partial class UITaskReward : XUI
{
    public const string Screen = "TaskRewardUI";

    private const float FLOW_DELAY = 1.2f;
    private const float HoldSeconds = 0.8f, FlightInterval = 0.05f, FlightSeconds = 0.35f;
    private const int Depth = 9999, MaxColumns = 5;

    private static readonly (string Key, string Icon)[] s_points =
        [("lordExp", "icon_lingzhujingyanxiao"), ("vipScore", "icon_vipjifen"), ("taskScore", "icon_jifen")];

    private readonly List<JsonTree> m_flowList = [];
    private double m_lastFlowTime = double.NegativeInfinity;

    public UITaskReward() =>
        (uiType, m_clickThrough, m_autoBringFront, startsAtOnce, initDepth) = (UI_TYPE.TOP, true, false, true, Depth);

    /// <summary>
    /// The destination of the rewards. Positions that the caller gives for single items take precedence.
    /// </summary>
    public enum FlowType
    {
        ToMainUI,
        ToTaskUI,
        ToPosition,
    }

    private static Vector3 TopLeft => new(-UIMgr.desktopFullSize.X / 2, UIMgr.desktopFullSize.Y / 2, 0);

    private DynamicTimeSequence PendingFlows => Object.CheckAddComponent<DynamicTimeSequence>();

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (!e.ps.IsEmpty)
            AddFlow(e.ps);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        m_flowList.Clear();
        foreach (var left in xSubObject("flowRoot").Children.ToList())
            Destroy(left);
        GlobalManager.main_actor?.FireEvent("guide_action_run", JsonTree.Empty);
    }

    /// <summary>
    /// Starts a reward animation, or queues it so that animations start one after another with a delay in between.
    /// </summary>
    public virtual void AddFlow(JsonTree message)
    {
        var delay = message.GetFloat("flow_delay") is > 0 and var requestedDelay ? requestedDelay : FLOW_DELAY;
        var waiting = PendingFlows;
        if (waiting.count == 0 && Time.Now - m_lastFlowTime >= delay)
            StartFlow(message);
        else
            waiting.AddTimedAction((waiting[waiting.count - 1]?.time ?? Time.Now) + delay, message,
                _ => StartFlow(message));
    }

    /// <summary>
    /// Returns a child of the task screen, or the lord's portrait on the main screen while the task screen is closed.
    /// </summary>
    private static SceneObject? FindOnTaskScreen(string child) => UIMgr.instance.IsUIActive(UITask.Screen)
        ? UIMgr.instance.GetUI(UITask.Screen)!.FindDeep(child)
        : UIMgr.instance.GetUI("UIMainUI")?.FindDeep("TopArea/LordIcon/head");

    private static Vector3 GetDesktopPosition(SceneObject? target) =>
        target == null ? TopLeft : UIMgr.UIWorldPosToDesktopPos(target.GetPosition());

    private static Vector3 GetDestination(JsonTree flow, string id, SceneObject? bar, string iconPath) =>
        flow.GetObject("targetPos." + id) as Vector3? ?? (FlowType)flow.GetInt("flowtype") switch
        {
            FlowType.ToPosition => flow.GetObject("flowPosition") as Vector3? ?? TopLeft,
            FlowType.ToTaskUI => GetDesktopPosition(FindOnTaskScreen("Close")),
            _ => GetDesktopPosition(bar == null ? null : bar.FindDeep(iconPath)),
        };

    private static void InvokeCallback(JsonTree flow, string key) => (flow.GetObject(key) as StdCallbackFunc)?.Invoke();

    private void StartFlow(JsonTree flow)
    {
        m_lastFlowTime = Time.Now;
        m_flowList.Add(flow);
        var items = GetGains("items");
        var resources = GetGains("resources").FindAll(gain => gain.count != 0);
        var points = Array.FindAll(s_points, kind => flow.GetInt(kind.Key) > 0);
        var row = XStyleMgr.instance.AddWidget(FindChild("flowRoot"), "flow_rewards")!;
        var list = row.GetWidget<XList>("list");
        var nextBox = 0;
        var count = items.Count + resources.Count + points.Length;
        list.Object.Need<Grid>().Columns = Math.Clamp(count, 1, MaxColumns);
        list.Clear();
        list.Resize(count);
        var background = row.Need("bg_Container");
        background.SetActive(count > 0);
        DelayCall(HoldSeconds, _ => background.SetActive(false));

        foreach (var (i, item) in items.Index())
            FlyItem(flow, NextBox(), item, i);
        foreach (var (i, resource) in resources.Index())
            FlyResource(flow, NextBox(), resource, i);
        foreach (var (i, kind) in points.Index())
            FlyPoints(flow, NextBox(), kind, resources.Count + i);
        // Plays a sound when the first item lands, unless the caller is notified of each landing and plays its own
        // sound.
        if (count > 0 && flow.GetObject("tweenOnFinished") is null)
            DelayCall(HoldSeconds + FlightSeconds,
                static _ => UIMgr.instance.PlaySound("sound/battle_loot", OtherManager.Voice_Building_Task));
        DelayCall(1 + GetFlightSeconds(items) + GetFlightSeconds(resources) + 0.1f * points.Length, _ =>
            EndFlow(flow, row));

        List<ID_Count> GetGains(string key) => JsonTree.ToID_CountArray(flow.GetSubJsonTree(key, JsonTree.Empty));
        XZubViewBox NextBox() => list[nextBox++].Object.NeedInChildren<XZubViewBox>();
        static float GetFlightSeconds(List<ID_Count> gains) =>
            gains.Count == 0 ? 0 : FlightSeconds + FlightInterval * gains.Count;
    }

    private void FlyItem(JsonTree flow, XZubViewBox box, ID_Count item, int index)
    {
        box.SetItem(item.id, item.count, true, true);
        var to = flow.GetObject("targetPos." + item.id) is null
            && flow.GetObject("flowPositionList") is List<Vector3> { Count: > 0 } positions
            ? positions[index < positions.Count ? index : 0]
            : GetDestination(flow, item.id, UIMain.bottomList, "MORE");
        Fly(box, index, () => to, () => InvokeCallback(flow, "tweenOnFinished"));
    }

    private void FlyResource(JsonTree flow, XZubViewBox box, ID_Count resource, int order)
    {
        box.SetItem(resource.id, resource.count, true, true);
        Fly(box, order, () => GetDestination(flow, resource.id, UIMain.resBar, resource.id + "/icon"), () =>
        {
            if (flow.GetInt("flowtype") == (int)FlowType.ToMainUI && UIMain.resBar != null)
                UIMain.resBar.GetComponent<XResourceBar>()?.StartGetResourceEffect(resource.id);
        });
    }

    private void FlyPoints(JsonTree flow, XZubViewBox box, (string Key, string Icon) kind, int order)
    {
        box.SetExp(flow.GetInt(kind.Key), kind.Icon);
        if (flow.GetInt("flowtype") != (int)FlowType.ToTaskUI)
            return;
        var isScore = kind.Key != "lordExp";
        Fly(box, order, () => GetDesktopPosition(FindOnTaskScreen(isScore ? "ExpIcon" : "Close")), () =>
        {
            if (isScore && FindOnTaskScreen("ExpIcon") is { } icon)
                UIMgr.ShowWidgetScaleAnimation(icon, 1.2f, 0.5f);
        });
    }

    private void Fly(XZubViewBox box, int order, Func<Vector3> destination, Action landed)
    {
        DelayCall(HoldSeconds + FlightInterval * order, _ =>
        {
            if (box == null)
                return;
            ScaleTween.Begin(box.Object, FlightSeconds, new Vector3(0.2f, 0.2f, 1));
            PositionTween.Begin(box.Object, FlightSeconds, UIMgr.desktopRoot.Transform.TransformPoint(destination()),
                worldSpace: true);
        });
        DelayCall(HoldSeconds + FlightInterval * order + FlightSeconds, _ =>
        {
            if (box == null)
                return;
            box.Object.SetActive(false);
            landed();
        });
    }

    private void EndFlow(JsonTree flow, SceneObject row)
    {
        if (!m_flowList.Remove(flow))
            return;
        XStyleMgr.instance.DestroyWidget(row);
        InvokeCallback(flow, "cb");
        if (PendingFlows.count == 0 && m_flowList.Count == 0)
            CloseUI();
    }
}
