/*
 * Tests the sign-in over HTTP and the socket login that follows it: which URLs are tried, and what
 * happens on a refusal or a missing reply. The constructor listens for Login_Process_Break events
 * and stores each as "method error msgPop" in _failures. The tests judge a login by that list, by
 * the result of SignIn and by the log.
 */
using Movra.Engine.Preferences;
using Movra.Server;

namespace Movra.Game.Tests.Net;

public class LoginTests : ServerTest
{
    private const string DeadUrl = "http://127.0.0.1:1/";

    private readonly List<string> _failures = [];

    public LoginTests() => Game.eventService.SetEventListener(
        "Login_Process_Break", null,
        e => _failures.Add($"{e.ps.GetString("Method")} {e.ps.GetString("error")} {e.ps.GetInt("msgPop")}"));

    [Fact]
    public void The_login_tries_all_URLs_in_turn_and_then_uses_the_URLs_from_the_reply()
    {
        var urls = new List<string> { Server.Address.ToString(), DeadUrl + "a/", DeadUrl + "b/" };
        // The saved URL is tried first, although it is second in the list. Each dead URL gets
        // three attempts, then the search wraps around to the live one: 3 + 3 + 1 = 7 requests.
        PlayerPrefsManager.SetString("faster_http_url", urls[1]);
        ResourceManager.serverConfig["server_url"] = urls;
        ResourceManager.InitServerUrl();
        Assert.NotNull(SignIn());
        const string logPrefix = "zub req:";
        Assert.Equal(
            [urls[1], urls[1], urls[1], urls[2], urls[2], urls[2], urls[0]],
            Logged.Where(line => line.Text.StartsWith(logPrefix))
                .Select(line => line.Text[logPrefix.Length..line.Text.IndexOf("index.php")]));
        Assert.Contains(Logged, line => line.Text.Contains("change serverUrl login Success:" + urls[0]));
        Assert.Equal([urls[0]], ResourceManager.GetUrls("server_url"));
        Assert.Empty(_failures);

        Faults.AddHttpFault("IndexAction.index", new Fault.ErrorCode("err_busy"), 1);
        Assert.Null(SignIn());
        Assert.StartsWith("IndexAction.index ", Assert.Single(_failures));
        // A failed login must clear the token that the successful one before it has left.
        Assert.Equal("", GlobalManager.requestMgr.access_token);
    }

    [Fact]
    public void No_password_is_sent_unencrypted()
    {
        // Names under .invalid never resolve, so no request could reach a real host. The dead
        // loopback URLs above are tried over plain HTTP, so the refusal doesn't apply to them.
        ResourceManager.serverConfig["server_url"] = "http://kingdom.invalid/";
        ResourceManager.InitServerUrl();
        Assert.Null(SignIn());
        Assert.Contains("https", Assert.Single(_failures));
    }

    [Fact]
    public void A_refused_login_reports_whether_to_show_the_error()
    {
        Assert.Null(Run<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree(), "99")));
        Faults.AddHttpFault("IndexAction.index", new Fault.ErrorCode("err_busy"));
        Assert.Null(SignIn());
        Assert.Equal(["IndexAction.index msg_ban_testServ 1", "IndexAction.index err_busy 0"], _failures);
    }

    [Fact]
    public void A_socket_login_without_a_reply_fails_and_is_repeated()
    {
        SignIn();
        // The fault has to be in place before CreateMainPlayer runs, because the socket login
        // starts soon after it.
        Faults.AddSocketFault(ZubMsgNo.REQ_GATE_USER_LOGIN, new Fault.NoReply());
        var player = Run<SceneObject>(ObjectBuilder.CreateMainPlayer(Request("IndexAction.run").res))!;
        WaitFor(() => Logged.Exists(line => line.Text.StartsWith("start websocket login")));
        var check = Game.StartStepRoutine<string>(player.Need<WorldLoginController>().LoginCheck(null));
        // Skips past the wait for the reply, so the check ends at once with "fail". The last line
        // then waits for the client to log in again by itself.
        Host.Clock.Skip(16);
        WaitFor(() => check.isOver);
        Assert.Equal("fail", check.Value);
        WaitFor(() => Logged.Exists(line => line.Text == "websocket login success"));
    }

    /// <summary>
    /// An empty platform falls back to the last one used, and if that is empty too, to "GU". An
    /// unknown platform is passed on unchanged, whatever the last one was.
    /// </summary>
    [Theory]
    [InlineData("google", "", "GP")]
    [InlineData("", "facebook", "FB")]
    [InlineData("", "", "GU")]
    [InlineData("kestrum", "facebook", "kestrum")]
    public void Login_platforms_have_their_own_codes_on_the_server(string platform, string lastPlatform,
        string expected)
    {
        PreferenceStore.Current.SetString("login_platform_id", lastPlatform);
        Assert.Equal(expected, ZubBridge.GetUIDType(platform));
    }
}
