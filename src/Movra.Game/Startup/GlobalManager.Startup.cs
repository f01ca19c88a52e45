using System.Text;

namespace Movra.Game;

public sealed partial class GlobalManager
{
    private const float MinCacheInterval = 30;
    private const float MaxCacheInterval = 180;

    private static string? s_firstState;

    /// <summary>Starts the client in its first scene.</summary>
    /// <param name="state">The first state; null for none, which tools use.</param>
    public static void Launch(string? state = "Update")
    {
        s_firstState = state;
        ComponentTypes.AddAssembly(typeof(GlobalManager).Assembly);
        GameHost.Current.Scenes.LoadNow("start");
        FindRequired("/Root").AddComponent<GlobalManager>();
    }

    /// <summary>Initialises the managers that need the configuration and the texts.</summary>
    public IEnumerator LateInit()
    {
        root.CheckAddComponent<ScreenEffectManager>();
        LocalizationMgr.instance.LateStart();
        UIOpenRecordMgr.instance.Init();
        yield return StartRoutine(ObjectBuilder.instance.LateInit());
        BatteryMgr.instance.LateInit();
    }

    protected override void OnCreated()
    {
        main_actor = null;
        instance = this;
        try
        {
            Time.Scale = 1;
            xRandom.InitSeed();
            Log.Info("Movra start..." + Time.Frame);
            Log.Info(DebugInfo.GetHostInfo());
            RequestStorageAccess();
            defaultCacheClearInterval = CacheClearInterval(DeviceInfo.Current.MemoryMegabytes);
            Log.Info(" def cache clear interval " + defaultCacheClearInterval.ToString(CultureInfo.InvariantCulture));
            BuildRoots();
            RegisterStates();
            AddManagers();
            // Sends a hash instead of the device's id, because guests sign in with that id.
            CrashReport.SetMetadata("deviceid", XUtil.CalMD5(Encoding.UTF8.GetBytes(DeviceInfo.Current.UniqueId)));
            CrashReport.SetMetadata("version", VersionNo.core_version_string);
            if (s_firstState != null)
                m_fsm.GotoState(s_firstState);
            XUtil.initUtils();
            StartSmartUpdate();
        }
        catch (Exception e)
        {
            LogException(e);
        }
    }

    protected override void OnStart()
    {
        var application = GameHost.Current.Application;
        application.VisibilityChanged += OnApplicationFocus;
        Log.Info($"screen size{application.ScreenWidth}x{application.ScreenHeight}");
    }

    /// <summary>
    /// Returns the seconds between two removals of unused assets. Devices with more memory keep unused assets longer.
    /// </summary>
    internal static float CacheClearInterval(int megabytes)
    {
        var extraHalfGigabytes = megabytes < 1024 ? 0 : (megabytes - 512) >> 9;
        return Math.Min(MaxCacheInterval, MinCacheInterval + 10f * extraHalfGigabytes * extraHalfGigabytes);
    }

    /// <summary>
    /// Requests access to the device's storage if the client doesn't contain its configuration, because the
    /// configuration is then read from the storage.
    /// </summary>
    private static void RequestStorageAccess()
    {
        if (AssetStore.Current.Load<TextAsset>("client") != null)
            return;
        var services = DeviceInfo.Current.Services;
        foreach (var permission in new[] { "android.permission.READ_EXTERNAL_STORAGE",
            "android.permission.WRITE_EXTERNAL_STORAGE" })
            if (!services.HasPermission(permission))
                services.RequestPermission(permission);
    }

    private static void BuildRoots()
    {
        EnsureSceneRoot();
        uiRoot = FindRequired("/Desktop");
        root = FindRequired("/Root");
        Scene2DRoot = root.Find("Bg2D");
        sdk_node = root.CheckCreateChildObject("Sdk");
        root.KeepAcrossScenes();
        uiRoot.KeepAcrossScenes();
        hudRoot = CheckCreateSceneObject("/Desktop/hudRoot");
        uiCamera = FindRequired("/Desktop/Camera").GetComponent<Camera>()
            ?? throw new InvalidOperationException("/Desktop/Camera has no camera");
        pool_node = root.CheckCreateChildObject("pool");
    }

    private static SceneObject FindRequired(string path) =>
        GameHost.Current.Scenes.Find(path) ?? throw new InvalidOperationException($"the first scene has no {path}");

    private void RegisterStates()
    {
        m_fsm.AddState(new KuvUserPlatformLoginState("UserPlatformLogin", this));
        m_fsm.AddState(new UpdateState("Update", this));
        m_fsm.AddState(new NewbieGuideState("newbieGuide", this));
        m_fsm.AddState(new HistoricalBackgroundState("historicalBackground", this));
        m_fsm.AddState(new NewbieBattleState(NewbieBattleState.Name, this));
        m_fsm.AddState(new CtoCityState("City", this));
        m_fsm.AddState(new RegionSelectState("Region_Select", this));
        m_fsm.AddState(new GeneralBattleState("arena", this));
        m_fsm.AddState(new CampaignBattleState("mainline", this));
        m_fsm.AddState(new EditorBattleState("editor", this));
        m_fsm.AddState(new GeneralBattleState("test_combat", this));
        m_fsm.AddState(new CombatTestBattleState("combat_test", this));
        m_fsm.AddState(new CombatTest2BattleState("combat_test2", this));
        m_fsm.AddState(new PlayBackBattleState("playback", this));
        m_fsm.AddState(new GeneralBattleState("playback_general", this));
        m_fsm.AddState(new SkillBattleState("Skill", this));
        m_fsm.AddState(new BattleServerState(BattleServerState.Name, this));
        m_fsm.AddState(new ARState("AR", this));
        m_fsm.AddState(new CTOState("CTO", this));
        m_fsm.SetDefaultState("Update");
    }

    /// <summary>
    /// Adds the managers. Their order matters, because a manager may use earlier ones as soon as it is created.
    /// </summary>
    private void AddManagers()
    {
        root.CheckAddComponent<ObjectBuilder>();
        http = root.CheckAddComponent<HttpController>();
        globalProperties = root.CheckAddComponent<PropController>();
        root.CheckAddComponent<AssetBundleManager>();
        root.CheckAddComponent<ResourceManager>();
        root.CheckAddComponent<SoldierkManager>();
        root.CheckAddComponent<TimeMgr>();
        root.CheckAddComponent<ConfigManager>();
        ConfigManager.AddPreloadScriptNames(["world_map", "ancient_monster", "effect_flow_tip", "script_fix"]);
        root.CheckAddComponent<ConfigBytesMgr>();
        battleTimeMgr = Object.CheckAddComponent<BattleTimeMgr>();
        root.CheckAddComponent<CombatFreezeManager>();
        root.CheckAddComponent<BattleMgr>();
        root.CheckAddComponent<MainlineBattleMgr>();
        root.CheckAddComponent<ArenaBattleMgr>();
        root.CheckAddComponent<ScreenEffectManager>();
        root.CheckAddComponent<AttackMgr>();
        root.CheckAddComponent<FxBuilder>();
        root.CheckAddComponent<LoadingMgr>();
        guideMgr = root.CheckAddComponent<GuideManager>();
        root.CheckAddComponent<CityMgr>();
        root.CheckAddComponent<TipManager>();
        root.CheckAddComponent<TestManager>();
        root.AddComponent<CombatTestManager>();
        root.CheckAddComponent<MonkeyTest>();
        root.CheckAddComponent<BatteryMgr>();
        root.CheckAddComponent<AccountMgr>();
        root.CheckAddComponent<ScreenshotsManager>();
        root.CheckAddComponent<TimerMgr>();
        root.CheckAddComponent<UIShowQueueMgr>();
        root.CheckAddComponent<InputMgr>();
        root.CheckAddComponent<SearchManager>();
        root.CheckAddComponent<ResSpawnMgr>();
        requestMgr = root.CheckAddComponent<ZubBridge>();
        eventService = Object.AddComponent<EventController>();
        eventService.isAutoUpdate = true;
        battleEventService = Object.AddComponent<EventController>();
        Object.CheckAddComponent<GridManager>();
        Object.CheckAddComponent<ResourceObjectPool>();
        Object.CheckAddComponent<EmptyObjectPool>();
        Object.CheckAddComponent<UIObjectPool>();
        m_bgm = Object.CheckAddComponent<AudioSource>();
        _ = cameraController;
        playbackRecorder = root.CheckAddComponent<PlaybackRecorder>();
        playbackRunner = root.CheckAddComponent<PlaybackRunner>();
        Object.CheckAddComponent<PhyGameController>();
        SettingMgr.s_inst.Start();
        Object.CheckAddComponent<UIMgr>();
        Object.CheckAddComponent<RecordMgr>();
        Object.CheckAddComponent<NetworkCheckMgr>();
    }
}
