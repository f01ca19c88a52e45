namespace Movra.Game;

/// <summary>The title: from here the player enters the game, or changes the account before.</summary>
[RequiresChild("publish_copyright", typeof(Label))]
[RequiresChild("copyright", typeof(Label))]
public class UIPlatformLogin : XUI
{
    private const string LoginMode = "login_mode";
    private const float TapWindow = 5;
    private const int TapsToTest = 7;

    private KuvUserPlatformLoginState? m_state;
    private int clickTimer;
    private double lastInterval;

    public UIPlatformLogin() => uiType = UI_TYPE.FULL_SCREEN;

    private static JsonTree Config => ResourceManager.serverConfig;

    /// <summary>Without this screen nobody gets any further, so the player is told why it is missing.</summary>
    public static void Show(KuvUserPlatformLoginState state)
    {
        if (UIMgr.instance.ShowUI("PlatformLoginUI", JsonTree.Create("state", state)) == null)
            UICommonTip.ShowUI("word_FriendlyNotice", "content_damaged", static _ => GlobalManager.instance.Quit());
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        TitleScenery.Show();
        lastInterval = Time.RealNow;
        clickTimer = 0;
        StartSmartUpdate();
        if (e.ps.GetObject("state") is KuvUserPlatformLoginState state)
            m_state = state;
        xLabel("core_version").Text = VersionNo.core_version_string;
        var (enters, asksGuests) = (Config.GetBool("auto_enter_game"), Config.GetBool("show_guest_login"));
        xSubObject("switch_account").SetActive(!enters && Config.GetBool("show_switch_account_ui"));
        xSubObject("enter_game").SetActive(!enters && !asksGuests);
        xSubObject("guestArea").SetActive(asksGuests);
        NextFrame(static _ => Log.Info("the login is on the screen"));
        if (enters)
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
        xButton("gotoTest").SetListener(() => clickTimer++, "NULL");
    }

    protected override void SmartUpdate()
    {
        if (Time.RealNow - lastInterval > TapWindow)
            (lastInterval, clickTimer) = (Time.RealNow, 0);
        else if (clickTimer > TapsToTest)
            StartRoutine(GoToTestServer());
    }

    private void EnterGame() => m_state?.EnterGame();

    private void EnterGame(string mode)
    {
        PreferenceStore.Current.SetString(LoginMode, mode);
        EnterGame();
    }

    private IEnumerator GoToTestServer()
    {
        StopSmartUpdate();
        var change = this.StartStepRoutine<string>(ResourceManager.GoToTestServer());
        yield return change.routineHandle;
        if (change.Value != "ok")
            yield break;
        // This screen goes at the end of the frame, and its routines with it.
        GlobalManager.instance.GotoState("UserPlatformLogin", restartState: true, new JsonTree());
        EnterGame();
        UIMgr.instance.ShowMessage("goto test server success");
    }

    private IEnumerator SwitchAccount()
    {
        if (UserPlatformMgr.instance.currentLoginAdapter is null)
            yield break;
        if (UserPlatformMgr.curLoginChannelID == "pelmo" && PreferenceStore.Current.GetString(LoginMode) == "guest")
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
