using System.Text.Json.Nodes;
using Movra.Engine.Preferences;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Login;

/// <summary>
/// Tests the login from the title screen to the city, with the loopback server, including failures and retries.
/// </summary>
public class LoginFlowTests : ServerTest
{
    private readonly FakePayAdapter _payAdapter = new();

    public LoginFlowTests()
    {
        UserPlatformMgr.instance.currentLoginAdapter = new MobilePlatformAdapter();
        UserPlatformMgr.instance.currentPayAdapter = _payAdapter;
        ResourceManager.serverConfig["pay_platform"] = "";
    }

    private static KuvUserPlatformLoginState LoginState =>
        (KuvUserPlatformLoginState)GlobalManager.instance.currentState!;

    private bool IsInCity =>
        Game.currentState is CtoCityState { isStartOK: true } && GlobalManager.main_actor is { IsDestroyed: false };

    private static string PlayerId => GlobalManager.main_actor!.GetMainActorController().uidk;

    public static TheoryData<string, Fault, string> RefusedRequests => new()
    {
        { "IndexAction.index", new Fault.ErrorCode("msg_ban_testServ"), "ERROR CODE:70." },
        { "IndexAction.run", new Fault.ErrorCode("msg_ban_testServ"), "ERROR CODE:73." },
        { "CombienAction.run", new Fault.ErrorCode("msg_ban_testServ"), "ERROR CODE:75." },
    };

    [Theory, MemberData(nameof(RefusedRequests))]
    public void Error_number_shows_where_the_login_failed_and_a_retry_succeeds(string method, Fault fault,
        string expected)
    {
        Faults.AddHttpFault(method, fault);
        Game.GotoState("UserPlatformLogin");
        LoginState.EnterGame();
        LoginState.EnterGame();
        WaitFor(() => UIMgr.instance.GetUI("CommonTipUI") is { } notice && notice.Need<XUI>().IsInitOver());

        Assert.Contains(expected, UIMgr.instance.GetUI("CommonTipUI")!.GetWidget<Label>("content").Text);
        UIMgr.instance.CloseUI("CommonTipUI");
        WaitFor(() => IsInCity);
        Assert.Equal(0, _payAdapter.Restarts);
    }

    [Theory]
    [InlineData("kestrum", "KestrumLoginUI", "UID", "PW", "Login")]
    [InlineData("pelmo", "RegisterUI", "username", "password", "register")]
    public void Player_signs_in_with_name_and_password(string platform, string screen, string name, string password,
        string button)
    {
        ResourceManager.serverConfig["login_platform"] = platform;
        UserPlatformMgr.instance.SelectLoginPlatformAdapter();
        Game.GotoState("UserPlatformLogin");
        LoginState.EnterGame();
        if (platform == "pelmo")
        {
            WaitFor(() => UIMgr.instance.IsUIActive("LoginUI"));
            UIMgr.instance.ShowUI(screen);
        }
        WaitFor(() => UIMgr.instance.GetUI(screen)?.Need<XUI>().IsInitOver() == true);
        var form = UIMgr.instance.GetUI(screen)!;
        form.Need(name).NeedInChildren<TextInput>().Text = "ada";
        form.Need(password).NeedInChildren<TextInput>().Text = "secret";
        Click(form.Need(button));
        if (platform == "pelmo")
        {
            WaitFor(() => UIMgr.instance.GetUI("MessageBox")?.Need("btnList").ChildCount == 2);
            Click(UIMgr.instance.GetUI("MessageBox")!.Need("btnList").Children[0]);
        }
        WaitFor(() => IsInCity);

        Assert.Equal(platform, LoginIdentity.platform);
        Assert.False(UIMgr.instance.IsUIActive(screen));
        Assert.DoesNotContain(Logged, line => line.Text.Contains("secret"));

        static void Click(SceneObject target) => EventListener.GetOrAdd(target).Click!(target);
    }

    [Theory]
    [InlineData("12345678", "PH")]
    [InlineData("ada", "kestrum")]
    [InlineData("ada", "mobile")]
    [InlineData(null, "google")]
    public void Unknown_account_is_replaced_by_the_devices_own(string? name, string platform)
    {
        (LoginIdentity.userID, LoginIdentity.platform) = (name ?? AccountMgr.GetDeviceUniqueIdentifier(), platform);
        LoginIdentity.userPW = name ?? "";
        Game.GotoState("UserPlatformLogin");
        LoginState.EnterGame();
        WaitFor(() => IsInCity);

        Assert.Equal((AccountMgr.GetDeviceUniqueIdentifier(), "mobile"),
            (LoginIdentity.userID, LoginIdentity.platform));
        Assert.Equal(platform == "PH" ? name : "", LoginIdentity.userPW);
        Assert.DoesNotContain(Logged, line => line.Text.Contains(LoginIdentity.userID));
        Assert.Equal("", PreferenceStore.Current.GetString("userID"));
    }

    [Fact]
    public void Device_that_switches_servers_keeps_one_lord_on_each()
    {
        var (firstOtherServer, secondOtherServer) = (StartOtherServer(), StartOtherServer());
        foreach (var (server, platform) in ((LoopbackServer, string)[])
            [(Server, "mobile"), (firstOtherServer, "pelmo"), (Server, "mobile"), (secondOtherServer, "pelmo"),
                (firstOtherServer, "pelmo")])
        {
            ResourceManager.serverConfig = JsonTree.Parse(server.Configuration.ToJsonString())!;
            ResourceManager.serverConfig["login_platform"] = platform;
            UserPlatformMgr.instance.SelectLoginPlatformAdapter();
            Game.GotoState("UserPlatformLogin");
            LoginState.EnterGame();
            if (platform == "pelmo")
                JpxLoginMgr.instance.LoginAsGuest();
            WaitFor(() => IsInCity);
            Assert.Equal(1, server.Transactions.Run(tx => tx.Sql.Value<long>("SELECT COUNT(*) FROM identities")));
        }
        Task.WaitAll(firstOtherServer.DisposeAsync().AsTask(), secondOtherServer.DisposeAsync().AsTask());

        LoopbackServer StartOtherServer() => Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = Path.Combine(Host.Options.ContentFolder, "..", "download"), HasNpcActivity = false,
            InitialData = new JsonObject { ["client_data"] = new JsonObject { ["task"] = "RecordId_9" } },
        })).Result;
    }

    [Fact]
    public void Guest_keeps_his_lord_if_the_game_was_killed_before_it_saved_his_password()
    {
        ResourceManager.serverConfig["login_platform"] = "pelmo";
        UserPlatformMgr.instance.SelectLoginPlatformAdapter();
        Game.GotoState("UserPlatformLogin");
        LoginState.EnterGame();
        JpxLoginMgr.instance.LoginAsGuest();
        WaitFor(() => IsInCity);
        var playerId = PlayerId;

        SecretStore.Current.SetString("password", "of the account before");
        Game.GotoState("UserPlatformLogin");
        LoginState.EnterGame();
        WaitFor(() => UIMgr.instance.GetUI("PelmoBindLoginUI")?.Need<XUI>().IsInitOver() == true);
        var button = UIMgr.instance.GetUI("PelmoBindLoginUI")!.Need("Login");
        EventListener.GetOrAdd(button).Click!(button);
        WaitFor(() => IsInCity);
        Assert.Equal(playerId, PlayerId);
    }

    [Fact]
    public void Changing_the_kingdom_signs_the_same_player_in_again()
    {
        Game.GotoState("UserPlatformLogin");
        LoginState.EnterGame();
        WaitFor(() => IsInCity);
        var (playerId, actor) = (PlayerId, GlobalManager.main_actor);

        UISelectServer.Show();
        WaitFor(() => UIMgr.instance.GetUI("SelectServerUI")?.GetWidget<XList>("UserServerList").count == 1);
        Assert.StartsWith("K1 Dawnreach",
            UIMgr.instance.GetUI("SelectServerUI")!.GetWidget<XList>("ServerList")[0].Object.GetWidget<Label>(
                "Info").Text);
        UISelectServer.EnterKingdom("1");
        Assert.False(UIMgr.instance.IsUIActive("PlatformLoginUI"));
        WaitFor(() => IsInCity);

        Assert.Equal(playerId, PlayerId);
        Assert.True(actor!.IsDestroyed);
        WaitFor(() => _payAdapter.Restarts == 1);
    }

    [Fact]
    public void Login_that_is_started_twice_creates_one_player()
    {
        Assert.NotNull(SignIn());
        Game.StartRoutine(CityMgr.instance.MainActorLogin("1001"));
        Host.RunFrame(0.02f);
        Game.StartRoutine(CityMgr.instance.MainActorLogin("1001"));
        WaitFor(() => IsInCity);

        Assert.Single(Host.Scenes.FindAll<MainActorController>());
        Assert.Equal(1, Logged.Count(line => line.Text == "game goto state:City"));
    }

    private sealed class FakePayAdapter : IPayAdapter
    {
        public int Restarts { get; private set; }

        public System.Collections.IEnumerator StartPay(JsonTree req)
        {
            yield break;
        }

        void IPayAdapter.OnReInitPaySDK(XEvent xe) => Restarts++;
    }
}
