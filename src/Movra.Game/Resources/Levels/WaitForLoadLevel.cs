namespace Movra.Game;

/// <summary>
/// Covers the screen, loads a scene and its objects, preloads what its units need, and uncovers the screen.
/// </summary>
public sealed class WaitForLoadLevel(string level, ILoadLevelCallback? objectLoader, LoadCallback? onLoaded,
    JsonTree parameters)
    : IWaitForLoad
{
    // How much each phase of the loading adds to the total progress.
    private const float SceneShare = 0.4f;
    private const float ObjectsShare = 0.1f;
    private const float PreloadShare = 0.4f;

    private const string MainCity = "zhucheng";
    private const string LoadingScreen = "SceneLoadingUI";
    private const string StartScreen = "UpdateUI";

    /// <summary>Levels that aren't cached, because they change too much or are too large.</summary>
    private static readonly string[] s_uncachedLevels = ["", MainCity, "ARScene"];

    private readonly GameState? m_requestingState = GlobalManager.instance.currentState;
    private float m_progressBase;
    private Func<float>? m_phaseProgress;
    private float m_phaseShare;

    /// <summary>The type of an asset that is to be preloaded.</summary>
    public enum enProloadTypes
    {
        Template = 1,
        AudioClip = 2,
        Material = 3,
        Texture = 4,
    }

    public override float progress => state switch
    {
        STATE.LOADING => m_progressBase + m_phaseShare * (m_phaseProgress?.Invoke() ?? 0),
        STATE.LOADED => 1,
        _ => 0,
    };

    private static GlobalManager Game => GlobalManager.instance;

    /// <summary>
    /// Whether to continue loading. False after the load was cancelled or the game's state has changed, for example
    /// because the player lost the session and is back at the login.
    /// </summary>
    private bool ShouldContinue => state == STATE.LOADING && ReferenceEquals(Game.currentState, m_requestingState);

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        var isStart = Game.preState?.name is "UserPlatformLogin" or "Update";
        if (!isStart)
            yield return UICloudLoading.ShowUIAsync(false);
        else if (!UIMgr.instance.IsUIActive(StartScreen))
            yield return UIMgr.instance.ShowUIAsync(LoadingScreen, JsonTree.Create("load_state", this));
        BatteryMgr.instance.StartHighPerfMode();
        if (ShouldContinue)
            yield return LoadLevel();
        // After a cancelled load, the screen stays covered until the load that replaced it uncovers the screen.
        if (state == STATE.LOADING)
            HideLoadingScreen();
        if (onLoaded != null && ShouldContinue)
            yield return Game.StartRoutine(onLoaded("scene_all_ready", JsonTree.Empty));
        if (state == STATE.LOADING)
            state = STATE.LOADED;
    }

    /// <summary>
    /// Called when an exception has stopped the loading. Uncovers the screen, which would otherwise stay covered
    /// forever. Then enters the city or, if the city itself can't be loaded, returns to the login.
    /// </summary>
    protected override void OnStopped()
    {
        HideLoadingScreen();
        if (!ReferenceEquals(Game.currentState, m_requestingState) || GlobalManager.main_actor == null)
            return;
        if (m_requestingState is CtoCityState)
        {
            UIMgr.instance.ShowOKMessageBox("s_city_load_failed",
                static () => Game.GotoState("Update", new JsonTree()));
            return;
        }
        CityMgr.instance.StartRoutine(CityMgr.instance.EnterCityAsync(JsonTree.Create("force", true)));
        UIMgr.instance.ShowMessage("s_battle_start_failed");
    }

    private static void HideLoadingScreen()
    {
        UICloudLoading.NoticeProcessFinish();
        if (!UIMgr.instance.IsUIActive(StartScreen))
            UIMgr.instance.CloseUI(LoadingScreen);
    }

    private IEnumerator LoadLevel()
    {
        CacheLastLevel();
        Game.currentScene =
            JsonTree.Create("scene_name", level, "loaded", false, "no_cache", parameters.GetBool("no_cache"));
        yield return ChangeScene();
        FinishPhase(SceneShare);
        GlobalManager.EnsureSceneRoot();
        Game.currentScene.SetBool("loaded", true);

        if (objectLoader != null && ShouldContinue)
        {
            BeginPhase(objectLoader.GetLoadProgress, ObjectsShare);
            yield return Game.StartRoutine(objectLoader.StartLoad("scene_load_ok", JsonTree.Empty));
            BeginPhase(null, 0);
        }
        if (level != MainCity && !BattleMgr.instance.isNoGraphics && ShouldContinue)
        {
            FinishPhase(ObjectsShare);
            // A scene without units isn't a battle, and needs no preloading.
            if (FindUnits() is { Count: > 0 } units)
                yield return ResourceManager.instance.PreloadAsync(units, beforeBattlePreload: false);
            FinishPhase(PreloadShare);
        }
    }

    private static List<JsonTree> FindUnits() =>
    [
        .. GameHost.Current.Scenes.FindAllWithTag("XObject")
            .Select(static unit => unit.FindPropController()?.m_jsonTree).OfType<JsonTree>(),
    ];

    private static void CacheLastLevel()
    {
        var lastScene = Game.currentScene;
        if (GlobalManager.defaultCacheClearInterval > 0 && lastScene.GetBool("loaded") && !lastScene.GetBool("no_cache")
            && lastScene.GetString("scene_name") is var name && !s_uncachedLevels.Contains(name))
            ResourceManager.AddLevelToCache(name);
    }

    private IEnumerator ChangeScene()
    {
        var scenes = GameHost.Current.Scenes;
        if (ResourceManager.IsLevelCache(level))
        {
            yield return TrackProgress(scenes.Load(Scenes.Empty));
            ResourceManager.LoadLevelFromCache(level);
            yield break;
        }
        if (AssetBundleManager.instance.LoadBundleOfAsset(level) is { } bundle)
        {
            BeginPhase(() => bundle.progress, SceneShare);
            if (!bundle.isLoadOver)
                yield return bundle;
            yield return scenes.Load(level);
        }
        else
            yield return TrackProgress(scenes.Load(level));
    }

    private SceneLoad TrackProgress(SceneLoad load)
    {
        BeginPhase(() => load.Progress, SceneShare);
        return load;
    }

    private void BeginPhase(Func<float>? progress, float share) => (m_phaseProgress, m_phaseShare) = (progress, share);

    /// <summary>Adds the share of a finished phase to the total progress.</summary>
    private void FinishPhase(float share)
    {
        BeginPhase(null, 0);
        m_progressBase += share;
    }
}
