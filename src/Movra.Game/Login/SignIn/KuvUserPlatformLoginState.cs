namespace Movra.Game;

/// <summary>
/// Signs the player in and starts loading the player's data. If a later step on the way to the city fails, starts the
/// sign-in again.
/// </summary>
public sealed partial class KuvUserPlatformLoginState(string name, XSmartBehaviour owner) : GameState(name, owner)
{
    private const string ProgressScreen = "UpdateUI";
    private const string EmptyScene = "Empty";
    private const string DefaultLord = "1001";

    // One sprite from each atlas that the first view of the city uses.
    private static readonly string[] s_citySprites = ["D", "bubble", "portrait_advisor", "band"];

    /// <summary>The kingdom to sign in to; empty for the player's current one.</summary>
    private string m_world = "";

    /// <summary>Whether a sign-in is running; another one can't start until it has ended.</summary>
    public LoginState loginState { get; set; }

    /// <summary>How often entering the city has failed since the program started.</summary>
    public int loginCount { get; set; }

    private static GlobalManager Game => GlobalManager.instance;

    /// <param name="cfg">"switch_server" signs the current player in to another kingdom, whose id is in "world".
    /// "GmInfo" signs a game master in as another player. "switch_lang" loads the empty scene again.</param>
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        loginState = LoginState.None;
        m_world = cfg.GetString("world");
        AIHelpMgr.Init();
        UIMgr.instance.ResetAllUI(ProgressScreen);
        GlobalManager.requestMgr.EndSession();
        ZubSocketController.isStartTcp = false;
        EngineObject.Destroy(GlobalManager.main_actor);
        GlobalManager.main_actor = null;
        Game.eventService.SetEventListener("third_party_login_on_success", Game, OnThirdPartyLogin);
        Game.eventService.SetEventListener(CommonEventName.Login_Process_Break, Game, OnLoginBreak);
        Log.Info("clear platformUID");

        var gm = cfg.GetSubJsonTree("GmInfo");
        var isSwitch = gm is not null || cfg.GetBool("switch_server");
        if (isSwitch && !UIMgr.instance.IsUIActive(ProgressScreen))
            UIUpdate.Show();
        if (gm is not null)
            m_owner.StartRoutine(
                DoEnterWorldGMInfo(gm.GetString("admintouid"), gm.GetString("worldid"), gm.GetString("adminsid")));
        else if (isSwitch)
            m_owner.StartRoutine(DoEnterWorld());
        else if (cfg.GetBool("switch_lang") || Game.currentScene.GetString("scene_name") is not ("" or EmptyScene))
            LoadingMgr.instance.LoadScene(EmptyScene, null, OnSceneLoadOver);
        else
            m_owner.StartRoutine(OnSceneLoadOver("", JsonTree.Empty));
    }

    /// <summary>Starts a sign-in unless one is running.</summary>
    /// <param name="param">If it contains "ForceLoginOld", the login adapter should use the stored account.</param>
    public void EnterGame(JsonTree? param = null)
    {
        if (loginState == LoginState.None)
            m_owner.StartRoutine(__EnterGame(param));
    }

    private IEnumerator OnSceneLoadOver(string name, JsonTree ps)
    {
        Game.PlayBackGroundMusic(ConfigManager.misc.GetString("bgm_main"));
        var screens = UIMgr.instance;
        if (!screens.IsUIActive(ProgressScreen))
            screens.ResetAllUI();
        var config = ResourceManager.serverConfig;
        var preferences = PreferenceStore.Current;
        if (config.GetBool("show_select_lang") && preferences.GetString("had_select_lang").Length == 0)
            preferences.SetString("had_select_lang", "selected");
        if (config.GetBool("auto_enter_game"))
        {
            if (!screens.IsUIActive(ProgressScreen))
                UIUpdate.Show();
            EnterGame();
        }
        else
        {
            UIPlatformLogin.Show(this);
        }
        yield break;
    }

    private IEnumerator __EnterGame(JsonTree? param)
    {
        loginState = LoginState.Logining;
        (WebService.Current.ConnectTimeout, WebService.Current.RequestTimeout) = (15, 15);
        ResourceManager.InitServerUrl();
        Log.Info("start login");
        PreferenceStore.Current.SetInt("in_login", 1);
        Game.eventService.FireEvent("start_login", JsonTree.Empty);
        AccountMgr.instance.loginActionType = enLoginActionType.Login;
        var request = new JsonTree();
        if (param?.ContainsKey("ForceLoginOld") == true)
            request["ForceLoginOld"] = param.GetObject("ForceLoginOld");
        ShowProgress();
        AtlasUploader.UploadInBackground(s_citySprites);
        if (UserPlatformMgr.instance.currentLoginAdapter is not { } adapter)
        {
            loginState = LoginState.None;
            yield break;
        }
        var login = m_owner.StartStepRoutine<JsonTree>(adapter.StartLogin(request));
        yield return login.routineHandle;
        loginState = LoginState.None;
        var result = login.Value ?? JsonTree.Create("error", login.Error ?? "state_error");
        if (result.GetString("error") is not "ok" and var error)
            AccountMgr.ShowLoginError(error);
        else
            yield return m_owner.StartRoutine(OnThirdPartyLoginReturn(result));
    }

    private void OnThirdPartyLogin(XEvent e)
    {
        if (AccountMgr.instance.loginActionType != enLoginActionType.Login)
            return;
        ShowProgress();
        m_owner.StartRoutine(OnThirdPartyLoginReturn(e.ps));
    }

    /// <summary>Called when the login service has identified the player. Then signs in to the game server.</summary>
    private IEnumerator OnThirdPartyLoginReturn(JsonTree loginResult)
    {
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
        Log.Info("third party return " + Secrets.Mask(loginResult.ToString()));
        var userId = loginResult.GetString("userID");
        var platform = loginResult.GetString("login_platform_id");
        if (userId.Length == 0)
        {
            Log.Error(UserPlatformMgr.curLoginChannelID + " login return invalid user id");
            if (platform == "SignInWithApple")
                EnterGame(JsonTree.Create("ForceLoginOld", true));
            yield break;
        }
        if (UserPlatformMgr.IsTestAccount(userId))
        {
            Log.Info("the player is a tester, and so is this device");
            PreferenceStore.Current.SetInt("test_device", 1);
        }
        if (platform.Length == 0)
            platform = UserPlatformMgr.curLoginChannelID;
        loginResult["user_name"] = loginResult.GetString("user_name");
        loginResult["channel"] = ResourceManager.clientConfig.GetString("channel");
        loginResult["publisher"] = UserPlatformMgr.publisherName;
        loginResult["login_platform_id"] = platform;
        loginResult["client_ver"] = VersionNo.core_version_string;
        loginResult["recharge_shop_id"] = UserPlatformMgr.curRechargeShopID;
        loginResult["rtt"] = ResourceManager.instance.rtt;
        Game.eventService.FireEvent("third_platform_login", JsonTree.Empty);
        Game.userInfo = loginResult;
        if (ResourceManager.serverConfig.GetBool("show_advice"))
        {
            yield return m_owner.StartRoutine(UIMgr.instance.ShowUIAsync("GameAdviceUI", new JsonTree()));
            yield return Wait.Seconds(2.5f);
        }
        // Cover the title screen, whose buttons are no longer needed, with the progress screen.
        if (!UIMgr.instance.IsUIActive(ProgressScreen))
            UIUpdate.Show();
        m_owner.StartRoutine(DoEnterWorld());
        (LoginIdentity.userID, LoginIdentity.userPW, LoginIdentity.platform) =
            (userId, loginResult.GetString("userPW"), platform);
    }

    private IEnumerator DoEnterWorld()
    {
        var login = m_owner.StartStepRoutine<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree(), m_world));
        yield return login.routineHandle;
        if (login.Value is not null)
            m_owner.StartRoutine(CityMgr.instance.MainActorLogin(DefaultLord));
    }

    /// <summary>Signs a game master in as another player.</summary>
    private IEnumerator DoEnterWorldGMInfo(string uid, string kingdomId, string gmid)
    {
        var request = JsonTree.Create("admintouid", uid, "worldid", kingdomId, "adminsid", gmid);
        var login = m_owner.StartStepRoutine<JsonTree>(GlobalManager.requestMgr.LoginGMTest(request));
        yield return login.routineHandle;
        if (login.Value is not null)
            m_owner.StartRoutine(CityMgr.instance.MainActorLogin(DefaultLord));
        else
            UIMgr.instance.ShowMessage(Localization.Get("tcp_msg_10012") + "test");
    }

    private static void ShowProgress() =>
        Game.eventService.FireEvent(CommonEventName.ShowUpdateUIProgress, JsonTree.Create("isShow", true));
}
