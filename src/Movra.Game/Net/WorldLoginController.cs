namespace Movra.Game;

/// <summary>Signs the player in on the game socket each time it opens, and sends the heartbeats.</summary>
public sealed class WorldLoginController : XActorBehaviour
{
    private const float SecondsBetweenHeartbeats = 10;
    private const float LoginTimeoutSeconds = 15;

    private ZubSocketController m_socketCtrl = null!;
    private PropController m_propCtrl = null!;
    private LoginState m_loginState;
    private bool m_hasSignedInBefore;
    private double m_lastHeartbeatTime;
    private double m_loginDeadline = double.PositiveInfinity;

    /// <summary>
    /// Signs in on the socket. The returned routine waits for the reply; its result is "ok" or "fail".
    /// </summary>
    public IEnumerator Login(CsCallbackFunc? cb)
    {
        var body = JsonTree.Create(
            "uidk", m_propCtrl.GetString("lord.uidk"), "z", m_propCtrl.GetString("zone"),
            "k", m_propCtrl.GetString("k"), "a", m_propCtrl.GetString("app_id"), "heard", m_socketCtrl.receivedCount);
        if (ZubBridge.instance.socket_ticket is { Length: > 0 } ticket)
            body["ticket"] = ticket;
        m_loginState = LoginState.Logining;
        m_loginDeadline = Time.RealNow + LoginTimeoutSeconds;
        m_socketCtrl.SendMsg(ZubMsgNo.REQ_GATE_USER_LOGIN, body, isPriority: true);
        Log.Info("start websocket login " + Secrets.Mask(body.ToString()));
        return WaitForReply(cb);
    }

    /// <summary>
    /// Waits for the automatic login, which starts whenever the socket opens. The routine's result is "ok" or "fail".
    /// </summary>
    public IEnumerator LoginCheck(CsCallbackFunc? cb)
    {
        if (m_loginState == LoginState.LoginNo)
            m_loginState = LoginState.Logining;
        return WaitForReply(cb);
    }

    public void SendHeartBeat()
    {
        // Without a connection, the heartbeat would be sent much later, and the measured delay would mean nothing.
        if (!m_socketCtrl.isConnected)
            return;
        m_lastHeartbeatTime = Time.Now;
        var now = TimeMgr.instance.GetTimeStampMilli().ToString(CultureInfo.InvariantCulture);
        m_socketCtrl.AddHeartBeat(now);
        m_socketCtrl.SendMsg(ZubMsgNo.REQ_GATE_HEARTBEAT,
            JsonTree.Create("ct", now, "p", 0, "sceneId", 10003, "heard", m_socketCtrl.receivedCount));
        // Retry a failed resync here too, because the next request may not come for a long time.
        ZubBridge.instance.ResyncIfNeeded();
    }

    protected override void OnStart()
    {
        m_socketCtrl = Object.Need<ZubSocketController>();
        m_propCtrl = Object.GetPropController();
        var dispatch = Object.Need<ZubMsgDispatch>();
        dispatch.RegisterHandler(ZubMsgNo.ACK_GATE_USER_LOGIN_SUCC, this, OnLoginSuccess);
        dispatch.RegisterHandler(ZubMsgNo.ACK_GATE_USER_LOGIN_FAIL, this, _ =>
        {
            m_loginState = LoginState.LoginFail;
            m_socketCtrl.ResumeSending(null);
        });
        dispatch.RegisterHandler(ZubMsgNo.ACK_GATE_USER_LOGIN_TICK, this, _ =>
        {
            m_loginState = LoginState.LoginKick;
            ZubBridge.ShowSignedInElsewhereNotice();
        });
        m_socketCtrl.SetConnectionListener(this, _ => StartRoutine(Login(null)));
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        if (m_loginState == LoginState.LoginSuccess && Time.Now - m_lastHeartbeatTime > SecondsBetweenHeartbeats)
            SendHeartBeat();
    }

    private void OnLoginSuccess(XEvent e)
    {
        m_loginState = LoginState.LoginSuccess;
        var hasAllMessages = e.ps.GetBool("is_whole");
        m_socketCtrl.ResumeSending(hasAllMessages ? e.ps.GetInt("heard") : null);
        SendHeartBeat();
        if (m_hasSignedInBefore && !hasAllMessages)
            ZubBridge.instance.Resync();
        m_hasSignedInBefore = true;
    }

    private IEnumerator WaitForReply(CsCallbackFunc? cb)
    {
        while (m_loginState == LoginState.Logining)
        {
            if (Time.RealNow > m_loginDeadline)
                ReconnectAfterTimeout();
            else
                yield return null;
        }
        var result = m_loginState == LoginState.LoginSuccess ? "ok" : "fail";
        Log.Info(result == "ok" ? "websocket login success" : "websocket login fail");
        cb?.Invoke(XEvent.Create("zub_login", "result", result));
        yield return result;
    }

    /// <summary>
    /// Gives up on the login because the server hasn't replied in time, and opens a new connection, which starts
    /// another login. Until then the game continues without socket messages.
    /// </summary>
    private void ReconnectAfterTimeout()
    {
        m_loginState = LoginState.LoginFail;
        if (m_socketCtrl.isConnected)
            m_socketCtrl.ReConnectToServer();
    }
}
