/*
 * Drives the menu's screens and controllers after entering the game, then checks what the client
 * shows or what has been stored. Results are read from the active screens, the player's property
 * store, the preference store, the saved picture files and, through `InTransaction`, the server's
 * own data. Where an outcome can be observed, `WaitFor` polls for it; `Host.Run` lets a fixed time
 * pass where a delay or the absence of an effect matters. The phone tests install fake device
 * services before `EnterGame`, so the game meets the simulated phone from the start.
 */
using Movra.Engine.Device;
using Movra.Engine.Preferences;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Login;

namespace Movra.Game.Tests.Hud;

/// <summary>
/// Tests the main screen's menu buttons and the features of the menu "More" with the loopback server.
/// </summary>
public sealed class MoreMenuTests : ServerTest
{
    [Theory]
    [InlineData("PACK", "PacketUI")]
    [InlineData("MORE", "OtherUI")]
    public void Menu_button_opens_its_screen(string menuButton, string screen)
    {
        EnterGame();
        UIMain.Show(false);
        Host.Run(0.2f);
        PointerEvents.Current.ClickOn(UIMain.bottomList!.Need(menuButton).Need("Icon"));
        WaitFor(() => UIMgr.instance.IsUIActive(screen));
    }

    [Fact]
    public void Fifth_tap_on_the_server_time_tests_the_connection_speed()
    {
        EnterGame();
        UIOther.Show();
        Host.Run(0.2f);
        // A request still running could show "NetworkLoadingUI" by itself, and the check after the
        // fourth tap would then fail for the wrong reason.
        WaitFor(() => !GlobalManager.requestMgr.isBusy && !UIMgr.instance.IsUIActive("NetworkLoadingUI"));
        var menu = UIMgr.instance.GetUI("OtherUI")!.Need<UIOther>();
        Tap(4);
        // Gives a speed test that started too early time to show its loading screen, so that the
        // next check can notice it.
        Host.Run(0.2f);
        Assert.False(UIMgr.instance.IsUIActive("NetworkLoadingUI"));
        Tap(1);
        WaitFor(() => UIMgr.instance.IsUIActive("MessageBox"));
        // Accepts 0 to 999 ms; a reply that takes a second or longer fails the test.
        Assert.Matches("http01: [0-9]{1,3}ms", UIMgr.instance.GetUI("MessageBox")!.GetWidget<Label>("Message").Text);

        void Tap(int times)
        {
            for (var i = 0; i < times; i++)
                PointerEvents.Current.ClickOn(menu.xSubObject("Server_time"));
        }
    }

    [Fact]
    public void Display_settings_of_battles_are_saved_at_once()
    {
        const string setting = "Battle_Set_Hero_Hp";
        EnterGame();
        UIBattleSet.Show();
        Host.Run(0.2f);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("BattleSet")!.Need(setting).Need("SwitchOnTime/OFF"));
        // Neither the host runs nor a wait happens after the click, so the click itself has to
        // store the setting.
        Assert.Equal("OFF", PreferenceStore.Current.GetString(OtherManager.GetBattleOnOffKey(setting)));
    }

    [Fact]
    public void Answered_questionnaire_is_rewarded_once_and_not_offered_again()
    {
        // Supplies an empty configuration object before the player enters, so that no entry of it
        // decides whether the questionnaire is offered.
        Files.Add("config/f_funtion_unlock_h5.json", "{}");
        var player = EnterGame();
        var otherController = player.GetOtherController();
        var diamonds = player.GetPropController().GetInt("user_info.score.D");
        Assert.True(otherController.CheckCanSurvey());

        otherController.requestSurvey("{}", null);
        WaitFor(() => !otherController.CheckCanSurvey());

        // Compares the exact amount, so a reward paid twice by now (100 instead of 50) would fail
        // too.
        Assert.Equal(diamonds + 50, player.GetPropController().GetInt("user_info.score.D"));
    }

    /// <summary>
    /// The cases enclose the required stay: 5 seconds are too short and 10 are enough, so the limit
    /// lies above 5 and at most at 10.
    /// </summary>
    [Theory]
    [InlineData(5, false)]
    [InlineData(10, true)]
    public void Rating_is_rewarded_after_a_long_enough_visit_to_the_app_store(int secondsAway, bool isRewarded)
    {
        var player = EnterGame();
        var propertyStore = player.GetPropController();
        var diamonds = propertyStore.GetInt("user_info.score.D");
        var otherController = player.GetOtherController();
        // Puts the controller directly into the state of waiting for the player's return, so the
        // test needs no app store.
        otherController.PingFenState = 2;
        otherController.RegisterPingFenListen(2);

        player.FireEvent(CommonEventName.OnAppEnterForeground, JsonTree.Create("keepTime", secondsAway));
        // This second return is long enough in both cases. If the first one lasted 5 seconds, a
        // reward now would show that the controller was still listening after the first return.
        player.FireEvent(CommonEventName.OnAppEnterForeground, JsonTree.Create("keepTime", 100));
        Request("UserAction.starNoTips");

        Assert.Equal(isRewarded, propertyStore.GetInt("user_info.score.D") > diamonds);
        // The state is reset whether or not the visit was rewarded.
        Assert.Equal(0, otherController.PingFenState);
    }

    [Fact]
    public void Five_stars_are_rewarded_at_once_on_devices_without_an_app_store()
    {
        var propertyStore = EnterGame().GetPropController();
        var diamonds = propertyStore.GetInt("user_info.score.D");
        var screen = UIMgr.instance.ShowUI("PingFenUI", JsonTree.Empty)!;
        Host.Run(0.3f);
        // The star has to be chosen before the confirmation. Its name counts from 0, so "4" is the
        // fifth star.
        foreach (var widget in (string[])["list_star/4", "btn_ok"])
            PointerEvents.Current.ClickOn(screen.Need(widget));
        WaitFor(() => propertyStore.GetInt("user_info.score.D") == diamonds + 50);
    }

    [Fact]
    public void A_player_who_closes_the_question_about_a_rating_isnt_asked_again()
    {
        EnterGame();
        var screen = UIMgr.instance.ShowUI("PingFenUI", JsonTree.Empty)!;
        Host.Run(0.3f);
        PointerEvents.Current.ClickOn(screen.Need("Close"));
        // Reads the server's data, because the answer has to outlast the client. Until "rated" is
        // stored, the cast gives null, which doesn't equal 1, and the wait goes on.
        WaitFor(() => InTransaction(static tx => (int?)tx.GetPlayer(1).ServerData["rated"]) == 1);
    }

    [Fact]
    public void The_server_sends_a_greeting_in_the_chat()
    {
        var chat = EnterGame().GetChatController();
        WaitFor(() => chat.GetNewestChatInfo().GetBool("isSystem"));
        Assert.Equal(Localization.Get("chat_welcome"), chat.GetNewestChatInfo().GetString("content"));
    }

    [Fact]
    public void Phone_records_a_video_with_its_camera_and_returns_to_the_city()
    {
        // The "SDK_INT" reply "24" is one above the value with which the camera is refused in the
        // next test. The reply to "stop" is the file name that has to arrive in the event's
        // "videoPath".
        var phoneServices = new FakeDeviceServices
        {
            Replies = { ["SDK_INT"] = "24", ["getDcimDirectory"] = Host.Options.DataFolder, ["stop"] = "film.mp4" },
        };
        DeviceInfo.Current.Services = phoneServices;
        var videos = new List<string>();
        // Collects the path from each stop event, so the list shows both when recording ended and
        // how often.
        UIMgr.instance.eventService.SetEventListener(RecordMgr.STOP_RECORD, Game,
            e => videos.Add(e.ps.GetString("videoPath")));
        EnterGame();
        UIOtherButton.OpenWindow("AR_photo");
        WaitFor(() => UIMgr.instance.IsUIActive("ARCaptureUI") && !UIMgr.instance.IsUIActive("CloudLoadingUI"));
        var controls = UIMgr.instance.GetUI("ARCaptureUI")!;

        PointerEvents.Current.ClickOn(controls.Need("film"));
        // Nothing clicks "film" again: recording has to stop by itself. It still runs after 14
        // seconds and has ended after 16, with exactly one event.
        Host.Run(14);
        Assert.Empty(videos);
        Host.Run(2);
        Assert.Equal(["film.mp4"], videos);

        controls.Need<UIARCapture>().OnEscape();
        WaitFor(() => UIMgr.instance.IsUIActive("UIMainUI"));
        // Returning to the main screen isn't enough; the device must also have been told to close.
        Assert.Contains("close", phoneServices.Calls);
    }

    [Fact]
    public void Phone_that_is_too_old_for_the_camera_stays_in_the_city()
    {
        DeviceInfo.Current.Services = new FakeDeviceServices { Replies = { ["SDK_INT"] = "23" } };
        EnterGame();
        UIOtherButton.CheckPermission();
        // Kept short, because the message is only on view for a limited time.
        Host.Run(0.2f);
        Assert.True(UIMgr.instance.IsUIActive("AutoHiddenMessageUI"));
        Assert.NotEqual("AR", Game.currentState?.name);
    }

    [Fact]
    public void Desktop_photographs_the_castle()
    {
        EnterGame();
        UIOtherButton.CheckPermission();
        WaitFor(() => UIMgr.instance.IsUIActive("ARCaptureUI") && !UIMgr.instance.IsUIActive("CloudLoadingUI"));
        var controls = UIMgr.instance.GetUI("ARCaptureUI")!;
        Assert.False(controls.Need("film").ActiveSelf);
        PointerEvents.Current.ClickOn(controls.Need("photo"));
        WaitFor(() => UIMgr.instance.IsUIActive("ARShareUI"));
        // Expects exactly one PNG, so the pictures folder must hold none from an earlier run.
        Assert.Single(Directory.GetFiles(Path.Combine(DeviceInfo.Current.PicturesFolder, "ARRecording"), "*.png"));
    }
}
