namespace Movra.Game;

/// <summary>The title screen, from which the player enters the game or switches to another account.</summary>
[RequiresChild("publish_copyright", typeof(Label))]
[RequiresChild("copyright", typeof(Label))]
public class UIPlatformLogin : XUI
{
    private const string LoginModeKey = "login_mode";
    private const float TapWindowSeconds = 5;
    private const int MaxIgnoredTaps = 7;

    private KuvUserPlatformLoginState? m_state;
    private int tapCount;
    private double tapWindowStart;

    public UIPlatformLogin() => uiType = UI_TYPE.FULL_SCREEN;

    private static JsonTree Config => ResourceManager.serverConfig;

    /// <summary>
    /// Shows the title screen. If its content is damaged, tells the player and quits, because there is no other way
    /// into the game.
    /// </summary>
    public static void Show(KuvUserPlatformLoginState state)
    {
        if (UIMgr.instance.ShowUI("PlatformLoginUI", JsonTree.Create("state", state)) == null)
            UICommonTip.ShowUI("word_FriendlyNotice", "content_damaged", static _ => GlobalManager.instance.Quit());
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        TitleScenery.Show();
        tapWindowStart = Time.RealNow;
        tapCount = 0;
        StartSmartUpdate();
        if (e.ps.GetObject("state") is KuvUserPlatformLoginState state)
            m_state = state;
        xLabel("core_version").Text = VersionNo.core_version_string;
        var (entersAutomatically, hasGuestLogin) =
            (Config.GetBool("auto_enter_game"), Config.GetBool("show_guest_login"));
        xSubObject("switch_account").SetActive(!entersAutomatically && Config.GetBool("show_switch_account_ui"));
        xSubObject("enter_game").SetActive(!entersAutomatically && !hasGuestLogin);
        xSubObject("guestArea").SetActive(hasGuestLogin);
        NextFrame(static _ => Log.Info("the login is on the screen"));
        if (entersAutomatically)
            EnterGame();
    }

    public override void OnEscape() => GlobalManager.instance.StartRoutine(UserPlatformMgr.instance.StartExitGame());

    protected override void OnStart()
    {
        base.OnStart();
        LegalNotice.Show(this);
        xButton("enter_game").SetListener(EnterGame);
        xButton("guest").SetListener(() => EnterGame("1"));
        xButton("enter_game_2").SetListener(() => EnterGame("2"));
        xButton("switch_account").SetListener(() => GlobalManager.instance.StartRoutine(SwitchAccount()));
        xButton("gotoTest").SetListener(() => tapCount++, "NULL");
    }

    protected override void SmartUpdate()
    {
        if (Time.RealNow - tapWindowStart > TapWindowSeconds)
            (tapWindowStart, tapCount) = (Time.RealNow, 0);
        else if (tapCount > MaxIgnoredTaps)
            StartRoutine(GoToTestServer());
    }

    private void EnterGame() => m_state?.EnterGame();

    private void EnterGame(string mode)
    {
        PreferenceStore.Current.SetString(LoginModeKey, mode);
        EnterGame();
    }

    private IEnumerator GoToTestServer()
    {
        StopSmartUpdate();
        var switching = this.StartStepRoutine<string>(ResourceManager.GoToTestServer());
        yield return switching.routineHandle;
        if (switching.Value != "ok")
            yield break;
        // Don't yield from here on: this screen is destroyed at the end of the frame, which stops its routines.
        GlobalManager.instance.GotoState("UserPlatformLogin", restartState: true, new JsonTree());
        EnterGame();
        UIMgr.instance.ShowMessage("goto test server success");
    }

    private IEnumerator SwitchAccount()
    {
        if (UserPlatformMgr.instance.currentLoginAdapter is null)
            yield break;
        if (UserPlatformMgr.curLoginChannelID == "pelmo" && PreferenceStore.Current.GetString(LoginModeKey) == "guest")
        {
            var question = UIMgr.instance.ShowOKCancelMessageBoxAsync("s_pelmo_guest_login_cannot_switch_account");
            var answer = GlobalManager.instance.StartStepRoutine<string>(question);
            yield return answer.routineHandle;
            if (answer.Value != "ok")
                yield break;
        }
        yield return GlobalManager.instance.StartRoutine(UserPlatformMgr.instance.StartLogout());
        yield return Wait.Seconds(1);
        EnterGame();
    }
}
