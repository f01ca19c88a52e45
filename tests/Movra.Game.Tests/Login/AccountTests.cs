using System.Text.Json.Nodes;
using Movra.Engine.Device;
using Movra.Engine.Preferences;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Login;

/// <summary>
/// Tests accounts with the loopback server: registration, passwords, and signing in on another device.
/// </summary>
public class AccountTests : ServerTest
{
    private static AccountController Account => GlobalManager.main_actor!.GetAccountController();

    [Fact]
    public void Phone_account_restores_the_player_on_another_device()
    {
        var playerId = EnterGame().GetMainActorController().uidk;
        Assert.False(Account.CheckAccountState());
        var isBound = false;
        Account.BindPhone("5550100", "secret", "secret", _ => isBound = true);
        WaitFor(() => isBound);
        var linkInfo = JsonTree.Empty;
        Account.GetLinkInfo(reply => linkInfo = reply);
        WaitFor(() => !linkInfo.IsEmpty);
        Assert.True(Account.CheckAccountState());
        Assert.Equal(("5550100", "secret", "PH"), (LoginIdentity.userID, LoginIdentity.userPW, LoginIdentity.platform));
        Assert.Equal("", PreferenceStore.Current.GetString("userPW"));

        LoginIdentity.Forget();
        LoginIdentity.userPW = "";
        Game.userInfo = JsonTree.Create("userID", "another device");
        Assert.NotEqual(playerId, EnterGame().GetMainActorController().uidk);
        Account.SwitchPhone("5550100", "wrong");
        Account.SwitchPhone("5550100", "secret");
        WaitFor(() => Game.currentState!.name == "UserPlatformLogin");
        Game.userInfo =
            JsonTree.Create("userID", LoginIdentity.userID, "userPW", LoginIdentity.userPW,
                "login_platform_id", LoginIdentity.platform);
        Assert.Equal(playerId, EnterGame().GetMainActorController().uidk);
    }

    [Fact]
    public void Google_account_bound_on_one_device_works_on_another()
    {
        DeviceInfo.Current.Services = new FakeDeviceServices();
        var playerId = EnterGame().GetMainActorController().uidk;
        UILink.ShowUI();
        var linkScreen = WaitForScreen("LinkUI");
        Assert.Equal("Google Facebook Phone Reward desc", ListOfferedAccounts(linkScreen));
        SignInWithGoogle(linkScreen);
        WaitFor(() => Localization.Get("account_unproven")
            == UIMgr.instance.GetUI("AutoHiddenMessageUI")?.FindWidget<Label>("xlist/2/Label")?.Text);
        Assert.NotEqual("g1", LoginIdentity.userID);

        // Changes the server's replies, as if the server could verify Google accounts.
        Faults.Distort = BindGoogle;
        InTransaction(tx =>
            tx.Sql.Run("INSERT INTO identities VALUES (@0, 'asked', 1, NULL, '')", Accounts.HashIdentity("g1")));
        SignInWithGoogle(linkScreen);
        WaitFor(() => linkScreen.GetWidget<Label>("Google_tip").Text.StartsWith("Ada [09AC01]"));
        Assert.Equal("Google Facebook Phone Reward", ListOfferedAccounts(linkScreen));
        Assert.Equal(("g1", "GP"), (LoginIdentity.userID, LoginIdentity.platform));
        Account.BindPhone("5550100", "secret", "secret", _ => UILink.ShowUI());
        WaitFor(() => ListOfferedAccounts(linkScreen) == "Phone");

        UIMgr.instance.ResetAllUI();
        LoginIdentity.Forget();
        Game.userInfo = JsonTree.Create("userID", "another device");
        EnterGame();
        UISwitch.ShowUI();
        SignInWithGoogle(WaitForScreen("SwitchUI"));
        UserPlatformMgr.instance.SelectLoginPlatformAdapter();
        FillInAndTap(WaitForScreen("PlatformLoginUI"), "enter_game");
        WaitFor(() => Game.currentState is CtoCityState);
        Assert.Equal(playerId, GlobalManager.main_actor!.GetMainActorController().uidk);

        void SignInWithGoogle(SceneObject screen)
        {
            FillInAndTap(screen, "Google");
            Host.Run(0.2f, 0.02f);
            DeviceInfo.Current.DeliverMessage("/Root/Sdk", "GoogleSignInSuccessCallback",
                """{"Id":"g1","DisplayName":"Ada"}""");
        }

        static void BindGoogle(string method, JsonObject reply)
        {
            if (method == "UserAction.MbAccountsBinding")
                (reply["msg"], reply["info"]) = ("ok", new JsonObject());
            else if (method == "UserAction.MbAccountsBindingView")
                (reply["info"]!["binding_data"]!["GP"], reply["info"]!["binding_name"]!["GP"]) = ("g1", "Ada");
        }

        static string ListOfferedAccounts(SceneObject linkScreen) =>
            string.Join(' ', "Google Facebook Apple HuaWei GameCenter Phone Reward desc".Split()
                .Where(name =>
                    (linkScreen.FindDeep("Container" + name) ?? linkScreen.FindDeep(name))!.ActiveInHierarchy));
    }

    [Fact]
    public void Guest_keeps_his_account_and_can_register()
    {
        var logins = new List<JsonTree>();
        Game.eventService.SetEventListener("third_party_login_on_success", Game, e => logins.Add(e.ps.Clone()));
        var adapter = new JpxPlatformAdapter();
        Game.StartRoutine(((ILoginAdapter)adapter).StartLogin(new JsonTree()));
        WaitFor(() => UIMgr.instance.IsUIActive("LoginUI"));
        JpxLoginMgr.instance.LoginAsGuest();
        WaitFor(() => logins.Count == 1);
        Game.StartRoutine(JpxLoginMgr.instance.Logout());
        JpxLoginMgr.instance.LoginAsGuest();
        WaitFor(() => logins.Count == 2);
        var guestId = logins[0].GetString("userID");
        Assert.Equal((guestId, guestId), (logins[1].GetString("userID"), logins[1].GetString("login_d_uid")));

        JpxLoginMgr.instance.JpxRequestRegister("ada@home", "secret", "jpx");
        WaitFor(() => logins.Count == 3);
        JpxLoginMgr.instance.JpxRequestLogin("ada@home", "wrong", "");
        var isChanged = false;
        JpxLoginMgr.instance.RequestChangePassword("ada@home", "secret", "better", () => isChanged = true);
        WaitFor(() => isChanged);
        JpxLoginMgr.instance.JpxRequestLogin("ada@home", "better", "");
        WaitFor(() => logins.Count == 4);
        Assert.Equal(logins[2].GetString("userID"), logins[3].GetString("userID"));
        Assert.NotEqual(guestId, logins[3].GetString("userID"));
        Assert.Equal(("", "better"),
            (PreferenceStore.Current.GetString("password"), SecretStore.Current.GetString("password")));
    }

    [Fact]
    public void Security_code_resets_the_password_once()
    {
        Assert.Equal("ok", Request("pelmoUserMgr/register", "username", "ada", "password", "secret").error);
        Assert.NotEqual("ok", Request("pelmoUserMgr/securityCode", "username", "ada", "password", "guessed").error);
        UIPelmoSecurityCode.Show("ada");
        var screen = WaitForScreen("PelmoSecurityCodeUI");
        FillInAndTap(screen, "request", ("password", "secret"));
        WaitFor(() => screen.GetWidget<Label>("code").Text.Length > 0);
        var code = screen.GetWidget<Label>("code").Text;
        FillInAndTap(screen, "reset", ("security_code", code.ToLowerInvariant()), ("new_password", "better"));
        WaitFor(() => !UIMgr.instance.IsUIActive("PelmoSecurityCodeUI"));

        Assert.Equal("ok", Request("pelmoUserMgr/login", "username", "ada", "password", "better").error);
        Assert.Equal("s_security_code_wrong",
            Request("pelmoUserMgr/resetPassword", "username", "ada", "security_code", code, "new_password", "x").error);
        Assert.DoesNotContain(Logged, line => line.Text.Contains(code, StringComparison.OrdinalIgnoreCase));
    }

    [Theory]
    [InlineData("", "pw", "Enter a name.")]
    [InlineData("ada", "", "Enter a password.")]
    [InlineData("ada-1", "pw", "This name is invalid")]
    [InlineData("ada@x.org_1", "pw", "Register with the name ada@x.org_1 and the password **?")]
    public void Registration_reports_invalid_input_or_asks_for_confirmation(string name, string password,
        string expected)
    {
        LocalizationMgr.instance.LoadDictionary("English");
        var screen = UIMgr.instance.ShowUI("RegisterUI")!;
        Host.RunFrame(0.02f);
        FillInAndTap(screen, "register", ("username", name), ("password", password));
        Host.Run(0.2f, 0.02f);

        Assert.Contains(Host.Scenes.Find("/Desktop")!.GetComponentsInChildren<Label>(),
            label => label.Object.ActiveInHierarchy && label.Text.Contains(expected));
    }

    private SceneObject WaitForScreen(string screen)
    {
        WaitFor(() => UIMgr.instance.GetUI(screen)?.Need<XUI>().IsInitOver() == true);
        return UIMgr.instance.GetUI(screen)!;
    }

    private static void FillInAndTap(SceneObject form, string button, params (string Input, string Text)[] inputs)
    {
        foreach (var (input, text) in inputs)
            form.Need(input).NeedInChildren<TextInput>().Text = text;
        var tapped = form.Need(button);
        EventListener.GetOrAdd(tapped).Click!(tapped);
    }
}
