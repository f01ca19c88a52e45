using Movra.Protocol;

namespace Movra.Game;

/// <summary>
/// Measures the delay of a socket URL with several pings. The constructor starts connecting, so each object can measure
/// only once.
/// </summary>
public sealed class SocketCheckSpeed
{
    /// <summary>
    /// Seconds allowed for connecting. The whole measurement may take this long per ping, and a ping without a
    /// reply counts as this delay.
    /// </summary>
    private const float timeOutDelay = 5;

    private readonly WebSocketConnection webSocket;
    private readonly string m_serverUrl;
    private readonly List<float> m_delays = [];
    // The time at which the pings were sent.
    private double sendHeartbeatTime;
    private SocketState m_socketState = SocketState.Connecting;

    public SocketCheckSpeed(string url)
    {
        m_serverUrl = Secrets.Mask(url);
        Log.Info("web socket url:" + m_serverUrl);
        webSocket = new WebSocketConnection(url)
        {
            Opened = OnOpen,
            BinaryReceived = OnBinaryMessageReceived,
            Closed = OnClosed,
            Failed = OnError,
        };
        webSocket.Open();
        Log.Info("-----Check Speed Opening Web Socket..." + m_serverUrl);
    }

    public CheckSpeedState checkSpeedState { get; private set; } = CheckSpeedState.Idle;

    /// <summary>
    /// Measures the delay and closes the connection. The routine's result holds the average of the pings in
    /// milliseconds as "ping_val", or -1 if the connection didn't open.
    /// </summary>
    public IEnumerator GetPingSpeedAsync(int pingCount)
    {
        try
        {
            var start = Time.RealNow;
            while (m_socketState == SocketState.Connecting && Time.RealNow - start <= timeOutDelay)
                yield return Wait.EndOfFrame;
            if (m_socketState == SocketState.Connected)
                SendPings(pingCount);
            else
                Log.Info("connect timeout:" + m_serverUrl);
            while (m_delays.Count < pingCount && m_socketState == SocketState.Connected
                && Time.RealNow - start <= timeOutDelay * pingCount)
                yield return Wait.EndOfFrame;
        }
        finally
        {
            webSocket.ClearHandlers();
            webSocket.Close();
        }
        var average = (m_delays.Sum() + (pingCount - m_delays.Count) * timeOutDelay) / pingCount;
        yield return JsonTree.Create(
            "ping_val", checkSpeedState == CheckSpeedState.Idle ? -1 : (int)MathF.Round(average * 1000));
    }

    /// <summary>
    /// Returns a message in the format of the game socket, as JSON or protobuf depending on <paramref
    /// name="versionNo"/>.
    /// </summary>
    public static byte[]? GetSendMsg(short msgNo, JsonTree data, int versionNo = SocketFrame.Json) =>
        ZubSocketController.EncodeFrame(msgNo, data.ToString(), versionNo);

    private void SendPings(int pingCount)
    {
        checkSpeedState = CheckSpeedState.SendCheckSpeedMsg;
        sendHeartbeatTime = Time.RealNow;
        for (var i = 0; i < pingCount; i++)
        {
            webSocket.Send(GetSendMsg(ZubMsgNo.REQ_GATE_HEARTBEAT_1, JsonTree.Empty)!);
            Log.Info("#Check Speed# send!");
        }
    }

    private void OnOpen()
    {
        Log.Info("Check Speed WebSocket Open!" + m_serverUrl);
        m_socketState = SocketState.Connected;
    }

    private void OnBinaryMessageReceived(byte[] bytes)
    {
        if (SocketFrame.TryRead(bytes, out var frame) && frame.Number == ZubMsgNo.ACK_GATE_HEARTBEAT_2)
            m_delays.Add((float)(Time.RealNow - sendHeartbeatTime));
    }

    private void OnClosed(int code, string message)
    {
        Log.Info($"Check Speed WebSocket closed! Code: {code} Message: {message}");
        m_socketState = SocketState.Disconnect;
    }

    private void OnError(SocketFailure failure)
    {
        Log.Error($"{m_serverUrl}An error occured: {ZubSocketController.GetErrorText(failure)}");
        m_socketState = SocketState.Disconnect;
    }
}
