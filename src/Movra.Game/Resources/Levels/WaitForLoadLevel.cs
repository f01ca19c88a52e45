namespace Movra.Game;

/// <summary>
/// Covers the screen, changes the scene, lets its owner fill it, brings what its units need and shows it.
/// </summary>
public sealed class WaitForLoadLevel(string level, ILoadLevelCallback? on_progress, LoadCallback? on_over, JsonTree ps)
    : IWaitForLoad
{
    // The shares of the parts in the whole.
    private const float LoadShare = 0.4f;
    private const float FillShare = 0.1f;
    private const float PreloadShare = 0.4f;

    private const string MainCity = "zhucheng";
    private const string LoadingScreen = "SceneLoadingUI";
    private const string StartScreen = "UpdateUI";

    /// <summary>Each holds what changes too much or is too large to be kept.</summary>
    private static readonly string[] s_neverKept = ["", MainCity, "ARScene"];

    private readonly GameState? m_asker = GlobalManager.instance.currentState;
    private float m_progressBase;
    private Func<float>? m_part;
    private float m_partShare;

    /// <summary>What kind of asset a path to preload leads to.</summary>
    public enum enProloadTypes
    {
        Template = 1,
        AudioClip = 2,
        Material = 3,
        Texture = 4,
    }

    public override float progress => state switch
    {
        STATE.LOADING => m_progressBase + m_partShare * (m_part?.Invoke() ?? 0),
        STATE.LOADED => 1,
        _ => 0,
    };

    private static GlobalManager Game => GlobalManager.instance;

    /// <summary>A player who has lost his session is at the login before his level has come.</summary>
    private bool IsWanted => state == STATE.LOADING && ReferenceEquals(Game.currentState, m_asker);

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        var isStart = Game.preState?.name is "UserPlatformLogin" or "Update";
        if (!isStart)
            yield return UICloudLoading.ShowUIAsync(false);
        else if (!UIMgr.instance.IsUIActive(StartScreen))
            yield return UIMgr.instance.ShowUIAsync(LoadingScreen, JsonTree.Create("load_state", this));
        BatteryMgr.instance.StartHighPerfMode();
        if (IsWanted)
            yield return Enter();
        // The one that took its place uncovers the screen.
        if (state == STATE.LOADING)
            Uncover();
        if (on_over != null && IsWanted)
            yield return Game.StartRoutine(on_over("scene_all_ready", JsonTree.Empty));
        if (state == STATE.LOADING)
            state = STATE.LOADED;
    }

    /// <summary>The clouds would stay shut for ever.</summary>
    protected override void OnBroken()
    {
        Uncover();
        if (!ReferenceEquals(Game.currentState, m_asker) || GlobalManager.main_actor == null)
            return;
        if (m_asker is CtoCityState)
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

    private IEnumerator Enter()
    {
        KeepLeftLevel();
        Game.currentScene = JsonTree.Create("scene_name", level, "loaded", false, "no_cache", ps.GetBool("no_cache"));
        yield return ChangeScene();
        Advance(LoadShare);
        GlobalManager.CheckSceneRoot();
        Game.currentScene.SetBool("loaded", true);

        if (on_progress != null && IsWanted)
        {
            Begin(on_progress.GetLoadProgress, FillShare);
            yield return Game.StartRoutine(on_progress.StartLoad("scene_load_ok", JsonTree.Empty));
            Begin(null, 0);
        }
        if (level != MainCity && !BattleMgr.instance.isNoGraphics && IsWanted)
        {
            Advance(FillShare);
            // Without units nobody fights.
            if (UnitsInScene() is { Count: > 0 } units)
                yield return ResourceManager.instance.PreloadAsync(units, beforeBattlePreload: false);
            Advance(PreloadShare);
        }
    }

    private static List<JsonTree> UnitsInScene() =>
    [
        .. GameHost.Current.Scenes.FindAllWithTag("XObject")
            .Select(static unit => unit.FindPropController()?.m_jsonTree).OfType<JsonTree>(),
    ];

    private static void KeepLeftLevel()
    {
        var left = Game.currentScene;
        if (GlobalManager.defaultCacheClearInterval > 0 && left.GetBool("loaded") && !left.GetBool("no_cache")
            && left.GetString("scene_name") is var name && !s_neverKept.Contains(name))
            ResourceManager.AddLevelToCache(name);
    }

    private IEnumerator ChangeScene()
    {
        var scenes = GameHost.Current.Scenes;
        if (ResourceManager.IsLevelCache(level))
        {
            yield return Follow(scenes.Load(Scenes.Empty));
            ResourceManager.LoadLevelFromCache(level);
            yield break;
        }
        if (AssetBundleManager.instance.LoadBundleOf(level) is { } bundle)
        {
            Begin(() => bundle.progress, LoadShare);
            if (!bundle.isLoadOver)
                yield return bundle;
            yield return scenes.Load(level);
        }
        else
            yield return Follow(scenes.Load(level));
    }

    private SceneLoad Follow(SceneLoad load)
    {
        Begin(() => load.Progress, LoadShare);
        return load;
    }

    private void Begin(Func<float>? part, float share) => (m_part, m_partShare) = (part, share);

    /// <summary>A part is done.</summary>
    private void Advance(float share)
    {
        Begin(null, 0);
        m_progressBase += share;
    }
}
