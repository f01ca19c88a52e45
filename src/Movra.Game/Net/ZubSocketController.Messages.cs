using Google.Protobuf;
using Movra.Protocol;
using Shell.Pb3;

namespace Movra.Game;

public partial class ZubSocketController
{
    private const int MaxKept = 200;

    private static readonly TimeSpan s_maxPing = TimeSpan.FromSeconds(5);

    private readonly Queue<byte[]> m_sent = new();
    // By item, the number of the last order that uses it up.
    private readonly Dictionary<string, int> m_orders = [];
    // The unanswered heartbeats, each with the number of the last order before it.
    private readonly Queue<(string Time, int Orders, DateTime Sent)> m_heartbeats = [];
    private int m_ordered, m_dealtWith;
    private Queue<byte[]> m_requestQueue = new();
    private readonly Queue<byte[]> m_priorityRequestQueue = new();
    private ZubMsgDispatch m_zubMsgDispatch = null!;
    private SocketInbox m_inbox = null!;
    private int m_sentCount;
    private bool m_isLoginAwaited;

    /// <summary>Notes the traffic in <see cref="log"/>, for the debug screens.</summary>
    [NotInTemplate]
    public bool saveLog { get; set; }

    public List<string> log { get; } = [];

    /// <summary>
    /// The number of messages received since the player signed in. The server is told, and sends missing ones again.
    /// </summary>
    public int receivedCount { get; private set; }

    /// <summary>Sends a message; those with priority go before all others.</summary>
    /// <param name="versionNo">1 sends it as JSON, 2 as protobuf.</param>
    public void SendMsg(short msgNo, JsonTree data, bool isPriority = false, int versionNo = SocketFrame.Json)
    {
        var json = data.ToString();
        if (WriteFrame(msgNo, json, versionNo) is not { } frame)
            return;
        if (saveLog && msgNo is not (ZubMsgNo.REQ_GATE_HEARTBEAT or ZubMsgNo.REQ_GATE_USER_LOGIN))
            Note("send", msgNo, json);
        Enqueue(frame, isPriority);
    }

    public void SendMsg(Proto.Types.No msgNo, IMessage msg, bool isPriority)
    {
        if (saveLog && msgNo != Proto.Types.No.ReqGateHeartbeat)
            Note("send", msgNo, msg.ToString()!);
        Enqueue(SocketFrame.Write(SocketFrame.Protobuf, (short)msgNo, msg.ToByteArray()), isPriority);
    }

    /// <summary>Sends a message; the callback gets the next one received with <paramref name="recMsgNo"/>.</summary>
    public void SendMsg(short msgNo, JsonTree data, short recMsgNo, Component owner, CsCallbackFunc? cb)
    {
        if (cb != null)
            m_zubMsgDispatch.RegisterHandlerOnce(recMsgNo, owner, cb);
        SendMsg(msgNo, data);
    }

    /// <summary>
    /// Sends an order that uses up the item "itemId", or its price if the player has none. While the server is still
    /// processing the last order for the item, the cost isn't known: tells the player to wait and returns false.
    /// </summary>
    public bool SendOrder(short msgNo, JsonTree data)
    {
        var item = data.GetString("itemId");
        if (IsOrderPending(item))
        {
            UIMgr.instance.ShowMessage("refresh_cooldown");
            return false;
        }
        m_orders[item] = ++m_ordered;
        SendMsg(msgNo, data);
        NotifyIfQueued();
        Object.Need<WorldLoginController>().SendHeartBeat();
        return true;
    }

    /// <summary>Tells the player that the message just sent has to wait, if the server doesn't respond.</summary>
    public void NotifyIfQueued()
    {
        if (!isConnected
            || m_heartbeats.TryPeek(out var oldest) && DeviceClock.UtcNow - oldest.Sent > s_maxPing)
            UIMgr.instance.ShowMessage("sent_later");
    }

    /// <summary>Whether the server hasn't yet processed the last order that uses up the item.</summary>
    public bool IsOrderPending(string item) => m_orders.GetValueOrDefault(item) > m_dealtWith;

    /// <param name="time">The heartbeat's "ct", which its answer repeats.</param>
    internal void NoteHeartBeat(string time) => m_heartbeats.Enqueue((time, m_ordered, DeviceClock.UtcNow));

    /// <summary>Called when a heartbeat was answered: the server has processed all orders sent before it.</summary>
    /// <returns>When the heartbeat was sent, by the device's clock; null for an unknown one.</returns>
    internal DateTime? OnHeartBeatAnswered(string time)
    {
        if (!m_heartbeats.Any(heartbeat => heartbeat.Time == time))
            return null;
        (string Time, int Orders, DateTime Sent) answered;
        do
            answered = m_heartbeats.Dequeue();
        while (answered.Time != time);
        m_dealtWith = answered.Orders;
        return answered.Sent;
    }

    /// <summary>Called when the login was answered: sends the messages that waited for that.</summary>
    /// <param name="arrived">How many of the earlier messages have reached the server; the others are sent again. Null
    /// if it doesn't know.</param>
    public void ResumeSending(int? arrived)
    {
        m_isLoginAwaited = false;
        if (arrived is { } count)
            m_requestQueue = new Queue<byte[]>(m_sent.TakeLast(m_sentCount - count).Concat(m_requestQueue));
        m_sentCount = arrived ?? 0;
        m_sent.Clear();
    }

    /// <summary>The frame of a message; null when the schema has no such number.</summary>
    internal static byte[]? WriteFrame(short msgNo, string json, int versionNo)
    {
        if (versionNo == SocketFrame.Json || msgNo == ZubMsgNo.REQ_GATE_USER_LOGIN)
            return SocketFrame.Write(msgNo, json);
        if (SocketMessages.NameOf(msgNo) is not { Length: > 0 } name)
            return null;
        var body = SocketMessages.BodyOf(msgNo)
            ?? throw new ArgumentException($"{name} travels as JSON only", nameof(msgNo));
        return SocketFrame.Write(SocketFrame.Protobuf, msgNo, body.Parser.ParseJson(json).ToByteArray());
    }

    private void Enqueue(byte[] frame, bool isPriority)
    {
        (isPriority ? m_priorityRequestQueue : m_requestQueue).Enqueue(frame);
        DebugInfo.AddMsgStat(http: false, send: true, frame.Length);
    }

    /// <summary>
    /// Sends one message per step, so that a backlog doesn't flood the server, and reconnects when the connection is
    /// lost. Steps are in real time, so this goes on while the game is paused.
    /// </summary>
    private IEnumerator ZubSocketSendMainLoop()
    {
        var step = Wait.RealSeconds(Time.FixedStep);
        while (true)
        {
            if (isConnected && webSocket != null
                && (m_priorityRequestQueue.TryDequeue(out var frame) || !m_isLoginAwaited
                && m_requestQueue.TryDequeue(out frame)))
                Send(webSocket, frame);
            else if (GlobalManager.isQuitting)
                yield break;
            else if (m_socketState == SocketState.Disconnect)
                ReConnectToServer();
            yield return step;
        }
    }

    private void Send(WebSocketConnection connection, byte[] bytes)
    {
        connection.Send(bytes);
        if (!SocketFrame.TryRead(bytes, out var frame) || frame.IsPerConnection)
            return;
        m_sentCount++;
        m_sent.Enqueue(bytes);
        if (m_sent.Count > MaxKept)
            m_sent.Dequeue();
    }

    private void OnBinaryMessageReceived(byte[] bytes)
    {
        if (GlobalManager.isQuitting)
            return;
        DebugInfo.AddMsgStat(http: false, send: false, bytes.Length);
        if (!SocketFrame.TryRead(bytes, out var frame))
        {
            Log.Error($"a socket message of {bytes.Length} bytes is not whole and was dropped");
            return;
        }
        if (!frame.IsPerConnection)
            receivedCount++;
        NoteReceived(frame);
        m_inbox.Add(frame);
    }

    private void Deliver(SocketFrame frame, JsonTree body)
    {
        // Logged a second time, to show when the message was delivered, not only when it came in.
        if (frame.Number != ZubMsgNo.ACK_GATE_HEARTBEAT)
            NoteReceived(frame);
        ZubBridge.instance.CheckAge(body);
        ZubBridge.WithBackgroundRequests(() => m_zubMsgDispatch.Dispatch(frame.Number, body));
    }

    private void NoteReceived(SocketFrame frame)
    {
        if (saveLog && frame.Format != SocketFrame.Protobuf && !frame.Payload.IsEmpty)
            Note("get", frame.Number, frame.Text);
    }

    private void Note(string direction, object msgNo, string text) => log.Add(string.Create(
        CultureInfo.InvariantCulture, $"{direction}:{msgNo} data:{Secrets.Mask(text)}  {DeviceClock.Now:HH:mm:ss}"));
}
