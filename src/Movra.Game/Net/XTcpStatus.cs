namespace Movra.Game;

/// <summary>
/// Shows the quality of the connection to the game socket. With <see cref="isShowAlert"/>, a slow connection is also
/// measured more often, and can be reported to the server.
/// </summary>
public sealed class XTcpStatus : XUIBehaviour
{
    private const int SlowDelay = 1000;
    private const int NoConnection = 9999;
    private const float SecondsBetweenPings = 2;

    // Seconds between reports to the server. After the last value, they start again with the first.
    private static readonly int[] m_sendReportIntervals = [60, 120, 180, 300, 600];

    private Sprite m_status = null!;
    private AlphaTween? m_flash;
    private SceneObject? m_alert;
    private SceneObject? m_disconnect;
    private SceneObject m_content = null!;
    private SceneObject? m_background;
    private Label? m_title;
    private Label? m_value;
    private int m_shownDelay = -1;
    private int m_sendReportIndex;
    private double m_nextSendReportTime;
    // The game time from which the next additional heartbeat may be sent.
    private double m_lastSendHeartBeatTime;

    /// <summary>Whether the symbol flashes while the connection is slow.</summary>
    public bool isFlash { get; set; }

    /// <summary>Whether a slow connection shows the child "alertWg" and is measured more often.</summary>
    public bool isShowAlert { get; set; }

    /// <summary>
    /// Whether a slow connection is reported to the server. Has no effect without <see cref="isShowAlert"/>.
    /// </summary>
    public bool isSendReport { get; set; }

    /// <summary>Whether the delay is also shown while the connection is good.</summary>
    public bool isAlwaysDisplay { get; set; }

    /// <summary>Whether the child "tcpDisconnect" stays hidden while there is no connection.</summary>
    public bool isHideWhenDisconnect { get; set; }

    /// <summary>Whether to show only the symbol, without the milliseconds.</summary>
    public bool isHidePingText { get; set; }

    // The colours of the delay's text: below 1 second, below 2 seconds, and from 2 seconds.
    public Color good { get; set; } = Color.White;
    public Color slow { get; set; } = Color.White;
    public Color bad { get; set; } = Color.White;

    private static SceneObject? Player => GlobalManager.main_actor is { IsDestroyed: false } actor ? actor : null;

    private static bool IsConnected => Player?.GetComponent<ZubSocketController>() is { isConnected: true };

    /// <summary>Returns the sprite for a delay in milliseconds.</summary>
    public static string GetSignalSprite(int delay) => delay switch
    {
        < 400 => "xinhao_lv4ge",
        < 700 => "xinhao_lv3ge",
        < 1000 => "xinhao_lv2ge",
        < 2000 => "xinhao_huang3ge",
        < 3000 => "xinhao_hong2ge",
        _ => "xinhao_hong1ge",
    };

    protected override void OnStart()
    {
        base.OnStart();
        m_status = xWidget<Sprite>("tcpStatus");
        m_flash = m_status.Object.GetComponent<AlphaTween>();
        m_alert = FindChild("alertWg");
        m_disconnect = Object.FindSubObject("tcpDisconnect");
        m_content = Object.Need("tcpContent");
        m_background = FindChild("tcpBg");
        m_title = FindWidget<Label>("tcpPingTitle");
        m_value = FindWidget<Label>("tcpPingValue");
        if (m_flash != null)
            m_flash.Enabled = false;
        m_status.Alpha = 1;
        m_alert?.SetActive(isShowAlert);
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        var isConnected = IsConnected;
        var delay = isConnected ? GlobalManager.instance.averageTcpPing : NoConnection;
        ShowStatus(delay, isConnected);
        if (isShowAlert)
            HandleSlowConnection(delay, isConnected);
    }

    private Color GetPingColor(int delay) => delay < SlowDelay ? good : delay < 2 * SlowDelay ? slow : bad;

    private void ShowStatus(int delay, bool isConnected)
    {
        m_disconnect?.SetActive(!isConnected && !isHideWhenDisconnect);
        m_content.SetActive(isConnected && (delay >= SlowDelay || isAlwaysDisplay));
        if (delay == m_shownDelay)
            return;
        m_shownDelay = delay;
        m_background?.SetActive(true);
        m_title?.Object.SetActive(!isHidePingText);
        if (m_value != null)
        {
            m_value.Object.SetActive(!isHidePingText);
            m_value.Text = StringPool.Get($"{delay} ms");
            m_value.Color = GetPingColor(delay);
        }
        m_status.SetSpriteName(GetSignalSprite(delay));
        if (isFlash && m_flash != null)
            UpdateFlashing(m_flash, delay);
    }

    private void UpdateFlashing(AlphaTween flash, int delay)
    {
        flash.Enabled = delay > SlowDelay;
        flash.Duration = delay > 3 * SlowDelay ? 0.1f : delay > 2 * SlowDelay ? 0.4f : 0.6f;
        if (!flash.Enabled)
            m_status.Alpha = 1;
    }

    private void HandleSlowConnection(int delay, bool isConnected)
    {
        m_alert?.SetActive(delay > SlowDelay);
        if (delay <= SlowDelay)
        {
            m_sendReportIndex = 0;
            return;
        }
        if (isSendReport && Time.Now > m_nextSendReportTime)
        {
            m_nextSendReportTime = Time.Now + m_sendReportIntervals[m_sendReportIndex];
            m_sendReportIndex = (m_sendReportIndex + 1) % m_sendReportIntervals.Length;
            if (isConnected)
                SendReport(delay);
        }
        if (Time.Now > m_lastSendHeartBeatTime)
        {
            m_lastSendHeartBeatTime = Time.Now + SecondsBetweenPings;
            Player?.GetComponent<WorldLoginController>()?.SendHeartBeat();
        }
    }

    private static void SendReport(int delay)
    {
        var form = JsonTree.Create("ping", (float)delay, "kid", Player!.GetMainActorController().k);
        var requestMgr = GlobalManager.requestMgr;
        requestMgr.WithSilentErrors(() =>
            requestMgr.Request("ClientAction.pingStat", form, null, showLoading: false, msg_block: false));
        Log.Info("Send ping Report");
    }
}
