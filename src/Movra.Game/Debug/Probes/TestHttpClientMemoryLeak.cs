namespace Movra.Game;

/// <summary>
/// Requests battle data from the test server in the settings, at most ten times per second, until this component is
/// destroyed.
/// </summary>
public sealed class TestHttpClientMemoryLeak : Component
{
    private const string getUrl = "proxy.php?method=ClientAction2.getAttackData&num=";
    private const int m_queryNum = 10;

    protected override void OnStarted()
    {
        if (DebugSettings.Get("leak_test_url") is { Length: > 0 } httpUrl)
            StartRoutine(GetBattleDataLoop(httpUrl + getUrl + m_queryNum));
    }

    private IEnumerator GetBattleDataLoop(string url)
    {
        Log.Info("GetBattleDataLoop start!");
        var http = Object.CheckAddComponent<HttpController>();
        while (true)
        {
            var next = Time.RealNow + 0.1f;
            yield return this.StartStepRoutine<GetResult>(http.GetAsync(url)).routineHandle;
            yield return Wait.Until(() => Time.RealNow > next);
        }
    }
}
