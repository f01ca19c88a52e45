using Google.Protobuf;
using Movra.Protocol;
using Shell.Pb3;

namespace Movra.Game;

public partial class ZubSocketController
{
    private const int MaxStoredMessages = 200;

    private static readonly TimeSpan s_slowReplyTime = TimeSpan.FromSeconds(5);

    private readonly Queue<byte[]> m_sentMessages = new();
    // For each item, the sequence number of the last order that uses it up.
    private readonly Dictionary<string, int> m_lastOrderByItem = [];
    // The heartbeats without a reply, each with the sequence number of the last order sent before it.
    private readonly Queue<(string Time, int Orders, DateTime Sent)> m_heartbeats = [];
    private int m_sentOrderCount, m_processedOrderCount;
    private Queue<byte[]> m_requestQueue = new();
    private readonly Queue<byte[]> m_priorityRequestQueue = new();
    private ZubMsgDispatch m_zubMsgDispatch = null!;
    private SocketInbox m_inbox = null!;
    private int m_sentCount;
    private bool m_isLoginPending;

    /// <summary>Whether to record the traffic in <see cref="log"/>, for the debug screens.</summary>
    [NotInTemplate]
    public bool saveLog { get; set; }

    public List<string> log { get; } = [];

    /// <summary>
    /// The number of messages received since the player signed in, without those that only concern the connection. The
    /// client reports this number, so that the server can send missing messages again.
    /// </summary>
    public int receivedCount { get; private set; }

    /// <summary>
    /// Sends a message, or queues it until there is a connection. Messages with priority are sent before all others.
    /// </summary>
    /// <param name="versionNo">1 sends it as JSON, 2 as protobuf.</param>
    public void SendMsg(short msgNo, JsonTree data, bool isPriority = false, int versionNo = SocketFrame.Json)
    {
        var json = data.ToString();
        if (EncodeFrame(msgNo, json, versionNo) is not { } frame)
            return;
        if (saveLog && msgNo is not (ZubMsgNo.REQ_GATE_HEARTBEAT or ZubMsgNo.REQ_GATE_USER_LOGIN))
            AddToLog("send", msgNo, json);
        Enqueue(frame, isPriority);
    }

    public void SendMsg(Proto.Types.No msgNo, IMessage msg, bool isPriority)
    {
        if (saveLog && msgNo != Proto.Types.No.ReqGateHeartbeat)
            AddToLog("send", msgNo, msg.ToString()!);
        Enqueue(SocketFrame.Encode(SocketFrame.Protobuf, (short)msgNo, msg.ToByteArray()), isPriority);
    }

    /// <summary>
    /// Sends a message. The callback is called once, with the next message received that has the number <paramref
    /// name="recMsgNo"/>.
    /// </summary>
    public void SendMsg(short msgNo, JsonTree data, short recMsgNo, Component owner, CsCallbackFunc? cb)
    {
        if (cb != null)
            m_zubMsgDispatch.RegisterHandlerOnce(recMsgNo, owner, cb);
        SendMsg(msgNo, data);
    }

    /// <summary>
    /// Sends an order that uses up the item "itemId", or that costs the item's price if the player has none. Which of
    /// the two applies isn't known while the server is still processing the last order for the item. In that case,
    /// tells the player to wait and returns false.
    /// </summary>
    public bool SendOrder(short msgNo, JsonTree data)
    {
        var item = data.GetString("itemId");
        if (IsOrderPending(item))
        {
            UIMgr.instance.ShowMessage("refresh_cooldown");
            return false;
        }
        m_lastOrderByItem[item] = ++m_sentOrderCount;
        SendMsg(msgNo, data);
        NotifyIfQueued();
        Object.Need<WorldLoginController>().SendHeartBeat();
        return true;
    }

    /// <summary>
    /// Tells the player that the message just sent has to wait, if there is no connection or the server is slow to
    /// respond.
    /// </summary>
    public void NotifyIfQueued()
    {
        if (!isConnected
            || m_heartbeats.TryPeek(out var oldest) && DeviceClock.UtcNow - oldest.Sent > s_slowReplyTime)
            UIMgr.instance.ShowMessage("sent_later");
    }

    /// <summary>Whether the server hasn't yet processed the last order that uses up the item.</summary>
    public bool IsOrderPending(string item) => m_lastOrderByItem.GetValueOrDefault(item) > m_processedOrderCount;

    /// <param name="time">The heartbeat's "ct", which the server's reply repeats.</param>
    internal void AddHeartBeat(string time) => m_heartbeats.Enqueue((time, m_sentOrderCount, DeviceClock.UtcNow));

    /// <summary>
    /// Called when the server has replied to a heartbeat, and thus processed all orders sent before that heartbeat.
    /// </summary>
    /// <returns>The time at which the heartbeat was sent, by the device's clock; null for an unknown
    /// heartbeat.</returns>
    internal DateTime? OnHeartBeatReply(string time)
    {
        if (!m_heartbeats.Any(heartbeat => heartbeat.Time == time))
            return null;
        (string Time, int Orders, DateTime Sent) answeredHeartbeat;
        do
            answeredHeartbeat = m_heartbeats.Dequeue();
        while (answeredHeartbeat.Time != time);
        m_processedOrderCount = answeredHeartbeat.Orders;
        return answeredHeartbeat.Sent;
    }

    /// <summary>
    /// Called when the server has replied to the login. Allows the sending of other messages, and repeats those that
    /// the server has missed.
    /// </summary>
    /// <param name="receivedByServer">How many of the earlier messages have reached the server; the others are sent
    /// again. Null if the server doesn't know.</param>
    public void ResumeSending(int? receivedByServer)
    {
        m_isLoginPending = false;
        if (receivedByServer is { } count)
            m_requestQueue = new Queue<byte[]>(m_sentMessages.TakeLast(m_sentCount - count).Concat(m_requestQueue));
        m_sentCount = receivedByServer ?? 0;
        m_sentMessages.Clear();
    }

    /// <summary>
    /// Returns the message in the format of the game socket; null if it should be protobuf, but the schema has no
    /// message with this number.
    /// </summary>
    internal static byte[]? EncodeFrame(short msgNo, string json, int versionNo)
    {
        if (versionNo == SocketFrame.Json || msgNo == ZubMsgNo.REQ_GATE_USER_LOGIN)
            return SocketFrame.Encode(msgNo, json);
        if (SocketMessages.NameOf(msgNo) is not { Length: > 0 } name)
            return null;
        var body = SocketMessages.GetBodyType(msgNo)
            ?? throw new ArgumentException($"{name} can only be sent as JSON", nameof(msgNo));
        return SocketFrame.Encode(SocketFrame.Protobuf, msgNo, body.Parser.ParseJson(json).ToByteArray());
    }

    private void Enqueue(byte[] frame, bool isPriority)
    {
        (isPriority ? m_priorityRequestQueue : m_requestQueue).Enqueue(frame);
        DebugInfo.AddMsgStat(http: false, send: true, frame.Length);
    }

    /// <summary>
    /// Sends one message at a time, at fixed intervals, so that a backlog doesn't flood the server. Reconnects if the
    /// connection is lost. Uses real time, so that it also runs while the game is paused.
    /// </summary>
    private IEnumerator ZubSocketSendMainLoop()
    {
        var sendInterval = Wait.RealSeconds(Time.FixedStep);
        while (true)
        {
            if (isConnected && webSocket != null
                && (m_priorityRequestQueue.TryDequeue(out var frame) || !m_isLoginPending
                && m_requestQueue.TryDequeue(out frame)))
                Send(webSocket, frame);
            else if (GlobalManager.isQuitting)
                yield break;
            else if (m_socketState == SocketState.Disconnect)
                ReConnectToServer();
            yield return sendInterval;
        }
    }

    private void Send(WebSocketConnection connection, byte[] bytes)
    {
        connection.Send(bytes);
        if (!SocketFrame.TryRead(bytes, out var frame) || frame.IsPerConnection)
            return;
        m_sentCount++;
        m_sentMessages.Enqueue(bytes);
        if (m_sentMessages.Count > MaxStoredMessages)
            m_sentMessages.Dequeue();
    }

    private void OnBinaryMessageReceived(byte[] bytes)
    {
        if (GlobalManager.isQuitting)
            return;
        DebugInfo.AddMsgStat(http: false, send: false, bytes.Length);
        if (!SocketFrame.TryRead(bytes, out var frame))
        {
            Log.Error($"a socket message of {bytes.Length} bytes is incomplete and was dropped");
            return;
        }
        if (!frame.IsPerConnection)
            receivedCount++;
        LogReceived(frame);
        m_inbox.Add(frame);
    }

    private void Dispatch(SocketFrame frame, JsonTree body)
    {
        // Log the message a second time, to show when it was handled and not only when it arrived.
        if (frame.Number != ZubMsgNo.ACK_GATE_HEARTBEAT)
            LogReceived(frame);
        ZubBridge.instance.ResyncIfOutOfOrder(body);
        ZubBridge.WithBackgroundRequests(() => m_zubMsgDispatch.Dispatch(frame.Number, body));
    }

    private void LogReceived(SocketFrame frame)
    {
        if (saveLog && frame.Format != SocketFrame.Protobuf && !frame.Payload.IsEmpty)
            AddToLog("get", frame.Number, frame.Text);
    }

    private void AddToLog(string direction, object msgNo, string text) => log.Add(string.Create(
        CultureInfo.InvariantCulture, $"{direction}:{msgNo} data:{Secrets.Mask(text)}  {DeviceClock.Now:HH:mm:ss}"));
}
