using Movra.Engine.Device;
using Movra.Engine.Preferences;

namespace Movra.Game.Tests.Login;

/// <summary>Tests the adapters for login, payment and achievement services, with fakes of a phone's services.</summary>
public class AdapterTests : GameTest
{
    private readonly FakeDeviceServices _services = new();
    private readonly List<JsonTree> _logins = [];

    public AdapterTests()
    {
        DeviceInfo.Current.Services = _services;
        Game.eventService.SetEventListener("third_party_login_on_success", Game, e => _logins.Add(e.ps));
    }

    private static string DeviceId => DeviceInfo.Current.UniqueId;

    public static TheoryData<string, string, string, string, string> Accounts => new()
    {
        { "google", "GoogleSignInSuccessCallback", """{"Id":"g1","DisplayName":"Ada"}""", "g1 Ada", "" },
        { "play_game", "XPlayGameServiceSigninSuccessCallback", """{"Id":"p1","DisplayName":"Ada"}""", "p1 Ada", "" },
        { "hms", "HmsSignInSuccessCallback", """{"OpenId":"h1","Token":"t1","DisplayName":"Ada"}""", "h1 Ada", "t1" },
    };

    [Theory, MemberData(nameof(Accounts))]
    public void Phone_account_signs_in_when_the_service_replies(
        string platform, string callback, string account, string expectedPlayer, string token)
    {
        var adapter = InitAdapter(platform);
        PreferenceStore.Current.SetInt("in_login", 1);
        Assert.Equal("event_mode", StartLogin(adapter));
        Assert.Empty(_logins);

        DeviceInfo.Current.DeliverMessage("/Root/Sdk", callback, "no account");
        DeviceInfo.Current.DeliverMessage("/Root/Sdk", callback, account);
        Host.RunFrame(0.02f);

        var result = Assert.Single(_logins);
        Assert.Equal((expectedPlayer, token),
            ($"{result.GetString("userID")} {result.GetString("user_name")}", result.GetString("token")));
        Assert.Equal((DeviceId, adapter.GetLoginPlatformName()),
            (result.GetString("login_d_uid"), result.GetString("login_platform_id")));
    }

    [Theory]
    [InlineData("google")]
    [InlineData("play_game")]
    [InlineData("hms")]
    [InlineData("facebook")]
    [InlineData("aybt2")]
    [InlineData("tamsel")]
    public void Login_services_of_phones_are_not_available_on_the_desktop(string platform)
    {
        DeviceInfo.Current.Services = new DesktopServices();
        Assert.Equal("not available", StartLogin(InitAdapter(platform)));
        Assert.Empty(_logins);
    }

    [Theory]
    [InlineData("1", enLoginActionType.Login, "device", "apple")]
    [InlineData("1", enLoginActionType.Verify, "apple", "")]
    [InlineData("2", enLoginActionType.Login, "", "")]
    public void Apple_login_signs_the_device_in_or_returns_the_account(
        string errorCode, enLoginActionType action, string userID, string appleID)
    {
        AccountMgr.instance.loginActionType = action;
        _services.Replies["Login"] =
            $$$"""{"error":"{{{errorCode}}}","userInfo":{"userId":"apple","displayName":"Ada","idToken":"t"}}""";
        Assert.Equal("state_error", StartLogin(AppleLoginAdapter.instance));
        Initialise(AppleLoginAdapter.instance);
        Assert.Equal("event_mode", StartLogin(AppleLoginAdapter.instance));

        var result = Assert.Single(_logins);
        Assert.Equal((userID == "device" ? DeviceId : userID, appleID),
            (result.GetString("userID"), result.GetString("as_id")));
    }

    [Theory]
    [InlineData("""{"name":"Ada L."}""", "Ada L.")]
    [InlineData("""{"first_name":"Ada","last_name":"Lovelace"}""", "Ada Lovelace")]
    [InlineData("", " ")]
    public void Facebook_name_may_come_in_parts(string profile, string name)
    {
        _services.Replies["LogInWithReadPermissions"] = """{"userID":"f1","token":"t1"}""";
        _services.Replies["API"] = profile;
        var adapter = InitAdapter("facebook");
        Assert.Equal("event_mode", StartLogin(adapter));
        Assert.Equal(("f1", name), (_logins[0].GetString("userID"), _logins[0].GetString("user_name")));
    }

    [Fact]
    public void Each_payment_result_is_assigned_to_its_own_order()
    {
        var events = new List<string>();
        foreach (var name in (string[])["pay_on_success", "pay_on_fail"])
            Game.eventService.SetEventListener(name, Game,
                e => events.Add(e.eventName + e.ps.GetString("c_order_id") + e.ps.GetString("error")));
        ResourceManager.serverConfig["pay_page"] = "http://127.0.0.1:1/";
        var adapter = new FBAdapter();
        foreach (var order in (string[])["1", "2", "3"])
            Assert.Equal("event_mode",
                RunAndGetError(adapter.StartPay(JsonTree.Create("c_order_id", order, "recharge_id", "a&b=c"))));

        _services.PendingCallbacks[1]("", """{"response":{"status":"initiated"}}""");
        _services.PendingCallbacks[0]("", """{"status":"completed"}""");
        _services.PendingCallbacks[2]("cancelled", "");

        Assert.Equal(["pay_on_success2", "pay_on_success1", "pay_on_failcancelled"], events);
        Assert.Contains("pid=a%26b%3Dc&",
            _services.Calls.Last(call => call.StartsWith("Pay", StringComparison.Ordinal)));
    }

    [Fact]
    public void Achievements_are_updated_with_the_lords_level()
    {
        CreatePlayer(JsonTree.Parse("""{"lord":{"lv":3}}""")!).GetZubPropController()
            .UpdatePropertySet(JsonTree.Create("lord_lv", 4), "");

        Assert.Equal(["SetAchievements level 3", "SetAchievements level 4"],
            Logged.Select(line => line.Text).Where(text => text.StartsWith("SetAch")));
    }

    private ILoginAdapter InitAdapter(string platform)
    {
        ResourceManager.serverConfig["login_platform"] = platform;
        var initialisation = Game.StartStepRoutine<string>(UserPlatformMgr.instance.Init());
        Host.Run(0.2f, 0.02f);
        Assert.Equal("ok", initialisation.Value);
        return UserPlatformMgr.instance.currentLoginAdapter!;
    }

    private void Initialise(ILoginAdapter adapter)
    {
        Game.StartRoutine(adapter.StartInitLogin(new JsonTree()));
        Host.RunFrame(0.02f);
    }

    private string StartLogin(ILoginAdapter adapter) => RunAndGetError(adapter.StartLogin(new JsonTree()));

    private string RunAndGetError(System.Collections.IEnumerator routine)
    {
        var routineState = Game.StartStepRoutine<JsonTree>(routine);
        Host.RunFrame(0.02f);
        return routineState.Value!.GetString("error");
    }
}
