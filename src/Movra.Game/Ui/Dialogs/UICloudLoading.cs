namespace Movra.Game;

/// <summary>Clouds that meet over the screen, hide what changes below them and part again.</summary>
public sealed class UICloudLoading : XUI
{
    private const string Screen = "CloudLoadingUI";
    private const float ClosingSeconds = 0.5f;
    private const float OpeningSeconds = 0.8f;

    /// <summary>How far they have parted when whoever stands in the middle can be seen.</summary>
    private const float MiddleSeen = 0.2f;

    private STATE m_state;
    private float m_parted;
    private bool m_finishLoading;
    private Tween? m_move;
    private UIEventCallback? onCloudClose;

    public UICloudLoading()
    {
        uiType = UI_TYPE.LoadingUI;
        modal = MODAL_TYPE.MODAL;
        // From the first frame on nothing else may begin.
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

    /// <summary>Until they begin to part.</summary>
    public static bool IsChanging =>
        UIMgr.instance.GetUI(Screen)
            ?.GetComponent<UICloudLoading>() is { IsRunning: true, m_state: STATE.Closing or STATE.Close };

    /// <summary>Until the middle of the screen can be seen.</summary>
    public static bool IsHiding => IsChanging
        || UIMgr.instance.GetUI(Screen)
            ?.GetComponent<UICloudLoading>() is { IsRunning: true, m_state: STATE.Opening, m_parted: < MiddleSeen };

    /// <param name="autoClose">The clouds part again as soon as the call is through.</param>
    /// <param name="onCloudClose">Called while they hide everything.</param>
    public static void Show(bool autoClose, UIEventCallback? onCloudClose) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("auto_close", autoClose, "on_cloud_close", onCloudClose));

    /// <summary>As <see cref="Show"/>; the routine ends when the clouds hide everything.</summary>
    public static IEnumerator ShowUIAsync(bool autoClose)
    {
        var hidden = false;
        Show(autoClose, _ => hidden = true);
        while (!hidden && UIMgr.instance.IsUIActive(Screen))
            yield return null;
    }

    /// <summary>What the clouds hid is ready.</summary>
    public static void NoticeProcessFinish() => UIMgr.instance.OnEvent(Screen, nameof(OnFinishLoading));

    [Callable]
    public void OnFinishLoading() => m_finishLoading = true;

    public bool IsClose() => m_state == STATE.Close;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        ArrowManager.RemoveArrow();
        // A second change behind the same clouds neither drops the first nor opens them before it is through.
        m_finishLoading = e.ps.GetBool("auto_close") && (m_finishLoading || !IsChanging);
        onCloudClose += e.ps.GetUIEventCallback("on_cloud_close");
        FindChild("progress")?.SetActive(!m_finishLoading);
        var from = m_state == STATE.Idle ? 1 : m_parted;
        Enter(STATE.Closing);
        Move(from, to: 0, ClosingSeconds * from);
    }

    public override void OnClose(XEvent e)
    {
        m_state = STATE.Idle;
        onCloudClose = null;
        base.OnClose(e);
    }

    /// <summary>A change under way can't be left.</summary>
    public override void OnEscape()
    {
    }

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        if (m_state is STATE.Closing or STATE.Close)
            xLabel("processPrecent").Text = LoadingMgr.instance.GetLoadProgress().ToString("P2",
                CultureInfo.InvariantCulture);
        if (!m_finishLoading)
            return;
        if (m_state == STATE.Open)
        {
            CloseUI();
        }
        else if (m_state == STATE.Close)
        {
            FindChild("progress")?.SetActive(false);
            Enter(STATE.Opening);
            Move(from: 0, to: 1, OpeningSeconds);
        }
    }

    /// <summary>While they are shut, nothing behind them is drawn, and they themselves only once.</summary>
    private void Enter(STATE state)
    {
        m_state = state;
        xSubObject("shut").SetActive(state == STATE.Close);
        xSubObject("leftCloud").SetActive(state != STATE.Close);
        xSubObject("rightCloud").SetActive(state != STATE.Close);
    }

    /// <summary>Moves both clouds between the middle (0) and outside the screen (1).</summary>
    private void Move(float from, float to, float seconds)
    {
        var (left, right) = (xWidget<Widget>("leftCloud"), xWidget<Widget>("rightCloud"));
        Place(from);
        // They may be asked to close again while they part.
        m_move?.Stop();
        m_move = Tween.Value(from, to, seconds, Place, Object).Ease(Easing.Linear).Then(Arrive);

        void Place(float share)
        {
            m_parted = share;
            left.Nudge = new Vector2(-share * left.Width, 0);
            right.Nudge = new Vector2(share * right.Width, 0);
        }
    }

    private void Arrive()
    {
        if (m_state == STATE.Closing)
        {
            Enter(STATE.Close);
            var change = onCloudClose;
            onCloudClose = null;
            change?.Invoke(new JsonTree());
        }
        else if (m_state == STATE.Opening)
        {
            m_state = STATE.Open;
            if (GlobalManager.main_actor is { IsDestroyed: false } actor)
                actor.FireEvent("LoadingCloudEnd", JsonTree.Empty);
        }
    }
}
