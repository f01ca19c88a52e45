namespace Movra.Game;

/// <summary>
/// Passes each message of the game socket to the handlers registered for its number. Handles heartbeat replies, errors
/// and system notices itself.
/// </summary>
public sealed class ZubMsgDispatch : XActorBehaviour
{
    private const int PingsToAverage = 3;
    private const string SignedOut = "tcp_msg_10011";

    private readonly Queue<int> allPing = new();
    private EventController? m_eventCtrl;

    private EventController Events => m_eventCtrl ??= Object.GetEventController();

    /// <summary>
    /// Registers a handler that is called for every message with the given number, until its owner is destroyed.
    /// </summary>
    public void RegisterHandler(short msgNo, Component owner, CsCallbackFunc handler) =>
        Events.SetEventListener(GetEventName(msgNo), owner, handler);

    /// <summary>
    /// Registers a handler for the next message with the given number only, such as the reply to a message sent now.
    /// </summary>
    public void RegisterHandlerOnce(short msgNo, Component owner, CsCallbackFunc handler) =>
        Events.SetEventListener(GetEventName(msgNo), owner, ZubBridge.KeepRequestMode(handler), once: true);

    public void RemoveHandler(short msgNo, Component owner, CsCallbackFunc handler) =>
        Events.RemoveEventListener(GetEventName(msgNo), owner, handler);

    public void Dispatch(short msgNo, JsonTree data)
    {
        switch (msgNo)
        {
            case ZubMsgNo.ACK_SYSTEM_NOTICE:
                UIMgr.instance.ShowMessage(data.GetString("type") + data.GetString("id"));
                break;
            case ZubMsgNo.ACK_ERR:
                ShowError(data.GetString("code"), data.GetString("msg"));
                break;
            case ZubMsgNo.ACK_GATE_HEARTBEAT:
                MeasurePing(data);
                break;
            default:
                Span<char> name = stackalloc char[16];
                name.TryWrite(CultureInfo.InvariantCulture, $"socket{msgNo}", out var length);
                Events.FireEvent(name[..length], data);
                break;
        }
    }

    private static string GetEventName(short msgNo) => string.Create(CultureInfo.InvariantCulture, $"socket{msgNo}");

    private static void ShowError(string code, string msg)
    {
        if (code == SignedOut)
        {
            UICommonTip.ShowSessionEnd(SignedOut, _ =>
            {
                if (!GlobalManager.isQuitting)
                    GlobalManager.instance.GotoState("Update", new JsonTree());
            });
            return;
        }
        Log.Info($"socket refused:\"{code}\"");
        UIMgr.instance.ShowMessage(code.Length > 0 ? code : msg);
        if (code.Contains("reach_max_"))
            UIMgr.instance.CloseUI("TerritoryBuildingUI");
    }

    /// <summary>Calculates the ping. The server's reply repeats the time at which the heartbeat was sent.</summary>
    private void MeasurePing(JsonTree data)
    {
        var time = data.GetString("ct");
        if (!long.TryParse(time, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var sentMilliseconds))
            return;
        // Prefer the device's clock, because an HTTP reply may have adjusted the clock of TimeMgr since then.
        var delay = Object.GetComponent<ZubSocketController>()?.OnHeartBeatReply(time) is { } sentTime
            ? (int)(DeviceClock.UtcNow - sentTime).TotalMilliseconds
            : (int)(TimeMgr.instance.GetTimeStampMilli() - sentMilliseconds);
        allPing.Enqueue(delay);
        if (allPing.Count > PingsToAverage)
            allPing.Dequeue();
        GlobalManager.instance.lastTcpPing = delay;
        GlobalManager.instance.averageTcpPing = (int)(allPing.Sum(static ping => (long)ping) / allPing.Count);
    }
}
