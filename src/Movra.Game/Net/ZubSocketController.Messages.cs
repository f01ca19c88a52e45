using Google.Protobuf;
using Movra.Protocol;
using Shell.Pb3;

namespace Movra.Game;

public partial class ZubSocketController
{
    private const int MostKept = 200;

    private static readonly TimeSpan s_longestPing = TimeSpan.FromSeconds(5);

    private readonly Queue<byte[]> m_sent = new();
    // By item, the number of the last order that takes it; and by heartbeat, that of the last order before it.
    private readonly Dictionary<string, int> m_orders = [];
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
    /// How many messages came since the player signed in. The server sends again what a broken line has swallowed.
    /// </summary>
    public int heard { get; private set; }

    /// <summary>Sends a message; those with priority go before all others.</summary>
    /// <param name="versionNo">1 sends JSON, 2 the number's protobuf message.</param>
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

    /// <summary>Sends a message; the callback hears the next message of the number that answers it.</summary>
    public void SendMsg(short msgNo, JsonTree data, short recMsgNo, Component owner, CsCallbackFunc? cb)
    {
        if (cb != null)
            m_zubMsgDispatch.RegisterHandlerOnce(recMsgNo, owner, cb);
        SendMsg(msgNo, data);
    }

    /// <summary>
    /// Sends an order that takes the item "itemId", or its price from who has none. What one costs isn't known before
    /// the server has dealt with the one before: it gives false then, and tells the player to wait.
    /// </summary>
    public bool SendOrder(short msgNo, JsonTree data)
    {
        var item = data.GetString("itemId");
        if (IsAwaited(item))
        {
            UIMgr.instance.ShowMessage("refresh_cooldown");
            return false;
        }
        m_orders[item] = ++m_ordered;
        SendMsg(msgNo, data);
        TellOfWait();
        Object.Need<WorldLoginController>().SendHeartBeat();
        return true;
    }

    /// <summary>Tells the player that what he has just sent waits for the line, if it does.</summary>
    public void TellOfWait()
    {
        if (!isConnected
            || m_heartbeats.TryPeek(out var oldest) && DeviceClock.UtcNow - oldest.Sent > s_longestPing)
            UIMgr.instance.ShowMessage("sent_later");
    }

    /// <summary>Whether the server has yet to deal with the last order that takes an item.</summary>
    public bool IsAwaited(string item) => m_orders.GetValueOrDefault(item) > m_dealtWith;

    /// <param name="time">What the heartbeat's answer will repeat.</param>
    internal void NoteHeartBeat(string time) => m_heartbeats.Enqueue((time, m_ordered, DeviceClock.UtcNow));

    /// <summary>The server has dealt with all that went out before the heartbeat.</summary>
    /// <returns>When the device sent it; null for one that nobody noted.</returns>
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

    /// <summary>The login has been answered: what waited for that goes out.</summary>
    /// <param name="arrived">How many messages the server has had of those before; null when it has forgotten
    /// them.</param>
    public void GoOn(int? arrived)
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
    /// Sends one message a step, so that a backlog doesn't flood the server, and looks after the line between messages.
    /// The steps are real time: a paused game still talks.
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

    private void Send(WebSocketConnection line, byte[] bytes)
    {
        line.Send(bytes);
        if (!SocketFrame.TryRead(bytes, out var frame) || frame.IsOfLine)
            return;
        m_sentCount++;
        m_sent.Enqueue(bytes);
        if (m_sent.Count > MostKept)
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
        if (!frame.IsOfLine)
            heard++;
        NoteReceived(frame);
        m_inbox.Add(frame);
    }

    private void Deliver(SocketFrame frame, JsonTree body)
    {
        // The log tells both when a message came and when it had been read.
        if (frame.Number != ZubMsgNo.ACK_GATE_HEARTBEAT)
            NoteReceived(frame);
        ZubBridge.instance.CheckAge(body);
        ZubBridge.AskAside(() => m_zubMsgDispatch.Dispatch(frame.Number, body));
    }

    private void NoteReceived(SocketFrame frame)
    {
        if (saveLog && frame.Format != SocketFrame.Protobuf && !frame.Payload.IsEmpty)
            Note("get", frame.Number, frame.Text);
    }

    private void Note(string direction, object msgNo, string text) => log.Add(string.Create(
        CultureInfo.InvariantCulture, $"{direction}:{msgNo} data:{Secrets.Mask(text)}  {DeviceClock.Now:HH:mm:ss}"));
}
