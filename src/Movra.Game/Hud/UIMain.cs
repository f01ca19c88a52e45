namespace Movra.Game;

/// <summary>
/// The main screen over the city, a campaign level or the world map. It shows the lord, his resources, work in
/// progress, the entrances to all features, and what needs the player's attention. It updates itself when the store
/// changes.
/// </summary>
public partial class UIMain : XUI
{
    // Modes of the main screen, with the numbers that the table of features uses.
    public const int City = 1;
    public const int Level = 2;
    public const int World = 3;

    private const string Screen = "UIMainUI";

    /// <summary>Widgets that fade out when an animation in the city needs the whole window.</summary>
    private static readonly string[] s_fadingWidgets = ["TopArea", "LeftBox", "chat_area", "queue", "MainUIButtom",
        "RevivalTips"];

    /// <summary>Widgets that are hidden while the player uses the joystick.</summary>
    private static readonly string[] s_hiddenForJoystick =
    [
        "crossWarInfo", "queue", "chat_area", "unionHelpG", "JoinUnion", "RightBox", "LeftBox",
        "TopBox", "TopRightBox", "MainUIButtom", "RevivalTips", "task", "AutoCutTree",
    ];

    private int m_uiState = City;

    public UIMain()
    {
        // Touches outside the widgets go to the scene, and other screens stay in front.
        m_clickThrough = true;
        m_autoBringFront = false;
    }

    /// <summary>Whether the main screen was last shown over the world map.</summary>
    public static bool inWorld { get; set; }

    /// <summary>Whether the main screen was last shown over a campaign level.</summary>
    public static bool inLevel { get; set; }

    public static bool inCity => !inWorld && !inLevel;

    /// <summary>Whether an alliance can still be recommended to the player.</summary>
    public static bool m_show_JoinUnion { get; set; } = true;

    /// <summary>Whether to hide the switch between steering the hero and letting him cut trees.</summary>
    public static bool closeManualControl { get; set; }

    /// <summary>The resource bar. Received resources fly towards it.</summary>
    public static SceneObject? resBar { get; private set; }

    /// <summary>The entrances along the bottom.</summary>
    public static SceneObject? bottomList { get; private set; }

    public XMainUIButtom? xMainUIButtom { get; private set; }

    private static SceneObject Player => GlobalManager.main_actor!;

    private static PropController Store => Player.GetPropController();

    private static int Now => TimeMgr.instance.GetTimeStamp();

    public static void Show(bool in_world)
    {
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("in_world", in_world));
        // Sets the mode at once, because a newly created main screen sets it too late for screens that are opened next.
        (inWorld, inLevel) = (in_world, false);
    }

    /// <summary>Sets <see cref="inWorld"/> to false, but doesn't open the city.</summary>
    public static void GoMainCity() => inWorld = false;

    /// <summary>Covers the scene with clouds, then calls the given method.</summary>
    public static void RunBehindClouds(StdCallbackFunc action)
    {
        GlobalManager.instance.StartRoutine(Run());

        IEnumerator Run()
        {
            yield return UICloudLoading.ShowUIAsync(true);
            action();
        }
    }

    /// <summary>Goes back to the city from wherever the player is.</summary>
    public static void ReturnToCity(StdCallbackFunc? onReturned = null) => RunBehindClouds(() =>
    {
        UIEmpty.Show();
        UIEmpty.Close();
        UIZhuCheng.Show(true);
        Show(false);
        onReturned?.Invoke();
    });

    /// <summary>Plays the music of the city or, if the player is looking at the world map, the map's music.</summary>
    public static void PlayMusic()
    {
        var (url, defaultName) = inWorld
            ? (GlobalManager.WORLD_BGM_URL, "sound/tarnholm_s")
            : (GlobalManager.MAIN_CITY_BGM_URL, ConfigManager.misc.GetString("bgm_main"));
        GlobalManager.instance.PlayCustomOrDefaultMusic(url, defaultName);
    }

    /// <summary>Opens a screen. The arguments are pairs of key and value.</summary>
    public static void Open(string screen, params ReadOnlySpan<object?> arguments) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create(arguments));

    public Vector3 GetLordIconPos() => FindChild("LordIcon")?.GetPosition() ?? Vector3.Zero;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Brings the main screen in front of the map and of the names and bubbles above buildings, which may have been
        // created later at the same depth.
        Object.SiblingIndex = int.MaxValue;
        PointerEvents.Current.Fallback = GlobalManager.mainCamera is { } camera ? camera.Object : null;
        // The placing of a building, which hides some areas, may have ended while this screen was hidden.
        if (!WorldController.isUnionBuildingWantBuild())
            SetAreasActive(JsonTree.Empty);
        inWorld = e.ps.GetBool("in_world");
        inLevel = e.ps.GetBool("in_level");
        m_uiState = inWorld ? World : inLevel ? Level : City;
        if (!inWorld)
            PlayMusic();
        if (m_uiState == City)
        {
            Player.GetComponent<VIPController>()?.ShowSignInRewards();
            Player.GetComponent<CompensationController>()?.ShowUnclaimed();
        }
        // Collapses the list at castle level 1, except during the castle's upgrade, at which the guide points.
        var city = Player.GetZubCityController();
        ShowQueueList(city.castleLevel > 1 || city.BuildOnUpgrade(EnumBuildName.Castle));
        UpdateLord();
        // Nothing reports the end of research to the tasks while the player is on the world map.
        Player.GetTaskController().UpdateTask(false);
        UpdateTask();
        UpdateChat();
        UpdateJoinUnion();
        UpdateDijunlaixi();
        UpdateFunctionButton();
        UpdateQueueList();
        UpdateUnionHelp();
        UpdateRevivalTips();
        UpdateRed();
        CheckShowArrow(null);
        CheckHorseRaceLamp();
        UpdateTcpStatus();
        if (FindChild("task") is { } task)
            GuideActionManager.ForceAddClickRect("task_rend", task);
        BindJoystick();
        BindRageBar();
        UpdateAutoCutState();
    }

    public override void OnClose(XEvent e)
    {
        ResetUIAlpha();
        base.OnClose(e);
    }

    public override void OnEscape()
    {
        if (m_uiState == City)
            GlobalManager.instance.StartRoutine(UserPlatformMgr.instance.StartExitGame());
        else
            ReturnToCity();
    }

    /// <summary>Fades the main parts of the screen in or out.</summary>
    public void OpereateMainUI(bool isShow) => Fade(0.3f, isShow ? 1 : 0);

    public void ResetUIAlpha() => Fade(0.01f, 1);

    public void ShowOrHideUI(XEvent e) => OpereateMainUI(e.ps.GetBool("isShow"));

    /// <summary>Hides most widgets while the player steers his hero with the joystick.</summary>
    public void SetUISimpleShow(XEvent e)
    {
        var alpha = e.ps.GetBool("show") ? 0 : 1;
        foreach (var name in s_hiddenForJoystick)
            if (FindChild(name)?.GetComponent<IHasAlpha>() is { } group)
                group.Alpha = alpha;
        CheckShowArrow(null);
    }

    public void OnUpdateMainUIViewState(XEvent e)
    {
        SetAreasActive(e.ps);
        // Shows what has changed while these widgets were hidden, because hidden widgets don't receive events.
        if (e.ps.GetBool("top", true))
            UpdateLord();
        if (e.ps.GetBool("bottom", true))
            UpdateRed();
        // Hides the list of running work again if it is empty over the world map.
        if (e.ps.GetBool("left", true))
            UpdateQueueList();
    }

    protected override void OnStart()
    {
        base.OnStart();
        resBar = FindChild("Resources");
        bottomList = FindChild("bottomList");
        BindButtons();
        AddListeners();
        m_waitInterval = 6;
        StartSmartUpdate();
        xMainUIButtom = FindWidget<XMainUIButtom>("MainUIButtom");
        UpdateFunctionButton();
    }

    protected override void SmartUpdate()
    {
        base.SmartUpdate();
        CheckShowArrow(null);
    }

    private void BindJoystick()
    {
        // Hide the joystick if there is no hero to steer. Dragging then moves the camera.
        SetActive("joystickContainer", InputMgr.instance.m_mainHero != null);
        InputMgr.instance.m_joytick = FindChild("joystickContainer")?.GetComponent<XJoystick>();
    }

    /// <summary>Shows or hides parts of the screen.</summary>
    /// <param name="areas">Whether to show the areas "left", "top" and "bottom". Missing areas are shown.</param>
    private void SetAreasActive(JsonTree areas)
    {
        SetGroupsActive("left", "queue", "LeftBox");
        SetGroupsActive("top", "TopArea", "TopBox");
        SetGroupsActive("bottom", "MainUIButtom", "chat_area");

        void SetGroupsActive(string side, params ReadOnlySpan<string> groups)
        {
            foreach (var name in groups)
                SetActive(name, areas.GetBool(side, true));
        }
    }

    private void SetActive(string name, bool active) => FindChild(name)?.SetActive(active);

    private void Fade(float seconds, float alpha)
    {
        foreach (var name in s_fadingWidgets)
            if (FindChild(name) is { } group)
                AlphaTween.Begin(group, seconds, alpha);
    }
}
