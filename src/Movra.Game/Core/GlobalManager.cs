namespace Movra.Game;

/// <summary>
/// The root component of the client. It creates the top-level scene objects and all managers, and runs the states of
/// the game. Other code uses it to access the managers, event buses and shared random numbers.
/// </summary>
public sealed partial class GlobalManager : XSmartBehaviour
{
    private static GameHost? s_quittingHost;

    private readonly FSM<GameState> m_fsm = new();
    private AudioSource m_bgm = null!;
    private string m_bgmName = "";
    private string m_clipName = "";
    private string m_defaultMusic = "";
    private double m_focusLostTime = -1;

    public static GlobalManager instance { get; private set; } = null!;

    /// <summary>Random numbers that don't have to be reproducible.</summary>
    public static Random random { get; internal set; } = new();

    public static XRandom xRandom { get; } = XRandom.NewXRandom();

    /// <summary>
    /// The random numbers of battles. Only the simulation of a battle may use them, because a replayed battle has to
    /// draw the same numbers.
    /// </summary>
    public static XRandom combatRandom { get; } = XRandom.NewXRandom();

    // These properties identify the world map that is shown.
    public static bool IS_NEW_MAP { get; set; }
    public static int MAP_ID { get; set; } = 1;
    public static bool IS_ANCIENT { get; set; }
    public static string MAP_ID_ANCIENT { get; set; } = "ancient_map";
    public static string MAP_BINARY_ANCIENT { get; set; } = "ancientmapBinary";

    /// <summary>Whether the player's castle stands in the ancient realm.</summary>
    public static bool SELF_IN_ANCIENT { get; set; }

    // URLs of music that the player has chosen instead of the game's default; empty if there is none.
    public static string MAIN_CITY_BGM_URL { get; set; } = "";
    public static string WORLD_BGM_URL { get; set; } = "";
    public static string OCCUPATION_BGM_URL { get; set; } = "";

    /// <summary>Whether the 3D city is open.</summary>
    public static bool is_csm_city => instance.currentState is CtoCityState;

    /// <summary>3 while the world map is open, otherwise 0.</summary>
    public static int Scene_State => UIMgr.instance.IsUIActive(UIWorldMap.Screen) ? 3 : 0;

    /// <summary>Whether the client is quitting. If so, the game can't switch to another state any more.</summary>
    public static bool isQuitting => GameHost.IsRunning
        && (GameHost.Current.Application.IsQuitting || ReferenceEquals(s_quittingHost, GameHost.Current));

    /// <summary>Seconds after which unused assets, scenes and pooled objects may be unloaded.</summary>
    public static float defaultCacheClearInterval { get; internal set; } = MaxCacheInterval;

    /// <summary>The object that represents the signed-in player; null if nobody is signed in.</summary>
    public static SceneObject? main_actor { get; internal set; }

    public static ZubBridge requestMgr { get; private set; } = null!;

    public static SceneObject sceneRoot { get; private set; } = null!;

    public static SceneObject uiRoot { get; private set; } = null!;

    public static SceneObject hudRoot { get; private set; } = null!;

    public static SceneObject? Scene2DRoot { get; private set; }

    /// <summary>The parent object of the managers.</summary>
    public static SceneObject root { get; private set; } = null!;

    public static SceneObject sdk_node { get; private set; } = null!;

    public static SceneObject pool_node { get; private set; } = null!;

    public static Camera uiCamera { get; private set; } = null!;

    // Round-trip times of the socket in milliseconds.
    [NotInTemplate]
    public int lastTcpPing { get; set; }
    [NotInTemplate]
    public int averageTcpPing { get; set; }

    /// <summary>The account of the player, as reported by the login platform.</summary>
    [NotInTemplate]
    public JsonTree userInfo { get; set; } = new();

    /// <summary>The current scene ("scene_name") and whether it has been loaded ("loaded").</summary>
    [NotInTemplate]
    public JsonTree currentScene { get; set; } = new();

    public GuideManager guideMgr { get; private set; } = null!;

    public EventController eventService { get; private set; } = null!;

    /// <summary>The event bus of the current battle. Its listeners are removed when the battle ends.</summary>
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
