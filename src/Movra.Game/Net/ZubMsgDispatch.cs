namespace Movra.Game;

/// <summary>
/// Passes each message of the game socket to the handlers registered for its number. Handles pings, errors and short
/// notices itself.
/// </summary>
public sealed class ZubMsgDispatch : XActorBehaviour
{
    private const int PingsKept = 3;
    private const string SignedOut = "tcp_msg_10011";

    private readonly Queue<int> allPing = new();
    private EventController? m_eventCtrl;

    private EventController Events => m_eventCtrl ??= Object.GetEventController();

    /// <summary>Calls the handler for each message with the number until the owner is destroyed.</summary>
    public void RegisterHandler(short msgNo, Component owner, CsCallbackFunc handler) =>
        Events.SetEventListener(NameOf(msgNo), owner, handler);

    /// <summary>Calls the handler for the next message with the number only: the answer to one sent now.</summary>
    public void RegisterHandlerOnce(short msgNo, Component owner, CsCallbackFunc handler) =>
        Events.SetEventListener(NameOf(msgNo), owner, ZubBridge.KeepRequestMode(handler), once: true);

    public void RemoveHandler(short msgNo, Component owner, CsCallbackFunc handler) =>
        Events.RemoveEventListener(NameOf(msgNo), owner, handler);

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

    private static string NameOf(short msgNo) => string.Create(CultureInfo.InvariantCulture, $"socket{msgNo}");

    private static void ShowError(string code, string msg)
    {
        if (code == SignedOut)
        {
            UICommonTip.ShowEnd(SignedOut, _ =>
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

    /// <summary>Measures the ping by the send time, which the heartbeat's answer repeats.</summary>
    private void MeasurePing(JsonTree data)
    {
        var time = data.GetString("ct");
        if (!long.TryParse(time, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var sent))
            return;
        // Prefer the device's clock: an HTTP reply may have adjusted that of TimeMgr meanwhile.
        var delay = Object.GetComponent<ZubSocketController>()?.OnHeartBeatAnswered(time) is { } begun
            ? (int)(DeviceClock.UtcNow - begun).TotalMilliseconds
            : (int)(TimeMgr.instance.GetTimeStampMilli() - sent);
        allPing.Enqueue(delay);
        if (allPing.Count > PingsKept)
            allPing.Dequeue();
        GlobalManager.instance.lastTcpPing = delay;
        GlobalManager.instance.averageTcpPing = (int)(allPing.Sum(static ping => (long)ping) / allPing.Count);
    }
}
