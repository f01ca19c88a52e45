using Movra.Engine.Preferences;
using Movra.Server;

namespace Movra.Game.Tests.Net;

public class LoginTests : ServerTest
{
    private const string Dead = "http://127.0.0.1:1/";

    private readonly List<string> _breaks = [];

    public LoginTests() => Game.eventService.SetEventListener(
        "Login_Process_Break", null,
        e => _breaks.Add($"{e.ps.GetString("Method")} {e.ps.GetString("error")} {e.ps.GetInt("msgPop")}"));

    [Fact]
    public void It_goes_round_all_lines_and_leaves_those_of_the_reply()
    {
        var lines = new List<string> { Server.Address.ToString(), Dead + "a/", Dead + "b/" };
        PlayerPrefsManager.SetString("faster_http_url", lines[1]);
        ResourceManager.serverConfig["server_url"] = lines;
        ResourceManager.InitServerUrl();
        Assert.NotNull(SignIn());
        const string sending = "zub req:";
        Assert.Equal(
            [lines[1], lines[1], lines[1], lines[2], lines[2], lines[2], lines[0]],
            Logged.Where(line => line.Text.StartsWith(sending))
                .Select(line => line.Text[sending.Length..line.Text.IndexOf("index.php")]));
        Assert.Contains(Logged, line => line.Text.Contains("change serverUrl login Success:" + lines[0]));
        Assert.Equal([lines[0]], ResourceManager.UrlsOf("server_url"));
        Assert.Empty(_breaks);

        // The next login starts from the first lines again.
        Faults.Http("IndexAction.index", new Fault.ErrorCode("err_busy"), 1);
        Assert.Null(SignIn());
        Assert.StartsWith("IndexAction.index ", Assert.Single(_breaks));
        Assert.Equal("", GlobalManager.requestMgr.access_token);
    }

    [Fact]
    public void No_password_travels_in_the_clear()
    {
        ResourceManager.serverConfig["server_url"] = "http://kingdom.invalid/";
        ResourceManager.InitServerUrl();
        Assert.Null(SignIn());
        Assert.Contains("https", Assert.Single(_breaks));
    }

    [Fact]
    public void A_refusal_tells_whether_the_player_should_read_it()
    {
        Assert.Null(Run<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree(), "99")));
        Faults.Http("IndexAction.index", new Fault.ErrorCode("err_busy"));
        Assert.Null(SignIn());
        Assert.Equal(["IndexAction.index msg_ban_testServ 1", "IndexAction.index err_busy 0"], _breaks);
    }

    [Fact]
    public void A_socket_login_without_an_answer_ends_and_is_tried_anew()
    {
        SignIn();
        Faults.Socket(ZubMsgNo.REQ_GATE_USER_LOGIN, new Fault.NoReply());
        var player = Run<SceneObject>(ObjectBuilder.CreateMainPlayer(Request("IndexAction.run").res))!;
        WaitFor(() => Logged.Exists(line => line.Text.StartsWith("start websocket login")));
        var check = Game.StartStepRoutine<string>(player.Need<WorldLoginController>().LoginCheck(null));
        Host.Clock.Skip(16);
        WaitFor(() => check.isOver);
        Assert.Equal("fail", check.Value);
        WaitFor(() => Logged.Exists(line => line.Text == "websocket login success"));
    }

    [Theory]
    [InlineData("google", "", "GP")]
    [InlineData("", "facebook", "FB")]
    [InlineData("", "", "GU")]
    [InlineData("kestrum", "facebook", "kestrum")]
    public void The_server_has_names_of_its_own_for_accounts(string platform, string last, string expected)
    {
        PreferenceStore.Current.SetString("login_platform_id", last);
        Assert.Equal(expected, ZubBridge.GetUIDType(platform));
    }
}
