namespace Movra.Game;

/// <summary>
/// Shows short notices that rise and fade: texts, gained resources and items. Notices that arrive together start one
/// after another.
/// </summary>
[UsesTemplate("cssRoot/flow_item", "cssRoot/flow_power_tip", "cssRoot/flow_resource_tip")]
public partial class UIFlowTip : XUI
{
    private const int FLOW_HEIGHT = 160;
    private const float FLOW_DELAY = 0.8f;
    private protected const float FLOW_TIME = 1.5f;
    private const float ExtraFadeSeconds = 0.55f;
    private const int ScreenDepth = 9999;

    /// <summary>Called once, when the last notice has disappeared.</summary>
    private protected static StdCallbackFunc? s_cb;

    private static readonly List<JsonTree> s_pendingNotices = [];

    private protected readonly List<UITweenMonitor> m_tweenMonitors = [];

    private DynamicTimeSequence m_waitingList = null!;
    private float m_flowHeight = FLOW_HEIGHT;
    private float m_flowDelay = FLOW_DELAY;
    private float m_flowTime = FLOW_TIME;
    private double m_lastStartTime = -FLOW_DELAY;

    public UIFlowTip()
    {
        uiType = UI_TYPE.TOP;
        m_clickThrough = isNotice = true;
    }

    /// <summary>Notices that were added before the screen could show them.</summary>
    private protected virtual List<JsonTree> PendingNotices => s_pendingNotices;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_autoBringFront = false;
        UIMgr.SetDepth(Object, ScreenDepth);
        JsonTree[] messages = e.ps.IsEmpty ? [.. PendingNotices] : [.. PendingNotices, e.ps];
        PendingNotices.Clear();
        foreach (var message in messages)
        {
            try
            {
                AddFlow(message);
            }
            catch (Exception exception)
            {
                GlobalManager.LogException(exception);
            }
        }
        // If no notice could be shown, this closes the screen.
        FinishWhenIdle(closeScreen: true);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // Destroys unfinished notices. Otherwise they would continue the next time the screen opens.
        foreach (var monitor in m_tweenMonitors)
        {
            if (monitor.sceneObject is { } widget)
                Destroy(widget);
            monitor.Clear();
        }
        m_tweenMonitors.Clear();
    }

    /// <summary>Starts a notice, or queues it if another one has only just started.</summary>
    public virtual void AddFlow(JsonTree msg)
    {
        m_flowDelay = PositiveOrDefault(msg.GetFloat("flow_delay"), FLOW_DELAY);
        m_flowHeight = PositiveOrDefault(msg.GetFloat("flow_height"), FLOW_HEIGHT);
        m_flowTime = PositiveOrDefault(msg.GetFloat("flow_time"), FLOW_TIME);
        var previousStart = m_waitingList.count > 0 ? m_waitingList[m_waitingList.count - 1]!.time : m_lastStartTime;
        if (m_waitingList.count == 0 && Time.Now - previousStart >= m_flowDelay)
            StartFlow(msg);
        else
            m_waitingList.AddTimedAction(previousStart + m_flowDelay, msg, queued =>
            {
                StartFlow((JsonTree)queued!);
                FinishWhenIdle(closeScreen: true);
            });

        static float PositiveOrDefault(float value, float fallback) => value > 0 ? value : fallback;
    }

    public void StartFlow(JsonTree msg)
    {
        if (CreateWidget(Object, msg) is not { } widget)
        {
            Log.Error($"start flow null {msg}");
            return;
        }
        var startPosition = msg.GetObject("pos") is Vector3 position ? position : Vector3.Zero;
        widget.Transform.LocalPosition = startPosition;
        var monitor = new UITweenMonitor();
        m_tweenMonitors.Add(monitor);
        monitor.Start(widget, JsonTree.Create("type", "group", "value", new JsonTree
        {
            ["rise"] = JsonTree.Create("type", "position", "position",
                startPosition with { Y = startPosition.Y + m_flowHeight },
                "duration", m_flowTime),
            ["fade"] = JsonTree.Create("type", "alpha", "alpha", 0f, "duration", m_flowTime + ExtraFadeSeconds,
                "method", "EaseIn"),
        }), () => EndFlow(monitor, widget, msg.GetObject("cb") as StdCallbackFunc));
        if (msg.GetString("sound") is { Length: > 0 } sound)
            UIMgr.instance.PlaySound(sound, "Voice_Sound2");
        m_lastStartTime = Time.Now;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_waitingList = Object.CheckAddComponent<DynamicTimeSequence>()!;
    }

    private protected void EndFlow(UITweenMonitor monitor, SceneObject widget, StdCallbackFunc? cb,
        bool closeScreen = true)
    {
        m_tweenMonitors.Remove(monitor);
        Destroy(widget);
        if (m_tweenMonitors.Count == 0)
            cb?.Invoke();
        FinishWhenIdle(closeScreen);
    }

    private void FinishWhenIdle(bool closeScreen)
    {
        if (m_tweenMonitors.Count > 0 || PendingNotices.Count > 0 || m_waitingList.count > 0)
            return;
        // The screen is closed first, because the callback may show the next notice.
        if (closeScreen)
            CloseUI();
        var callback = s_cb;
        s_cb = null;
        callback?.Invoke();
    }
}
