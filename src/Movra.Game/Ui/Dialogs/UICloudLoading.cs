namespace Movra.Game;

/// <summary>Closes clouds over the screen while the scene behind them changes, then opens them again.</summary>
public sealed class UICloudLoading : XUI
{
    private const string Screen = "CloudLoadingUI";
    private const float ClosingSeconds = 0.5f;
    private const float OpeningSeconds = 0.8f;

    /// <summary>How far the clouds must have opened, from 0 to 1, before the middle of the screen is visible.</summary>
    private const float MiddleVisibleFraction = 0.2f;

    private STATE m_state;
    private float m_openFraction;
    private bool m_canOpen;
    private Tween? m_animation;
    private UIEventCallback? onCloudClose;

    public UICloudLoading()
    {
        uiType = UI_TYPE.LoadingUI;
        modal = MODAL_TYPE.MODAL;
        // Starts the screen at once, so that IsClosingOrClosed is true from the first frame.
        startsAtOnce = true;
    }

    public enum STATE
    {
        Idle = 0,
        Closing = 1,
        Close = 2,
        Opening = 3,
        Open = 4,
    }

    /// <summary>Whether the clouds are closing or closed.</summary>
    public static bool IsClosingOrClosed =>
        UIMgr.instance.GetUI(Screen)
            ?.GetComponent<UICloudLoading>() is { IsRunning: true, m_state: STATE.Closing or STATE.Close };

    /// <summary>
    /// Whether the clouds are closing or closed, or still hide the middle of the screen while they open.
    /// </summary>
    public static bool IsCoveringScreen => IsClosingOrClosed
        || UIMgr.instance.GetUI(Screen)
            ?.GetComponent<UICloudLoading>() is { IsRunning: true, m_state: STATE.Opening,
                m_openFraction: < MiddleVisibleFraction };

    /// <param name="autoClose">Whether the clouds open again by themselves; otherwise they wait for
    /// <see cref="NoticeProcessFinish"/>.</param>
    /// <param name="onCloudClose">Called when the clouds hide the whole screen.</param>
    public static void Show(bool autoClose, UIEventCallback? onCloudClose) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("auto_close", autoClose, "on_cloud_close", onCloudClose));

    /// <summary>
    /// Closes the clouds as <see cref="Show"/> does. The coroutine ends when they hide the whole screen.
    /// </summary>
    public static IEnumerator ShowUIAsync(bool autoClose)
    {
        var areCloudsClosed = false;
        Show(autoClose, _ => areCloudsClosed = true);
        while (!areCloudsClosed && UIMgr.instance.IsUIActive(Screen))
            yield return null;
    }

    /// <summary>Reports that the scene behind the clouds is ready, so that they can open.</summary>
    public static void NoticeProcessFinish() => UIMgr.instance.OnEvent(Screen, nameof(OnFinishLoading));

    [Callable]
    public void OnFinishLoading() => m_canOpen = true;

    public bool IsClose() => m_state == STATE.Close;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        ArrowManager.RemoveArrow();
        // Another scene change may still be in progress behind the clouds. In that case, keeps its callback and lets
        // the clouds open only when it has finished.
        m_canOpen = e.ps.GetBool("auto_close") && (m_canOpen || !IsClosingOrClosed);
        onCloudClose += e.ps.GetUIEventCallback("on_cloud_close");
        FindChild("progress")?.SetActive(!m_canOpen);
        var from = m_state == STATE.Idle ? 1 : m_openFraction;
        SetState(STATE.Closing);
        AnimateClouds(from, to: 0, ClosingSeconds * from);
    }

    public override void OnClose(XEvent e)
    {
        m_state = STATE.Idle;
        onCloudClose = null;
        base.OnClose(e);
    }

    /// <summary>Does nothing: the player can't interrupt the transition.</summary>
    public override void OnEscape()
    {
    }

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        if (m_state is STATE.Closing or STATE.Close)
            xLabel("processPrecent").Text = LoadingMgr.instance.GetLoadProgress().ToString("P2",
                CultureInfo.InvariantCulture);
        if (!m_canOpen)
            return;
        if (m_state == STATE.Open)
        {
            CloseUI();
        }
        else if (m_state == STATE.Close)
        {
            FindChild("progress")?.SetActive(false);
            SetState(STATE.Opening);
            AnimateClouds(from: 0, to: 1, OpeningSeconds);
        }
    }

    /// <summary>Sets the state. Closed clouds are shown as a single still picture.</summary>
    private void SetState(STATE state)
    {
        m_state = state;
        xSubObject("shut").SetActive(state == STATE.Close);
        xSubObject("leftCloud").SetActive(state != STATE.Close);
        xSubObject("rightCloud").SetActive(state != STATE.Close);
    }

    /// <summary>Animates the position of both clouds: 0 is the middle of the screen, 1 is outside it.</summary>
    private void AnimateClouds(float from, float to, float seconds)
    {
        var (left, right) = (xWidget<Widget>("leftCloud"), xWidget<Widget>("rightCloud"));
        SetOpenFraction(from);
        // Stops the previous animation, in which the clouds may still be opening.
        m_animation?.Stop();
        m_animation = Tween.Value(from, to, seconds, SetOpenFraction, Object).Ease(Easing.Linear).Then(OnAnimationEnd);

        void SetOpenFraction(float fraction)
        {
            m_openFraction = fraction;
            left.Nudge = new Vector2(-fraction * left.Width, 0);
            right.Nudge = new Vector2(fraction * right.Width, 0);
        }
    }

    private void OnAnimationEnd()
    {
        if (m_state == STATE.Closing)
        {
            SetState(STATE.Close);
            var callback = onCloudClose;
            onCloudClose = null;
            callback?.Invoke(new JsonTree());
        }
        else if (m_state == STATE.Opening)
        {
            m_state = STATE.Open;
            if (GlobalManager.main_actor is { IsDestroyed: false } actor)
                actor.FireEvent("LoadingCloudEnd", JsonTree.Empty);
        }
    }
}
