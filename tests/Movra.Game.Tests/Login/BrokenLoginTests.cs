using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Login;

/// <summary>Whatever goes wrong around a login, the player is told and has a way on.</summary>
public class BrokenLoginTests : ServerTest
{
    private const string Notice = "CommonTipUI";
    private const string Title = "PlatformLoginUI";

    public BrokenLoginTests() => UserPlatformMgr.instance.currentLoginAdapter = new MobilePlatformAdapter();

    private bool IsInCity =>
        Game.currentState is CtoCityState { isStartOK: true } && IsOpen("UIMainUI") && !GlobalManager.requestMgr.isBusy;

    [Theory]
    [InlineData("start login")]
    [InlineData("main actor login start")]
    [InlineData("main actor login success")]
    public void Server_goes_away_on_the_way_to_the_city(string stage)
    {
        Log.Written += Stop;
        try
        {
            Game.GotoState("UserPlatformLogin");
            Tap(Title, "enter_game");
            WaitFor(() => IsOpen(Notice) && Logged.Exists(line => line.Text == "Login_Process_Break"));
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

        void Stop(LogKind kind, string text)
        {
            if (text == stage)
                StopServer();
        }
    }

    [Fact]
    public void Damaged_title_is_named()
    {
        Files.Add("UI/PlatformLoginUI.xml", "<template><UIPlatformLogin/><pan");
        Game.GotoState("UserPlatformLogin");
        WaitFor(() => IsOpen(Notice));
        Assert.Equal(Localization.Get("content_damaged"),
            UIMgr.instance.GetUI(Notice)!.GetWidget<Label>("content").Text);
    }

    [Fact]
    public void Kingdom_that_refuses_the_player_leads_back_to_his_own()
    {
        EnterCity();
        UISelectServer.EnterKingdom("99");
        CloseNotice(Localization.Get("msg_ban_testServ"));
        WaitFor(() => IsInCity);
    }

    [Fact]
    public void Player_who_signed_in_elsewhere_is_told_and_can_come_back()
    {
        EnterCity();
        var token = GlobalManager.requestMgr.access_token;
        SignIn();
        GlobalManager.requestMgr.access_token = token;
        UILink.ShowUI();
        // The socket and each refusal tell of it.
        Request("FriendAction.friendList");
        Host.Run(1);
        Assert.True(IsInCity);
        CloseNotice(Localization.Get("err_code_3"));
        Tap(Title, "enter_game");
        WaitFor(() => IsInCity);
    }

    [Fact]
    public void Displaced_copy_returns_to_the_login_by_itself_and_at_a_request_that_hears_its_own_errors()
    {
        EnterCity();
        SignIn();
        Request("IndexAction.run");
        CloseNotice(Localization.Get("err_code_3"));
        Tap(Title, "enter_game");
        WaitFor(() => IsInCity);

        Faults.Http("IndexAction.run", new Fault.ErrorCode("err_code_3"));
        Request("IndexAction.run");
        CloseNotice(Localization.Get("err_code_3"));
        WaitFor(() => IsOpen(Title));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Player_signs_in_elsewhere_as_his_screens_change(bool isTold)
    {
        EnterCity();
        if (isTold)
        {
            ZubBridge.TellDisplaced();
            Host.Run(0.1f);
            GlobalManager.main_actor!.GetSkillController().OnStartCombat(["H1"], ["H1"]);
        }
        else
        {
            UIMain.ReturnToCity();
            ZubBridge.TellDisplaced();
            Host.Run(3);
            CloseNotice(Localization.Get("err_code_3"));
        }
        Tap(Title, "enter_game");
        WaitFor(() => IsInCity);
        // Or the guide would wait for ever.
        WaitFor(static () => !UIMgr.instance.alreadyShowPanel());
    }

    [Fact]
    public void Wheel_and_drag_over_a_dialog_leave_the_city_alone()
    {
        EnterCity();
        var (pointer, camera) = (PointerEvents.Current, Host.Scenes.FindAll<CityCamera>().First());
        UIMgr.instance.ShowUI("OtherUI");
        WaitFor(() => IsOpen("OtherUI"));
        Host.Run(2);
        var view = (camera.Center, camera.Distance);

        pointer.Move(new(20, 990));
        pointer.Scroll(new(0, 1));
        pointer.Press();
        pointer.Move(new(60, 900));
        pointer.Move(new(200, 700));
        pointer.Release();
        Host.Run(1);

        Assert.Equal(view, (camera.Center, camera.Distance));
    }

    [Fact]
    public void Desktop_does_not_urge_to_bind_an_account()
    {
        EnterCity();
        var account = GlobalManager.main_actor!.GetAccountController();
        Assert.True(account.ShouldBind);
        ResourceManager.serverConfig.Merge(
            JsonTree.Parse(File.ReadAllText(Path.Combine(Host.Options.ContentFolder, "server.json")))!);
        Assert.False(account.ShouldBind);
    }

    [Fact]
    public void Login_is_not_held_up_by_a_request_of_the_player_before()
    {
        EnterCity();
        StopServer();
        UILink.ShowUI();
        WaitFor(() => IsOpen(Notice));
        UpdateState.GoToLogin();
        WaitFor(() => IsOpen(Title));
        RestartServer();
        Tap(Title, "enter_game");
        WaitFor(() => IsInCity);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Request_goes_on_when_other_screens_push_its_notice_away(bool isReset)
    {
        EnterCity();
        StopServer();
        UILink.ShowUI();
        WaitFor(() => IsOpen(Notice));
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
        WaitFor(() => IsOpen(Title));
        RestartServer();
        Tap(Title, "enter_game");
        WaitFor(() => IsInCity);
    }

    [Fact]
    public void Form_that_is_closed_after_a_refusal_leaves_the_title()
    {
        const string form = "KestrumLoginUI";
        ResourceManager.serverConfig["login_platform"] = "kestrum";
        UserPlatformMgr.instance.SelectLoginPlatformAdapter();
        Faults.Http("IndexAction.index", new Fault.ErrorCode("account_binding_tips14"));
        Game.GotoState("UserPlatformLogin");
        Tap(Title, "enter_game");
        WaitFor(() => IsOpen(form));
        UIMgr.instance.GetUI(form)!.GetWidget<TextInput>("UID").Text = "ada";
        Tap(form, "Login");
        CloseNotice("ERROR CODE:7");
        Tap(form, "Close");
        WaitFor(() => !UIMgr.instance.IsUIActive(form));
        Tap(Title, "enter_game");
        Tap(form, "Login");
        WaitFor(() => IsInCity);
    }

    [Fact]
    public void Advice_only_delays_the_login()
    {
        ResourceManager.serverConfig["show_advice"] = true;
        Game.GotoState("UserPlatformLogin");
        Tap(Title, "enter_game");
        WaitFor(() => IsOpen("GameAdviceUI"));
        WaitFor(() => IsInCity);
    }

    private static bool IsOpen(string screen) =>
        UIMgr.instance.IsUIActive(screen) && UIMgr.instance.GetUI(screen)!.Need<XUI>().IsInitOver();

    private void EnterCity()
    {
        Game.GotoState("UserPlatformLogin");
        Tap(Title, "enter_game");
        WaitFor(() => IsInCity);
    }

    private void CloseNotice(string told)
    {
        WaitFor(() => IsOpen(Notice));
        Assert.Contains(told, UIMgr.instance.GetUI(Notice)!.GetWidget<Label>("content").Text);
        UIMgr.instance.CloseUI(Notice);
    }

    private void Tap(string screen, string button)
    {
        WaitFor(() => IsOpen(screen));
        Host.Run(0.5f);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(screen)!.Need(button));
    }
}
