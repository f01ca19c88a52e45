namespace Movra.Game;

/// <summary>Tells the game socket who the player is each time it opens, and keeps its heartbeat.</summary>
public sealed class WorldLoginController : XActorBehaviour
{
    private const float SecondsBetweenHeartbeats = 10;
    private const float SecondsToAnswer = 15;

    private ZubSocketController m_socketCtrl = null!;
    private PropController m_propCtrl = null!;
    private LoginState m_loginState;
    private bool m_wasSignedIn;
    private double m_lastHeartbeatTime;
    private double m_answerDue = double.PositiveInfinity;

    /// <summary>A step routine that signs in and waits for the answer; its result is "ok" or "fail".</summary>
    public IEnumerator Login(CsCallbackFunc? cb)
    {
        var body = JsonTree.Create(
            "uidk", m_propCtrl.GetString("lord.uidk"), "z", m_propCtrl.GetString("zone"),
            "k", m_propCtrl.GetString("k"), "a", m_propCtrl.GetString("app_id"), "heard", m_socketCtrl.heard);
        if (ZubBridge.instance.socket_ticket is { Length: > 0 } ticket)
            body["ticket"] = ticket;
        m_loginState = LoginState.Logining;
        m_answerDue = Time.RealNow + SecondsToAnswer;
        m_socketCtrl.SendMsg(ZubMsgNo.REQ_GATE_USER_LOGIN, body, isPriority: true);
        Log.Info("start websocket login " + Secrets.Mask(body.ToString()));
        return WaitForAnswer(cb);
    }

    /// <summary>As <see cref="Login"/>, but only waits: for the first login when there was none yet.</summary>
    public IEnumerator LoginCheck(CsCallbackFunc? cb)
    {
        if (m_loginState == LoginState.LoginNo)
            m_loginState = LoginState.Logining;
        return WaitForAnswer(cb);
    }

    public void SendHeartBeat()
    {
        // One that waits for the next connection would measure nothing.
        if (!m_socketCtrl.isConnected)
            return;
        m_lastHeartbeatTime = Time.Now;
        var now = TimeMgr.instance.GetTimeStampMilli().ToString(CultureInfo.InvariantCulture);
        m_socketCtrl.NoteHeartBeat(now);
        m_socketCtrl.SendMsg(ZubMsgNo.REQ_GATE_HEARTBEAT,
            JsonTree.Create("ct", now, "p", 0, "sceneId", 10003, "heard", m_socketCtrl.heard));
        // Where it failed before, the player may ask nothing for long that would show that the line is back.
        ZubBridge.instance.CatchUp();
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
            m_socketCtrl.GoOn(null);
        });
        dispatch.RegisterHandler(ZubMsgNo.ACK_GATE_USER_LOGIN_TICK, this, _ =>
        {
            m_loginState = LoginState.LoginKick;
            ZubBridge.TellDisplaced();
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
        var isWhole = e.ps.GetBool("is_whole");
        m_socketCtrl.GoOn(isWhole ? e.ps.GetInt("heard") : null);
        SendHeartBeat();
        if (m_wasSignedIn && !isWhole)
            ZubBridge.instance.FetchMissed();
        m_wasSignedIn = true;
    }

    private IEnumerator WaitForAnswer(CsCallbackFunc? cb)
    {
        while (m_loginState == LoginState.Logining)
        {
            if (Time.RealNow > m_answerDue)
                Renew();
            else
                yield return null;
        }
        var result = m_loginState == LoginState.LoginSuccess ? "ok" : "fail";
        Log.Info(result == "ok" ? "websocket login success" : "websocket login fail");
        cb?.Invoke(XEvent.Create("zub_login", "result", result));
        yield return result;
    }

    /// <summary>
    /// A server that doesn't answer the login is lost. The game goes on meanwhile, without what it pushes.
    /// </summary>
    private void Renew()
    {
        m_loginState = LoginState.LoginFail;
        if (m_socketCtrl.isConnected)
            m_socketCtrl.ReConnectToServer();
    }
}
