namespace Movra.Game;

/// <summary>
/// Keeps the connection to the game socket open while the player is in the game, and passes received messages to the
/// <see cref="ZubMsgDispatch"/>. Without a connection, messages are queued.
/// </summary>
public sealed partial class ZubSocketController : XActorBehaviour
{
    private const string ConnectionEvent = "socket_connection";
    private const int SwitchingProtocols = 101;
    private const int loginConnectMax = 6;

    private EventController m_eventCtrl = null!;
    private WebSocketConnection? webSocket;
    private SocketState m_socketState = SocketState.Disconnect;
    private List<string> m_socketList = [];
    private int urlIndex;
    // Whether a connection has been opened at least once.
    private bool loginSuccess;
    private string errorMsg = "";
    private string m_loggedError = "";
    private bool m_isErrorRepeated;

    /// <summary>True from the first attempt to connect until the player leaves the game.</summary>
    public static bool isStartTcp { get; set; }

    /// <summary>The number of attempts to connect before the first success; 0 afterwards.</summary>
    public int connectTimes { get; private set; } = 1;

    public string serverUrl { get; private set; } = "";

    public bool isConnected => m_socketState == SocketState.Connected;

    /// <summary>
    /// Whether a connection is being opened, except by <see cref="ReConnectToServer"/>, or the server hasn't replied to
    /// the login yet.
    /// </summary>
    internal bool isSigningIn => m_socketState == SocketState.Connecting || isConnected && m_isLoginPending;

    internal WebSocketConnection? Connection => isConnected ? webSocket : null;

    /// <summary>
    /// Whether to log an attempt to connect. False while the same error repeats after a lost connection, because
    /// attempts can follow each other many times a second.
    /// </summary>
    private bool ShouldLogAttempt => !loginSuccess || !m_isErrorRepeated;

    /// <summary>
    /// Registers a callback for each successful connection. "isReconnect" is true if <see cref="ReConnectToServer"/>
    /// opened it.
    /// </summary>
    public void SetConnectionListener(Component owner, CsCallbackFunc cb) =>
        m_eventCtrl.SetEventListener(ConnectionEvent, owner, cb);

    public void RemoveConnectionListener(Component owner, CsCallbackFunc cb) =>
        m_eventCtrl.RemoveEventListener(ConnectionEvent, owner, cb);

    /// <summary>Switches to another of the server's socket URLs and stores that choice.</summary>
    public void ChangeSocketUrl(int index)
    {
        if (index < 0 || index >= m_socketList.Count)
        {
            GlobalManager.LogError("try to change socket url index error:" + index);
            return;
        }
        if (index == urlIndex)
        {
            Log.Info("socket url not need change :" + Secrets.Mask(serverUrl));
            return;
        }
        UseUrl(index);
        NetworkCheckMgr.SaveFasterTcpUrl(serverUrl);
        Log.Info("change socket url to :" + Secrets.Mask(serverUrl));
        ConnectToServer();
    }

    /// <summary>Closes the current connection and opens a new one.</summary>
    public void ConnectToServer()
    {
        CloseSocketByUser();
        webSocket = new WebSocketConnection(serverUrl)
        {
            Opened = OnOpen,
            BinaryReceived = OnBinaryMessageReceived,
            Closed = OnClosed,
            Failed = OnError,
        };
        webSocket.Open();
        m_socketState = SocketState.Connecting;
        if (ShouldLogAttempt)
            Log.Info("-----Opening Web Socket..." + Secrets.Mask(serverUrl));
    }

    /// <summary>
    /// Connects again after a failure. Before the first success, each attempt uses the next URL, and the login fails
    /// after the sixth attempt. Later, the current URL is tried without limit.
    /// </summary>
    public void ReConnectToServer()
    {
        if (ShouldLogAttempt)
            Log.Info("websocket reconnecting");
        if (m_socketState == SocketState.Close)
            return;
        if (!loginSuccess)
        {
            if (connectTimes >= loginConnectMax)
            {
                FailLogin();
                return;
            }
            UseUrl((urlIndex + 1) % m_socketList.Count);
            Log.Info($"urlIndex:{urlIndex}  url:{Secrets.Mask(serverUrl)}");
            connectTimes++;
        }
        ConnectToServer();
        m_socketState = SocketState.ReConnecting;
    }

    /// <summary>Closes the connection without calling its handlers.</summary>
    public void CloseSocketByUser()
    {
        webSocket?.ClearHandlers();
        webSocket?.Close();
        webSocket = null;
    }

    public override void OnLateStart()
    {
        connectTimes = 1;
        isStartTcp = true;
        if (m_socketList.Count == 0)
        {
            errorMsg = "the server configuration has no socket URL";
            FailLogin();
            return;
        }
        ConnectToServer();
        StartRoutine(ZubSocketSendMainLoop());
    }

    protected override void OnStart()
    {
        m_eventCtrl = Object.GetEventController();
        m_zubMsgDispatch = Object.Need<ZubMsgDispatch>();
        m_inbox = new SocketInbox(this, Dispatch);
        m_socketList = ResourceManager.GetUrls("socket_server_url");
        if (m_socketList.Count == 0)
            return;
        var savedIndex = m_socketList.IndexOf(NetworkCheckMgr.GetSaveFasterTcpUrl());
        UseUrl(Math.Max(0, savedIndex));
        if (savedIndex >= 0)
            Log.Info($"found save faster tcp url:{Secrets.Mask(serverUrl)}, use it");
        Log.Info("web socket url:" + Secrets.Mask(serverUrl));
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        isStartTcp = false;
        CloseSocketByUser();
    }

    /// <summary>
    /// Returns the HTTP status with which the server refused the connection, or else the error message.
    /// </summary>
    internal static string GetErrorText(SocketFailure failure) => failure.StatusCode is 0 or SwitchingProtocols
        ? failure.Message
        : $"Status Code from Server: {failure.StatusCode} and Message: {failure.StatusMessage}, req state {failure.RequestState}";

    private void UseUrl(int index)
    {
        urlIndex = index;
        serverUrl = m_socketList[index];
    }

    private void FailLogin()
    {
        CloseSocketByUser();
        m_socketState = SocketState.Close;
        GlobalManager.instance.eventService.FireEvent(
            CommonEventName.Login_Process_Break, JsonTree.Create("Method", "socket_connect", "error", errorMsg));
    }

    private void OnOpen()
    {
        Log.Info("------WebSocket Open!" + Secrets.Mask(serverUrl));
        var isReconnect = m_socketState != SocketState.Connecting;
        connectTimes = 0;
        loginSuccess = true;
        (m_loggedError, m_isErrorRepeated) = ("", false);
        m_socketState = SocketState.Connected;
        m_isLoginPending = true;
        // Discard a login that wasn't sent on the last connection: the new connection sends its own, and a second login
        // would upset the message counts.
        m_priorityRequestQueue.Clear();
        m_eventCtrl.FireEvent(ConnectionEvent, JsonTree.Create("isReconnect", isReconnect));
    }

    private void OnClosed(int code, string message)
    {
        if (GlobalManager.isQuitting)
            return;
        OnConnectionLost($"WebSocket closed! Code: {code} Message: {message}");
    }

    private void OnError(SocketFailure failure)
    {
        errorMsg = GetErrorText(failure);
        OnConnectionLost($"{Secrets.Mask(serverUrl)}An error occured: {errorMsg}");
    }

    /// <summary>
    /// Called when the connection is lost; the send loop then reconnects. Logs and reports a repeated reason only once.
    /// </summary>
    private void OnConnectionLost(string reason)
    {
        CloseSocketByUser();
        m_socketState = SocketState.Disconnect;
        m_isErrorRepeated = reason == m_loggedError;
        if (m_isErrorRepeated)
            return;
        m_loggedError = reason;
        Log.Error(reason);
        ErrorReport.SendExceptionToServer(new IOException(reason), null, false);
    }
}
