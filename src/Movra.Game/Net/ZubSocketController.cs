namespace Movra.Game;

/// <summary>
/// Keeps the connection to the game socket for as long as the player is in the game, and hands what it receives to the
/// <see cref="ZubMsgDispatch"/>. Messages sent while it is down wait for the next connection.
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
    private bool loginSuccess;
    private string errorMsg = "";
    private string m_loggedError = "";
    private bool m_isRepeating;

    /// <summary>True from the first attempt to connect until the player leaves the game.</summary>
    public static bool isStartTcp { get; set; }

    /// <summary>Attempts to connect before the first success; 0 afterwards.</summary>
    public int connectTimes { get; private set; } = 1;

    public string serverUrl { get; private set; } = "";

    public bool isConnected => m_socketState == SocketState.Connected;

    /// <summary>Whether the first connection is being opened, or the login hasn't been answered yet.</summary>
    internal bool isSigningIn => m_socketState == SocketState.Connecting || isConnected && m_isLoginAwaited;

    internal WebSocketConnection? Connection => isConnected ? webSocket : null;

    /// <summary>Whether to log an attempt to connect: a lost server is tried many times a second.</summary>
    private bool IsNews => !loginSuccess || !m_isRepeating;

    /// <summary>
    /// Calls back after each successful connection; "isReconnect" is true if <see cref="ReConnectToServer"/> opened it.
    /// </summary>
    public void SetConnectionListener(Component owner, CsCallbackFunc cb) =>
        m_eventCtrl.SetEventListener(ConnectionEvent, owner, cb);

    public void RemoveConnectionListener(Component owner, CsCallbackFunc cb) =>
        m_eventCtrl.RemoveEventListener(ConnectionEvent, owner, cb);

    /// <summary>Switches to another of the server's socket URLs and remembers it.</summary>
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
        UseLine(index);
        NetworkCheckMgr.SaveFasterTcpUrl(serverUrl);
        Log.Info("change socket url to :" + Secrets.Mask(serverUrl));
        ConnectToServer();
    }

    /// <summary>Opens a new connection in place of the present one.</summary>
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
        if (IsNews)
            Log.Info("-----Opening Web Socket..." + Secrets.Mask(serverUrl));
    }

    /// <summary>
    /// Connects again after a failure. Until the first success each attempt uses the next URL, and the login fails
    /// after the sixth; later the present URL is tried without end.
    /// </summary>
    public void ReConnectToServer()
    {
        if (IsNews)
            Log.Info("websocket reconnecting");
        if (m_socketState == SocketState.Close)
            return;
        if (!loginSuccess)
        {
            if (connectTimes >= loginConnectMax)
            {
                GiveUp();
                return;
            }
            UseLine((urlIndex + 1) % m_socketList.Count);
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
            errorMsg = "the server named no socket";
            GiveUp();
            return;
        }
        ConnectToServer();
        StartRoutine(ZubSocketSendMainLoop());
    }

    protected override void OnStart()
    {
        m_eventCtrl = Object.GetEventController();
        m_zubMsgDispatch = Object.Need<ZubMsgDispatch>();
        m_inbox = new SocketInbox(this, Deliver);
        m_socketList = ResourceManager.UrlsOf("socket_server_url");
        if (m_socketList.Count == 0)
            return;
        var saved = m_socketList.IndexOf(NetworkCheckMgr.GetSaveFasterTcpUrl());
        UseLine(Math.Max(0, saved));
        if (saved >= 0)
            Log.Info($"found save faster tcp url:{Secrets.Mask(serverUrl)}, use it");
        Log.Info("web socket url:" + Secrets.Mask(serverUrl));
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        isStartTcp = false;
        CloseSocketByUser();
    }

    /// <summary>Returns the HTTP status with which the server refused the socket, or else the error.</summary>
    internal static string TextOf(SocketFailure failure) => failure.StatusCode is 0 or SwitchingProtocols
        ? failure.Message
        : $"Status Code from Server: {failure.StatusCode} and Message: {failure.StatusMessage}, req state {failure.RequestState}";

    private void UseLine(int index)
    {
        urlIndex = index;
        serverUrl = m_socketList[index];
    }

    private void GiveUp()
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
        (m_loggedError, m_isRepeating) = ("", false);
        m_socketState = SocketState.Connected;
        m_isLoginAwaited = true;
        // A login that the last connection didn't get to send would be a second one here, and upset the count of
        // messages.
        m_priorityRequestQueue.Clear();
        m_eventCtrl.FireEvent(ConnectionEvent, JsonTree.Create("isReconnect", isReconnect));
    }

    private void OnClosed(int code, string message)
    {
        if (GlobalManager.isQuitting)
            return;
        Lost($"WebSocket closed! Code: {code} Message: {message}");
    }

    private void OnError(SocketFailure failure)
    {
        errorMsg = TextOf(failure);
        Lost($"{Secrets.Mask(serverUrl)}An error occured: {errorMsg}");
    }

    /// <summary>Called when the connection broke; the send loop reconnects. Logs a repeated reason only once.</summary>
    private void Lost(string why)
    {
        CloseSocketByUser();
        m_socketState = SocketState.Disconnect;
        m_isRepeating = why == m_loggedError;
        if (m_isRepeating)
            return;
        m_loggedError = why;
        Log.Error(why);
        ErrorReport.SendExceptionToServer(new IOException(why), null, false);
    }
}
