namespace Movra.Game;

/// <summary>What the player has got appears in the middle of the window, and flies to where it belongs.</summary>
[FillsTemplate("cssRoot/flow_rewards")]
public partial class UITaskReward : XUI
{
    public const string Screen = "TaskRewardUI";

    private const float FLOW_DELAY = 1.2f;
    private const float Rest = 0.8f, Apart = 0.05f, Flight = 0.35f;
    private const int Depth = 9999, MaxColumns = 5;

    private static readonly (string Key, string Icon)[] s_points =
        [("lordExp", "icon_lingzhujingyanxiao"), ("vipScore", "icon_vipjifen"), ("taskScore", "icon_jifen")];

    private readonly List<JsonTree> m_flowList = [];
    private double m_lastFlowTime = double.NegativeInfinity;

    public UITaskReward() =>
        (uiType, m_clickThrough, m_autoBringFront, startsAtOnce, initDepth) = (UI_TYPE.TOP, true, false, true, Depth);

    /// <summary>Where gains fly to unless the caller names their places.</summary>
    public enum FlowType
    {
        ToMainUI,
        ToTaskUI,
        ToPosition,
    }

    private static Vector3 TopLeft => new(-UIMgr.desktopFullSize.X / 2, UIMgr.desktopFullSize.Y / 2, 0);

    private DynamicTimeSequence Waiting => Object.CheckAddComponent<DynamicTimeSequence>();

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

    /// <summary>Presentations start one delay apart, in the order in which they were asked for.</summary>
    public virtual void AddFlow(JsonTree message)
    {
        var delay = message.GetFloat("flow_delay") is > 0 and var given ? given : FLOW_DELAY;
        var waiting = Waiting;
        if (waiting.count == 0 && Time.Now - m_lastFlowTime >= delay)
            StartFlow(message);
        else
            waiting.AddTimedAction((waiting[waiting.count - 1]?.time ?? Time.Now) + delay, message,
                _ => StartFlow(message));
    }

    /// <summary>The task screen's child, or the lord's head while that screen is closed.</summary>
    private static SceneObject? OnTaskScreen(string child) => UIMgr.instance.IsUIActive(UITask.Screen)
        ? UIMgr.instance.GetUI(UITask.Screen)!.FindDeep(child)
        : UIMgr.instance.GetUI("UIMainUI")?.FindDeep("TopArea/LordIcon/head");

    private static Vector3 PlaceOf(SceneObject? target) =>
        target == null ? TopLeft : UIMgr.UIWorldPosToDesktopPos(target.GetPosition());

    private static Vector3 Destination(JsonTree flow, string id, SceneObject? bar, string onBar) =>
        flow.GetObject("targetPos." + id) as Vector3? ?? (FlowType)flow.GetInt("flowtype") switch
        {
            FlowType.ToPosition => flow.GetObject("flowPosition") as Vector3? ?? TopLeft,
            FlowType.ToTaskUI => PlaceOf(OnTaskScreen("Close")),
            _ => PlaceOf(bar == null ? null : bar.FindDeep(onBar)),
        };

    private static void Call(JsonTree flow, string key) => (flow.GetObject(key) as StdCallbackFunc)?.Invoke();

    private void StartFlow(JsonTree flow)
    {
        m_lastFlowTime = Time.Now;
        m_flowList.Add(flow);
        var items = Gains("items");
        var resources = Gains("resources").FindAll(gain => gain.count != 0);
        var points = Array.FindAll(s_points, kind => flow.GetInt(kind.Key) > 0);
        var row = XStyleMgr.instance.AddWidget(FindChild("flowRoot"), "flow_rewards")!;
        var list = row.GetWidget<XList>("list");
        var next = 0;
        var count = items.Count + resources.Count + points.Length;
        list.Object.Need<Grid>().Columns = Math.Clamp(count, 1, MaxColumns);
        list.Clear();
        list.Resize(count);
        var ground = row.Need("bg_Container");
        ground.SetActive(count > 0);
        DelayCall(Rest, _ => ground.SetActive(false));

        foreach (var (i, item) in items.Index())
            FlyItem(flow, NextBox(), item, i);
        foreach (var (i, resource) in resources.Index())
            FlyResource(flow, NextBox(), resource, i);
        foreach (var (i, kind) in points.Index())
            FlyPoints(flow, NextBox(), kind, resources.Count + i);
        // A caller who hears of each landing makes its sound himself.
        if (count > 0 && flow.GetObject("tweenOnFinished") is null)
            DelayCall(Rest + Flight,
                static _ => UIMgr.instance.PlaySound("sound/battle_loot", OtherManager.Voice_Building_Task));
        DelayCall(1 + Seconds(items) + Seconds(resources) + 0.1f * points.Length, _ => End(flow, row));

        List<ID_Count> Gains(string key) => JsonTree.ToID_CountArray(flow.GetSubJsonTree(key, JsonTree.Empty));
        XZubViewBox NextBox() => list[next++].Object.NeedInChildren<XZubViewBox>();
        static float Seconds(List<ID_Count> gains) => gains.Count == 0 ? 0 : Flight + Apart * gains.Count;
    }

    private void FlyItem(JsonTree flow, XZubViewBox box, ID_Count item, int index)
    {
        box.SetItem(item.id, item.count, true, true);
        var to = flow.GetObject("targetPos." + item.id) is null
            && flow.GetObject("flowPositionList") is List<Vector3> { Count: > 0 } places
            ? places[index < places.Count ? index : 0]
            : Destination(flow, item.id, UIMain.bottomList, "MORE");
        Fly(box, index, () => to, () => Call(flow, "tweenOnFinished"));
    }

    private void FlyResource(JsonTree flow, XZubViewBox box, ID_Count resource, int turn)
    {
        box.SetItem(resource.id, resource.count, true, true);
        Fly(box, turn, () => Destination(flow, resource.id, UIMain.resBar, resource.id + "/icon"), () =>
        {
            if (flow.GetInt("flowtype") == (int)FlowType.ToMainUI && UIMain.resBar != null)
                UIMain.resBar.GetComponent<XResourceBar>()?.StartGetResourceEffect(resource.id);
        });
    }

    private void FlyPoints(JsonTree flow, XZubViewBox box, (string Key, string Icon) kind, int turn)
    {
        box.SetExp(flow.GetInt(kind.Key), kind.Icon);
        if (flow.GetInt("flowtype") != (int)FlowType.ToTaskUI)
            return;
        var isScore = kind.Key != "lordExp";
        Fly(box, turn, () => PlaceOf(OnTaskScreen(isScore ? "ExpIcon" : "Close")), () =>
        {
            if (isScore && OnTaskScreen("ExpIcon") is { } icon)
                UIMgr.ShowWidgetScaleAnimation(icon, 1.2f, 0.5f);
        });
    }

    private void Fly(XZubViewBox box, int turn, Func<Vector3> destination, Action landed)
    {
        DelayCall(Rest + Apart * turn, _ =>
        {
            if (box == null)
                return;
            ScaleTween.Begin(box.Object, Flight, new Vector3(0.2f, 0.2f, 1));
            PositionTween.Begin(box.Object, Flight, UIMgr.desktopRoot.Transform.TransformPoint(destination()),
                worldSpace: true);
        });
        DelayCall(Rest + Apart * turn + Flight, _ =>
        {
            if (box == null)
                return;
            box.Object.SetActive(false);
            landed();
        });
    }

    private void End(JsonTree flow, SceneObject row)
    {
        if (!m_flowList.Remove(flow))
            return;
        XStyleMgr.instance.DestroyWidget(row);
        Call(flow, "cb");
        if (Waiting.count == 0 && m_flowList.Count == 0)
            CloseUI();
    }
}
