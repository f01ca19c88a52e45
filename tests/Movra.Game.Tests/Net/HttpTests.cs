/*
 * Tests the client's HTTP side without the game's server: how addresses are completed, how secrets
 * are masked in text and how exceptions are reported. A server URL takes effect only when
 * InitServerUrl runs after serverConfig has been set. The test of the reports starts a small local
 * server and judges by the requests that reach it.
 */
using Movra.Engine.Preferences;
using Movra.Engine.Tests.Web;

namespace Movra.Game.Tests.Net;

public class HttpTests : GameTest
{
    /// <summary>
    /// The uid is appended with "?" or "&amp;", depending on whether the address already has a
    /// query, and absolute addresses get it too. Without a server URL, a relative address is only
    /// trimmed.
    /// </summary>
    [Theory]
    [InlineData("/ping", "http://game/x", "http://game/x/ping?uid=42")]
    [InlineData("ping?a=1", "http://game/x/", "http://game/x/ping?a=1&uid=42")]
    [InlineData("https://other/ ", "http://game/", "https://other/?uid=42")]
    [InlineData(" ping", "", "ping")]
    public void Relative_addresses_use_the_current_server_URL(string url, string serverUrl, string expected)
    {
        PreferenceStore.Current.SetInt("url_uid", 42);
        ResourceManager.serverConfig = JsonTree.Create("server_url", serverUrl);
        ResourceManager.InitServerUrl();
        Game.http.append_balance_uid_to_url = true;
        Assert.Equal(expected, Game.http.__TranslateUrl(url));
    }

    /// <summary>
    /// The uid is masked in a URL's query but kept in JSON. Masking must also cope with escaped
    /// quotes, JSON nested in a string, numbers and a value cut off before its closing quote.
    /// </summary>
    [Theory]
    [InlineData("http://h/index.php?method=a&uid=u1&pw=p%20w&name=Wulf",
        "http://h/index.php?method=a&uid=***&pw=***&name=Wulf")]
    [InlineData("""{"access_token":"a\"b","uid":"7"}""", """{"access_token":***,"uid":"7"}""")]
    [InlineData("""{"log":"{\"password\":\"a b\",\"n\":1}"}""", """{"log":"{\"password\":***,\"n\":1}"}""")]
    [InlineData("""{"pw": 1234, "k": 5, "socket_ticket":"cut""", """{"pw": ***, "k": 5, "socket_ticket":***""")]
    public void Passwords_and_tokens_are_masked(string text, string masked) =>
        Assert.Equal(masked, Secrets.Mask(text));

    [Fact]
    public void Errors_are_reported_once_a_minute_unless_they_are_important()
    {
        using var server = new TestServer { Reply = _ => TestServer.Ok("""{"msg":"ok"}""") };
        ResourceManager.serverConfig = JsonTree.Create("server_url", $"http://{server.Address}/");
        ResourceManager.InitServerUrl();
        // Must not be reported: the test expects exactly two requests, and this one would be a
        // third.
        GlobalManager.LogException(new InvalidOperationException("before the player is there"));
        var player = new SceneObject("player");
        player.AddComponent<PropController>().m_jsonTree.SetString("lord.uidk", "7_1");
        GlobalManager.main_actor = player;

        // Skips more than a minute, so that the limit can't hold back the report of "first".
        Host.Clock.Skip(61);
        GlobalManager.LogException(new InvalidOperationException("first"), JsonTree.Create("access_token", "secret"));
        GlobalManager.LogException(new InvalidOperationException("too early"));
        GlobalManager.LogException(new InvalidOperationException("important"), activelyReport: true);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Host.RunFrame(0.01f);
            return server.Requests.Count >= 2;
        }, 10_000));
        // Gives a wrongly sent third report time to arrive before the reports are counted.
        Host.Run(0.5f);

        // The reports are sent in parallel, so their order may differ.
        var reports = server.Requests.OrderBy(static report => report.Contains("important")).ToList();
        Assert.Equal(2, reports.Count);
        Assert.Contains("InvalidOperationException: first", reports[0]);
        Assert.Contains("7_1", reports[0]);
        Assert.DoesNotContain("secret", reports[0]);
        Assert.Contains("important", reports[1]);
    }
}
