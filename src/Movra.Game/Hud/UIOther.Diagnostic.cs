using System.Text;

namespace Movra.Game;

// Measures the connections to the servers after five clicks on the clock.
public partial class UIOther
{
    private const int MaxPingTimes = 3;
    private const int RequiredTaps = 5;
    private const int MinPauseSeconds = 9;

    /// <summary>The milliseconds that count for a server that doesn't reply.</summary>
    private const int LostPing = 9999;

    private int clickT;
    private int lastTime;
    private bool canCheck = true;

    private void OnServerTime()
    {
        var now = TimeMgr.instance.GetTimeStamp();
        if ((!canCheck && now - lastTime <= MinPauseSeconds) || ++clickT < RequiredTaps)
            return;
        canCheck = false;
        clickT = 0;
        lastTime = now;
        UIMgr.instance.ShowMessage("Please wait a moment!");
        UINetworkLoading.Show("");
        // Continues even if the player closes the menu.
        GlobalManager.instance.StartRoutine(CheckPing());
    }

    private IEnumerator CheckPing()
    {
        var nodes = ResourceManager.GetUrls("server_url");
        var sums = new int[nodes.Count];
        for (var round = 0; round < MaxPingTimes; round++)
        {
            GlobalManager.main_actor?.GetComponent<WorldLoginController>()?.SendHeartBeat();
            for (var node = 0; node < nodes.Count; node++)
            {
                var address = $"{nodes[node].TrimEnd('/')}/speedtest.php?ct={TimeMgr.instance.GetTimeStampMilli()}";
                var reply = GlobalManager.instance.StartStepRoutine<JsonTree>(
                    NetworkCheckMgr.instace.CheckHttpDelayAsync(address));
                yield return reply.routineHandle;
                sums[node] += reply.Value?.GetInt("ping_val", LostPing) ?? LostPing;
            }
        }
        UINetworkLoading.Hide("");
        canCheck = true;
        Report(nodes, sums);
    }

    private static void Report(List<string> nodes, int[] sums)
    {
        var game = GlobalManager.instance;
        var pings = $"tcpPing: {game.lastTcpPing}ms\n aveTcpPing: {game.averageTcpPing}ms\n ";
        var (shown, sent) = (new StringBuilder(pings), new StringBuilder(pings));
        for (var node = 0; node < sums.Length; node++)
        {
            shown.Append(CultureInfo.InvariantCulture, $"http{node}1: {sums[node] / MaxPingTimes}ms\n ");
            sent.Append(CultureInfo.InvariantCulture, $"{nodes[node]}: {sums[node] / MaxPingTimes}ms\n ");
        }
        shown.Append(
            CultureInfo.InvariantCulture,
            $"Http:{ResourceManager.serverUrl}\nTcp:{GlobalManager.main_actor?.GetComponent<ZubSocketController>()?.serverUrl}");
        UIMgr.instance.ShowMessageBox(shown.ToString());
        ErrorReport.SendExceptionToServer(new TimeoutException(sent.ToString()), null, false);
    }
}
