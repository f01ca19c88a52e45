using System.Text;

namespace Movra.Game;

// Measures the response times of the servers after five clicks on the clock.
public partial class UIOther
{
    private const int PingRounds = 3;
    private const int RequiredClicks = 5;
    private const int MinPauseSeconds = 9;

    /// <summary>The response time in milliseconds that is assumed for a server that doesn't reply.</summary>
    private const int LostPing = 9999;

    private int m_clickCount;
    private int m_lastCheckTime;
    private bool canCheck = true;

    private void OnServerTime()
    {
        var now = TimeMgr.instance.GetTimeStamp();
        if ((!canCheck && now - m_lastCheckTime <= MinPauseSeconds) || ++m_clickCount < RequiredClicks)
            return;
        canCheck = false;
        m_clickCount = 0;
        m_lastCheckTime = now;
        UIMgr.instance.ShowMessage("Please wait a moment!");
        UINetworkLoading.Show("");
        // Continues even if the player closes the menu.
        GlobalManager.instance.StartRoutine(CheckPing());
    }

    private IEnumerator CheckPing()
    {
        var serverUrls = ResourceManager.GetUrls("server_url");
        var sums = new int[serverUrls.Count];
        for (var round = 0; round < PingRounds; round++)
        {
            GlobalManager.main_actor?.GetComponent<WorldLoginController>()?.SendHeartBeat();
            for (var server = 0; server < serverUrls.Count; server++)
            {
                var address =
                    $"{serverUrls[server].TrimEnd('/')}/speedtest.php?ct={TimeMgr.instance.GetTimeStampMilli()}";
                var reply = GlobalManager.instance.StartStepRoutine<JsonTree>(
                    NetworkCheckMgr.instace.CheckHttpDelayAsync(address));
                yield return reply.routineHandle;
                sums[server] += reply.Value?.GetInt("ping_val", LostPing) ?? LostPing;
            }
        }
        UINetworkLoading.Hide("");
        canCheck = true;
        Report(serverUrls, sums);
    }

    private static void Report(List<string> serverUrls, int[] sums)
    {
        var game = GlobalManager.instance;
        var pings = $"tcpPing: {game.lastTcpPing}ms\n aveTcpPing: {game.averageTcpPing}ms\n ";
        var (shown, sent) = (new StringBuilder(pings), new StringBuilder(pings));
        for (var server = 0; server < sums.Length; server++)
        {
            shown.Append(CultureInfo.InvariantCulture, $"http{server}1: {sums[server] / PingRounds}ms\n ");
            sent.Append(CultureInfo.InvariantCulture, $"{serverUrls[server]}: {sums[server] / PingRounds}ms\n ");
        }
        shown.Append(
            CultureInfo.InvariantCulture,
            $"Http:{ResourceManager.serverUrl}\nTcp:{GlobalManager.main_actor?.GetComponent<ZubSocketController>()?.serverUrl}");
        UIMgr.instance.ShowMessageBox(shown.ToString());
        ErrorReport.SendExceptionToServer(new TimeoutException(sent.ToString()), null, false);
    }
}
