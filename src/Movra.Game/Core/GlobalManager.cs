namespace Movra.Game;

/// <summary>
/// The root component of the client. It builds the scene's roots, adds every manager and drives the game's states. All
/// else reaches the managers, the event buses and the shared generators through it.
/// </summary>
public sealed partial class GlobalManager : XSmartBehaviour
{
    private static GameHost? s_quittingHost;

    private readonly FSM<GameState> m_fsm = new();
    private AudioSource m_bgm = null!;
    private string m_bgmName = "";
    private string m_clipName = "";
    private string m_ownMusic = "";
    private double m_lostForceTime = -1;

    public static GlobalManager instance { get; private set; } = null!;

    /// <summary>For choices that nothing depends on.</summary>
    public static Random random { get; internal set; } = new();

    public static XRandom xRandom { get; } = XRandom.NewXRandom();

    /// <summary>The battles' generator: only the simulation of a battle may draw from it.</summary>
    public static XRandom combatRandom { get; } = XRandom.NewXRandom();

    // Which world map is shown.
    public static bool IS_NEW_MAP { get; set; }
    public static int MAP_ID { get; set; } = 1;
    public static bool IS_ANCIENT { get; set; }
    public static bool SELF_IN_ANCIENT { get; set; }
    public static string MAP_ID_ANCIENT { get; set; } = "ancient_map";
    public static string MAP_BINARY_ANCIENT { get; set; } = "ancientmapBinary";

    // Music that takes the place of the configured one.
    public static string MAIN_CITY_BGM_URL { get; set; } = "";
    public static string WORLD_BGM_URL { get; set; } = "";
    public static string OCCUPATION_BGM_URL { get; set; } = "";

    public static bool is_csm_city => instance.currentState is CtoCityState;

    /// <summary>3 while the world map is open, else 0.</summary>
    public static int Scene_State => UIMgr.instance.IsUIActive(UIWorldMap.Screen) ? 3 : 0;

    /// <summary>True once the client is quitting; no state is switched any more.</summary>
    public static bool isQuitting => GameHost.IsRunning
        && (GameHost.Current.Application.IsQuitting || ReferenceEquals(s_quittingHost, GameHost.Current));

    /// <summary>Seconds after which cached assets, levels and pooled objects that nobody used may go.</summary>
    public static float defaultCacheClearInterval { get; internal set; } = MaxCacheInterval;

    /// <summary>Stands for the player who is signed in.</summary>
    public static SceneObject? main_actor { get; internal set; }

    public static ZubBridge requestMgr { get; private set; } = null!;

    public static SceneObject sceneRoot { get; private set; } = null!;

    public static SceneObject uiRoot { get; private set; } = null!;

    public static SceneObject hudRoot { get; private set; } = null!;

    public static SceneObject? Scene2DRoot { get; private set; }

    /// <summary>Holds the managers.</summary>
    public static SceneObject root { get; private set; } = null!;

    public static SceneObject sdk_node { get; private set; } = null!;

    public static SceneObject pool_node { get; private set; } = null!;

    public static Camera uiCamera { get; private set; } = null!;

    // Milliseconds of the socket's round trips.
    [NotInTemplate]
    public int lastTcpPing { get; set; }
    [NotInTemplate]
    public int averageTcpPing { get; set; }

    /// <summary>What the login platform told about the player.</summary>
    [NotInTemplate]
    public JsonTree userInfo { get; set; } = new();

    /// <summary>The scene that is loaded, and how.</summary>
    [NotInTemplate]
    public JsonTree currentScene { get; set; } = new();

    public GuideManager guideMgr { get; private set; } = null!;

    public EventController eventService { get; private set; } = null!;

    /// <summary>Stepped by the battle and emptied at its end.</summary>
    public EventController battleEventService { get; private set; } = null!;

    public BattleTimeMgr battleTimeMgr { get; private set; } = null!;

    public HttpController http { get; private set; } = null!;

    public PlaybackRecorder playbackRecorder { get; private set; } = null!;

    public PlaybackRunner playbackRunner { get; private set; } = null!;

    public PropController globalProperties { get; private set; } = null!;

    public GameState? currentState => m_fsm.current;

    public GameState? preState => m_fsm.preState;

    public GameState? nextState => m_fsm.nextState;

    public BattleState? currentBattleState => m_fsm.current as BattleState;

    public CTOState? currentCTOState => m_fsm.current as CTOState;

    public ConfigManager configmgr => ConfigManager.instance;

    public DateTime serverUTCTime => TimeMgr.instance.serverUTCTime;

    public DateTime serverLocalTime => TimeMgr.instance.GetServerLocalTime();

    public DateTime todayResetTime => XDateEx.GetSpecifiedHourTime(6, 0);
}
