namespace Movra.Game;

/// <summary>
/// Measures the delay of the server's URLs, reports it to the server and stores which URLs are the fastest.
/// </summary>
public class NetworkCheckMgr : XSmartBehaviour
{
    private const string FastestHttpUrlKey = "faster_http_url";
    private const string FastestTcpUrlKey = "faster_tcp_url";
    private const int PingCount = 3;

    public static NetworkCheckMgr instace { get; private set; } = null!;

    public static string GetSaveFasterHttpUrl() => PlayerPrefsManager.GetString(FastestHttpUrlKey);

    public static void SaveFasterHttpUrl(string url) => PlayerPrefsManager.SetString(FastestHttpUrlKey, url);

    public static string GetSaveFasterTcpUrl() => PlayerPrefsManager.GetString(FastestTcpUrlKey);

    public static void SaveFasterTcpUrl(string url) => PlayerPrefsManager.SetString(FastestTcpUrlKey, url);

    /// <summary>
    /// Measures a whole HTTP request. The routine's result holds the milliseconds as "ping_val", or an "error".
    /// </summary>
    public IEnumerator CheckHttpDelayAsync(string httpUrl)
    {
        var start = Time.RealNow;
        var get = this.StartStepRoutine<GetResult>(GlobalManager.instance.http.GetAsync(httpUrl));
        yield return get.routineHandle;
        yield return get.Value is { error: "ok" }
            ? JsonTree.Create("ping_val", (int)Math.Round((Time.RealNow - start) * 1000))
            : JsonTree.Create("error", get.Value?.error ?? get.Error);
    }

    /// <summary>Measures a socket URL with <see cref="SocketCheckSpeed.GetPingSpeedAsync"/>.</summary>
    public IEnumerator CheckTcpDelayAsync(string tcpUrl) => new SocketCheckSpeed(tcpUrl).GetPingSpeedAsync(PingCount);

    /// <summary>Reports the measured delay of each URL to the server.</summary>
    public void SendNetworkSpeed(List<string> httpUrls, List<int> httpDelays, List<string> tcpUrls, List<int> tcpDelays)
    {
        var speeds = new JsonTree();
        foreach (var (url, delay) in httpUrls.Zip(httpDelays).Concat(tcpUrls.Zip(tcpDelays)))
            speeds[url] = delay;
        GlobalManager.requestMgr.Request(
            "ClientAction2.setNetworkSpeed",
            JsonTree.Create("platform", XUtil.GetRefPlatform(), "domain_speed", speeds), null);
    }

    protected override void OnCreated() => instace = this;
}
