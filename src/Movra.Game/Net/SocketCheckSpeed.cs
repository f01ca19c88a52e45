using Movra.Protocol;

namespace Movra.Game;

/// <summary>A connection that lives for one measurement of a socket line. It starts connecting at once.</summary>
public sealed class SocketCheckSpeed
{
    /// <summary>For the connection, for each ping, and what a lost ping counts.</summary>
    private const float timeOutDelay = 5;

    private readonly WebSocketConnection webSocket;
    private readonly List<float> m_delays = [];
    private float sendHeartbeatTime;
    private SocketState m_socketState = SocketState.Connecting;

    public SocketCheckSpeed(string url)
    {
        webSocket = new WebSocketConnection(url)
        {
            Opened = () => m_socketState = SocketState.Connected,
            BinaryReceived = OnBinaryMessageReceived,
            Closed = (_, _) => m_socketState = SocketState.Disconnect,
            Failed = failure =>
            {
                m_socketState = SocketState.Disconnect;
                Log.Warning($"{Secrets.Mask(url)} can't be measured: {failure.Message}");
            },
        };
        webSocket.Open();
    }

    /// <summary>
    /// A step routine whose result holds the average delay of some pings as "ping_val", in milliseconds; -1 for a line that doesn't
    /// open.
    /// </summary>
    public IEnumerator GetPingSpeedAsync(int times)
    {
        var start = Time.RealNow;
        while (m_socketState == SocketState.Connecting && Time.RealNow - start <= timeOutDelay)
            yield return Wait.EndOfFrame;
        if (m_socketState != SocketState.Connected)
        {
            Close();
            yield return JsonTree.Create("ping_val", -1);
            yield break;
        }
        sendHeartbeatTime = Time.RealNow;
        for (var i = 0; i < times; i++)
            webSocket.Send(GetSendMsg(ZubMsgNo.REQ_GATE_HEARTBEAT_1, JsonTree.Empty)!);
        while (m_delays.Count < times && m_socketState == SocketState.Connected && Time.RealNow - start <= timeOutDelay * times)
            yield return Wait.EndOfFrame;
        Close();
        var average = (m_delays.Sum() + (times - m_delays.Count) * timeOutDelay) / times;
        yield return JsonTree.Create("ping_val", (int)MathF.Round(average * 1000));
    }

    /// <summary>A message as the game socket sends it.</summary>
    public static byte[]? GetSendMsg(short msgNo, JsonTree data, int versionNo = SocketFrame.Json) =>
        ZubSocketController.WriteFrame(msgNo, data.ToString(), versionNo);

    private void OnBinaryMessageReceived(byte[] bytes)
    {
        if (SocketFrame.TryRead(bytes, out var frame) && frame.Number == ZubMsgNo.ACK_GATE_HEARTBEAT_2)
            m_delays.Add(Time.RealNow - sendHeartbeatTime);
    }

    private void Close()
    {
        webSocket.DropCalls();
        webSocket.Close();
    }
}
