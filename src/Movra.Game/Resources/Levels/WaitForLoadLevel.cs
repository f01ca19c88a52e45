namespace Movra.Game;

/// <summary>
/// Covers the screen, loads a scene and its objects, preloads what its units need, and uncovers the screen.
/// </summary>
public sealed class WaitForLoadLevel(string level, ILoadLevelCallback? on_progress, LoadCallback? on_over, JsonTree ps)
    : IWaitForLoad
{
    // The share of each part in the total progress.
    private const float LoadShare = 0.4f;
    private const float FillShare = 0.1f;
    private const float PreloadShare = 0.4f;

    private const string MainCity = "zhucheng";
    private const string LoadingScreen = "SceneLoadingUI";
    private const string StartScreen = "UpdateUI";

    /// <summary>Levels that aren't cached, because they change too much or are too large.</summary>
    private static readonly string[] s_uncachedLevels = ["", MainCity, "ARScene"];

    private readonly GameState? m_requestingState = GlobalManager.instance.currentState;
    private float m_progressBase;
    private Func<float>? m_partProgress;
    private float m_partShare;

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
        STATE.LOADING => m_progressBase + m_partShare * (m_partProgress?.Invoke() ?? 0),
        STATE.LOADED => 1,
        _ => 0,
    };

    private static GlobalManager Game => GlobalManager.instance;

    /// <summary>
    /// Whether to go on loading. False after the game's state has changed, for example because the player lost the
    /// session and is back at the login.
    /// </summary>
    private bool IsStillWanted => state == STATE.LOADING && ReferenceEquals(Game.currentState, m_requestingState);

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        var isStart = Game.preState?.name is "UserPlatformLogin" or "Update";
        if (!isStart)
            yield return UICloudLoading.ShowUIAsync(false);
        else if (!UIMgr.instance.IsUIActive(StartScreen))
            yield return UIMgr.instance.ShowUIAsync(LoadingScreen, JsonTree.Create("load_state", this));
        BatteryMgr.instance.StartHighPerfMode();
        if (IsStillWanted)
            yield return LoadLevel();
        // A cancelled load leaves the screen covered: the load that replaced it uncovers the screen.
        if (state == STATE.LOADING)
            Uncover();
        if (on_over != null && IsStillWanted)
            yield return Game.StartRoutine(on_over("scene_all_ready", JsonTree.Empty));
        if (state == STATE.LOADING)
            state = STATE.LOADED;
    }

    /// <summary>
    /// Called when an exception has stopped the loading. Uncovers the screen, which would otherwise stay covered
    /// forever, and offers the player a way back.
    /// </summary>
    protected override void OnStopped()
    {
        Uncover();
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

    private static void Uncover()
    {
        UICloudLoading.NoticeProcessFinish();
        if (!UIMgr.instance.IsUIActive(StartScreen))
            UIMgr.instance.CloseUI(LoadingScreen);
    }

    private IEnumerator LoadLevel()
    {
        CacheLastLevel();
        Game.currentScene = JsonTree.Create("scene_name", level, "loaded", false, "no_cache", ps.GetBool("no_cache"));
        yield return ChangeScene();
        FinishPart(LoadShare);
        GlobalManager.CheckSceneRoot();
        Game.currentScene.SetBool("loaded", true);

        if (on_progress != null && IsStillWanted)
        {
            BeginPart(on_progress.GetLoadProgress, FillShare);
            yield return Game.StartRoutine(on_progress.StartLoad("scene_load_ok", JsonTree.Empty));
            BeginPart(null, 0);
        }
        if (level != MainCity && !BattleMgr.instance.isNoGraphics && IsStillWanted)
        {
            FinishPart(FillShare);
            // A scene without units isn't a battle, and needs no preloading.
            if (UnitsInScene() is { Count: > 0 } units)
                yield return ResourceManager.instance.PreloadAsync(units, beforeBattlePreload: false);
            FinishPart(PreloadShare);
        }
    }

    private static List<JsonTree> UnitsInScene() =>
    [
        .. GameHost.Current.Scenes.FindAllWithTag("XObject")
            .Select(static unit => unit.FindPropController()?.m_jsonTree).OfType<JsonTree>(),
    ];

    private static void CacheLastLevel()
    {
        var left = Game.currentScene;
        if (GlobalManager.defaultCacheClearInterval > 0 && left.GetBool("loaded") && !left.GetBool("no_cache")
            && left.GetString("scene_name") is var name && !s_uncachedLevels.Contains(name))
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
            BeginPart(() => bundle.progress, LoadShare);
            if (!bundle.isLoadOver)
                yield return bundle;
            yield return scenes.Load(level);
        }
        else
            yield return TrackProgress(scenes.Load(level));
    }

    private SceneLoad TrackProgress(SceneLoad load)
    {
        BeginPart(() => load.Progress, LoadShare);
        return load;
    }

    private void BeginPart(Func<float>? part, float share) => (m_partProgress, m_partShare) = (part, share);

    /// <summary>Adds the share of a finished part to the total progress.</summary>
    private void FinishPart(float share)
    {
        BeginPart(null, 0);
        m_progressBase += share;
    }
}
