namespace Movra.Game;

/// <summary>
/// Hands the messages of the game socket to those who registered for their number. Pings, errors and short notices end
/// here.
/// </summary>
public sealed class ZubMsgDispatch : XActorBehaviour
{
    private const int PingsKept = 3;
    private const string SignedOut = "tcp_msg_10011";

    private readonly Queue<int> allPing = new();
    private EventController? m_eventCtrl;

    private EventController Events => m_eventCtrl ??= Object.GetEventController();

    /// <summary>Hears the messages of a number until its owner is destroyed.</summary>
    public void RegisterHandler(short msgNo, Component owner, CsCallbackFunc handler) =>
        Events.SetEventListener(NameOf(msgNo), owner, handler);

    /// <summary>Hears the next message of a number, which answers what is asked now.</summary>
    public void RegisterHandlerOnce(short msgNo, Component owner, CsCallbackFunc handler) =>
        Events.SetEventListener(NameOf(msgNo), owner, ZubBridge.AskAsNow(handler), once: true);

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

    /// <summary>The heartbeat's answer tells when it was sent.</summary>
    private void MeasurePing(JsonTree data)
    {
        var time = data.GetString("ct");
        if (!long.TryParse(time, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var sent))
            return;
        // The server's clock may have been set anew since, as every answer does.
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
