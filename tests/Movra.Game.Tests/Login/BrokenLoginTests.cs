using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Login;

/// <summary>
/// Tests failures during and after the login. The player has to see what is wrong and be able to continue.
/// </summary>
public class BrokenLoginTests : ServerTest
{
    private const string NoticeScreen = "CommonTipUI";
    private const string TitleScreen = "PlatformLoginUI";

    public BrokenLoginTests() => UserPlatformMgr.instance.currentLoginAdapter = new MobilePlatformAdapter();

    private bool IsInCity =>
        Game.currentState is CtoCityState { isStartOK: true } && IsOpen("UIMainUI") && !GlobalManager.requestMgr.isBusy;

    [Theory]
    [InlineData("start login")]
    [InlineData("main actor login start")]
    [InlineData("main actor login success")]
    public void Server_that_stops_during_the_login_leads_back_to_the_title(string logLine)
    {
        Log.Written += Stop;
        try
        {
            Game.GotoState("UserPlatformLogin");
            Tap(TitleScreen, "enter_game");
            WaitFor(() => IsOpen(NoticeScreen) && Logged.Exists(line => line.Text == "Login_Process_Break"));
        }
        finally
        {
            Log.Written -= Stop;
        }
        RestartServer();
        CloseNotice("ERROR CODE:7");
        Assert.True(UIMgr.instance.IsUIActive("UpdateUI"));
        WaitFor(() => IsInCity);
        Assert.Single(Host.Scenes.FindAll<MainActorController>());

        void Stop(LogSeverity severity, string text)
        {
            if (text == logLine)
                StopServer();
        }
    }

    [Fact]
    public void Damaged_title_screen_is_reported()
    {
        Files.Add("UI/PlatformLoginUI.xml", "<template><UIPlatformLogin/><pan");
        Game.GotoState("UserPlatformLogin");
        WaitFor(() => IsOpen(NoticeScreen));
        Assert.Equal(Localization.Get("content_damaged"),
            UIMgr.instance.GetUI(NoticeScreen)!.GetWidget<Label>("content").Text);
    }

    [Fact]
    public void Player_refused_by_another_kingdom_returns_to_his_own()
    {
        EnterCity();
        UISelectServer.EnterKingdom("99");
        CloseNotice(Localization.Get("msg_ban_testServ"));
        WaitFor(() => IsInCity);
    }

    [Fact]
    public void Player_displaced_by_another_login_is_told_and_can_sign_in_again()
    {
        EnterCity();
        var token = GlobalManager.requestMgr.access_token;
        SignIn();
        GlobalManager.requestMgr.access_token = token;
        UILink.ShowUI();
        // The server reports the other login twice: through the socket, and by refusing this request.
        Request("FriendAction.friendList");
        Host.Run(1);
        Assert.True(IsInCity);
        CloseNotice(Localization.Get("err_code_3"));
        Tap(TitleScreen, "enter_game");
        WaitFor(() => IsInCity);
    }

    [Fact]
    public void Displaced_client_returns_to_the_title_even_if_a_request_handles_its_own_errors()
    {
        EnterCity();
        SignIn();
        Request("IndexAction.run");
        CloseNotice(Localization.Get("err_code_3"));
        Tap(TitleScreen, "enter_game");
        WaitFor(() => IsInCity);

        Faults.AddHttpFault("IndexAction.run", new Fault.ErrorCode("err_code_3"));
        Request("IndexAction.run");
        CloseNotice(Localization.Get("err_code_3"));
        WaitFor(() => IsOpen(TitleScreen));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Player_displaced_while_screens_change_can_sign_in_again(bool isNoticeReplaced)
    {
        EnterCity();
        if (isNoticeReplaced)
        {
            ZubBridge.ShowSignedInElsewhereNotice();
            Host.Run(0.1f);
            GlobalManager.main_actor!.GetSkillController().OnStartCombat(["H1"], ["H1"]);
        }
        else
        {
            UIMain.ReturnToCity();
            ZubBridge.ShowSignedInElsewhereNotice();
            Host.Run(3);
            CloseNotice(Localization.Get("err_code_3"));
        }
        Tap(TitleScreen, "enter_game");
        WaitFor(() => IsInCity);
        // No screen may stay open, because the tutorial would wait forever for it to close.
        WaitFor(static () => !UIMgr.instance.alreadyShowPanel());
    }

    [Theory]
    [InlineData("OtherUI", false)]
    [InlineData("OtherUI", true)]
    [InlineData(UIScreenMask.Screen, false)]
    public void Scrolling_and_dragging_over_a_dialog_or_the_tutorials_mask_move_neither_the_city_nor_the_hero(
        string screen, bool isHeroSteered)
    {
        EnterCity();
        var (pointer, camera) = (PointerEvents.Current, Host.Scenes.FindAll<CityCamera>().First());
        if (isHeroSteered)
            InputMgr.instance.SetMainHeroState(InputMgr.enMainHeroState.ManualMove);
        UIMgr.instance.ShowUI(screen);
        WaitFor(() => IsOpen(screen));
        Host.Run(2);
        var cameraView = (camera.Center, camera.Distance);

        pointer.Move(new(20, 990));
        pointer.Scroll(new(0, 1));
        pointer.Press();
        pointer.Move(new(60, 900));
        pointer.Move(new(200, 700));
        Host.Run(1);

        Assert.Equal(cameraView, (camera.Center, camera.Distance));
        Assert.Equal(default, InputMgr.instance.m_joytick!.dir);
    }

    [Fact]
    public void Desktop_does_not_ask_to_bind_an_account()
    {
        EnterCity();
        var account = GlobalManager.main_actor!.GetAccountController();
        Assert.True(account.ShouldBind);
        ResourceManager.serverConfig.Merge(
            JsonTree.Parse(File.ReadAllText(Path.Combine(Host.Options.ContentFolder, "server.json")))!);
        Assert.False(account.ShouldBind);
    }

    [Fact]
    public void Login_does_not_wait_for_requests_of_the_previous_player()
    {
        EnterCity();
        StopServer();
        UILink.ShowUI();
        WaitFor(() => IsOpen(NoticeScreen));
        UpdateState.GoToLogin();
        WaitFor(() => IsOpen(TitleScreen));
        RestartServer();
        Tap(TitleScreen, "enter_game");
        WaitFor(() => IsInCity);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Request_is_repeated_when_other_screens_replace_its_notice(bool isReset)
    {
        EnterCity();
        StopServer();
        UILink.ShowUI();
        WaitFor(() => IsOpen(NoticeScreen));
        RestartServer();
        if (isReset)
            UIMgr.instance.ResetAllUI();
        else
            UIUpdate.Show();
        WaitFor(() => IsOpen("LinkUI"));
    }

    [Fact]
    public void Language_changes_without_a_server()
    {
        EnterCity();
        StopServer();
        Game.StartRoutine(LocalizationMgr.instance.SwitchLanguage("Chinese-S"));
        WaitFor(() => IsOpen(TitleScreen));
        RestartServer();
        Tap(TitleScreen, "enter_game");
        WaitFor(() => IsInCity);
    }

    [Fact]
    public void Closing_the_login_form_after_a_refusal_returns_to_the_title()
    {
        const string formScreen = "KestrumLoginUI";
        ResourceManager.serverConfig["login_platform"] = "kestrum";
        UserPlatformMgr.instance.SelectLoginPlatformAdapter();
        Faults.AddHttpFault("IndexAction.index", new Fault.ErrorCode("account_binding_tips14"));
        Game.GotoState("UserPlatformLogin");
        Tap(TitleScreen, "enter_game");
        WaitFor(() => IsOpen(formScreen));
        UIMgr.instance.GetUI(formScreen)!.GetWidget<TextInput>("UID").Text = "ada";
        Tap(formScreen, "Login");
        CloseNotice("ERROR CODE:7");
        Tap(formScreen, "Close");
        WaitFor(() => !UIMgr.instance.IsUIActive(formScreen));
        Tap(TitleScreen, "enter_game");
        Tap(formScreen, "Login");
        WaitFor(() => IsInCity);
    }

    [Fact]
    public void The_advice_screen_only_delays_the_login()
    {
        ResourceManager.serverConfig["show_advice"] = true;
        Game.GotoState("UserPlatformLogin");
        Tap(TitleScreen, "enter_game");
        WaitFor(() => IsOpen("GameAdviceUI"));
        WaitFor(() => IsInCity);
    }

    private static bool IsOpen(string screen) =>
        UIMgr.instance.IsUIActive(screen) && UIMgr.instance.GetUI(screen)!.Need<XUI>().IsInitOver();

    private void EnterCity()
    {
        Game.GotoState("UserPlatformLogin");
        Tap(TitleScreen, "enter_game");
        WaitFor(() => IsInCity);
    }

    private void CloseNotice(string expectedText)
    {
        WaitFor(() => IsOpen(NoticeScreen));
        Assert.Contains(expectedText, UIMgr.instance.GetUI(NoticeScreen)!.GetWidget<Label>("content").Text);
        UIMgr.instance.CloseUI(NoticeScreen);
    }

    private void Tap(string screen, string button)
    {
        WaitFor(() => IsOpen(screen));
        Host.Run(0.5f);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(screen)!.Need(button));
    }
}
