namespace Movra.Game;

// The steps from the start of the client to the login.
public partial class ResourceManager
{
    private const float FirstLogoSeconds = 1.5f;
    private const float MaxLastLogoSeconds = 1;
    private const float MaxNetworkWait = 15;

    /// <summary>The share of each stage in the total progress, by <see cref="STATE"/>.</summary>
    private static readonly float[] state_progress = [0, 0.1f, 0.1f, 0.2f, 0.6f];

    private static IWaitForLoad? m_curStartStage;

    public enum STATE
    {
        IDLE = 0,
        DOWNING_UPDATE_SCRIPT = 1,
        DOWNING_NOTICE_SCRIPT = 2,
        PRE_LOAD_SCRIPT = 3,
        DOWNING_BUNDLES = 4,
        STARTED = 5,
    }

    /// <summary>The current stage of the start.</summary>
    public static STATE m_state { get; private set; }

    /// <summary>Why the last start failed; empty if there is no reason to show.</summary>
    public static string m_loading_error { get; private set; } = "";

    /// <summary>The loading step that the current stage is waiting for.</summary>
    public static IWaitForLoad? curStartStage => m_curStartStage;

    /// <summary>The progress of the start, from 0 to 1.</summary>
    public static float progress
    {
        get
        {
            var sum = 0f;
            for (var stage = STATE.IDLE; stage < m_state; stage++)
                sum += state_progress[(int)stage];
            if (m_state < STATE.STARTED && m_curStartStage is { } load)
                sum += load.progress * state_progress[(int)m_state];
            return Math.Min(1, sum);
        }
    }

    public static string loading_desc
    {
        get
        {
            if (m_curStartStage is { state: IWaitForLoad.STATE.ERROR } failed)
                return failed.error;
            if (m_loading_error.Length > 0)
                return m_loading_error;
            return m_state switch
            {
                STATE.DOWNING_UPDATE_SCRIPT => Localization.Get("s_loading_bundles") + "(1/3)",
                STATE.DOWNING_NOTICE_SCRIPT => Localization.Get("s_loading_bundles") + "(2/3)",
                STATE.PRE_LOAD_SCRIPT => Localization.Get("s_loading_bundles"),
                STATE.DOWNING_BUNDLES => m_curStartStage?.loading_desc ?? "",
                _ => "",
            };
        }
    }

    /// <summary>
    /// A coroutine that takes the client to the login. Its result is "ok", "NotReachable" if there is no network and
    /// the client quits, or the reason for a failure. After a failure, the routine can be run again.
    /// </summary>
    public static IEnumerator Startup(bool retry)
    {
        m_state = STATE.IDLE;
        m_loading_error = "";
        m_curStartStage = null;
        Log.Info("resource manager start...");
        Log.Info(DebugInfo.GetProfilerInfo());
        yield return instance.StartRoutine(CheckObbDownload());
        ReadBuiltInConfiguration();
        ChooseLanguage();
        yield return ShowLogos();
        var logoShownAt = Time.RealNow;
        // Waits some seconds for a network, because a computer that has just woken up needs time to connect.
        yield return Wait.Until(() =>
            DeviceInfo.Current.Reachability != Reachability.None || Time.RealNow - logoShownAt > MaxNetworkWait);
        if (DeviceInfo.Current.Reachability == Reachability.None)
        {
            yield return instance.StartRoutine(
                UICommonTip.ShowCommonTipAsync("word_FriendlyNotice", "service_notice_1", "0"));
            Log.Info("NotReachable");
            GlobalManager.instance.Quit();
            yield return "NotReachable";
            yield break;
        }
        yield return instance.StartRoutine(CheckUpdateServerConfig(retry));
        yield return GlobalManager.instance.StartRoutine(SelectRegion());
        TrackingMgr.InitTrackingSystem();
        _ = SocialSystemMgr.instance;
        // Chooses the language again, because the region may offer others.
        ChooseLanguage();
        // Loads the manifests and tables behind the logo. Replaces the logo with the update screen when they are
        // complete, or when the logo has been visible for a second.
        var files = instance.StartStepRoutine<string>(InitBasicConfig(retry));
        yield return Wait.Until(() => files.isOver || Time.RealNow - logoShownAt >= MaxLastLogoSeconds);
        UIUpdate.Show();

        yield return files.routineHandle;
        if (GetStageResult(files) is not "ok" and var filesFailure)
        {
            yield return filesFailure;
            yield break;
        }
        if (DebugSettings.IsOn)
            XLocalDebugger.instance.Init();
        FirebaseMgr.Init();
        GoogleAdsMgr.Init();
        ConfigManager.Preload();

        m_state = STATE.DOWNING_BUNDLES;
        var bundles = instance.StartStepRoutine<string>(DownloadPreupdateAssetBundles());
        yield return bundles.routineHandle;
        if (GetStageResult(bundles) is not "ok" and var bundlesFailure)
        {
            yield return bundlesFailure;
            yield break;
        }
        GlobalManager.instance.eventService.FireEvent("patch_on_success", JsonTree.Empty);
        yield return GlobalManager.instance.StartRoutine(GlobalManager.instance.LateInit());
        yield return instance.StartRoutine(ChooseLoginPlatform());

        var login = instance.StartStepRoutine<string>(UserPlatformMgr.instance.Init());
        yield return login.routineHandle;
        var result = GetStageResult(login);
        if (result == "ok")
        {
            Log.Info("resource manager start ok");
            m_curStartStage = null;
            m_state = STATE.STARTED;
        }
        yield return result;
    }

    /// <summary>
    /// A coroutine that loads the manifests, the notice and the tables. Its result is "ok" or the reason for a
    /// failure.
    /// </summary>
    public static IEnumerator InitBasicConfig(bool retry)
    {
        m_state = STATE.DOWNING_UPDATE_SCRIPT;
        var manifests = instance.StartStepRoutine<string>(DownloadUpdateConfig(retry));
        yield return manifests.routineHandle;
        if (GetStageResult(manifests) is not "ok" and var failure)
        {
            yield return failure;
            yield break;
        }

        // Shortens the time limits, because the notice isn't worth a long wait.
        (WebService.Current.ConnectTimeout, WebService.Current.RequestTimeout) = (15, 15);
        m_state = STATE.DOWNING_NOTICE_SCRIPT;
        yield return instance.StartStepRoutine<string>(DownloadUpdateNotice()).routineHandle;

        WebService.Current.RequestTimeout = 300;
        m_state = STATE.PRE_LOAD_SCRIPT;
        if (IsBuiltIn("script"))
        {
            yield return "ok";
            yield break;
        }
        var script = instance.StartStepRoutine<string>(LoadScriptBundle());
        yield return script.routineHandle;
        yield return GetStageResult(script);
    }

    private static void ReadBuiltInConfiguration()
    {
        if (JsonTree.Parse(AssetStore.Current.Load<TextAsset>("client")?.Text) is { } builtInClientConfig)
            clientConfig = builtInClientConfig;
        var builtInServerConfig = JsonTree.Parse(AssetStore.Current.Load<TextAsset>("server")?.Text)
            ?? throw new InvalidDataException("the client came without a server configuration");
        ParseServerJson(builtInServerConfig, clientConfig.GetString("channel"));
        SetCurrentServerConfig(builtInServerConfig);
        clientConfig.SetString("package", DeviceInfo.Current.PackageId);
        Log.Info("package" + clientConfig.GetString("package"));
    }

    private static void ChooseLanguage()
    {
        try
        {
            LocalizationMgr.instance.Start();
        }
        catch (InvalidDataException e)
        {
            // Only logs a warning, because the texts may be among the files that are still to be downloaded.
            Log.Warning(e.Message);
        }
    }

    private static IEnumerator ShowLogos()
    {
        yield return instance.StartRoutine(UIMgr.instance.ShowUIAsync("LogoUI", new JsonTree()));
        // Skips the second logo in regions that have only one.
        if (AssetStore.Current.Load<Texture>("prefab/logo_show_2") == null)
            yield break;
        yield return Wait.Seconds(FirstLogoSeconds);
        yield return instance.StartRoutine(UIMgr.instance.ShowUIAsync("LogoUI2", new JsonTree()));
    }

    /// <summary>
    /// Returns the result of a stage: "ok", or the reason why it failed. The message of an exception is also stored for
    /// the player.
    /// </summary>
    private static string GetStageResult(StepRoutine<string> stage)
    {
        if (stage.Error is { } error)
            m_loading_error = error;
        return stage.Value ?? stage.Error ?? "";
    }
}
