namespace Movra.Game;

/// <summary>
/// The main screen over the city, a level or the world map: the lord and what he owns, running work, entrances to all
/// features, and what waits for the player. It follows the store by itself.
/// </summary>
public partial class UIMain : XUI
{
    // The modes, as the table of features has them.
    public const int City = 1;
    public const int Level = 2;
    public const int World = 3;

    private const string Screen = "UIMainUI";

    /// <summary>What fades when a show in the city needs the whole window.</summary>
    private static readonly string[] s_groups = ["TopArea", "LeftBox", "chat_area", "queue", "MainUIButtom",
        "RevivalTips"];

    /// <summary>What is in the way of the joystick.</summary>
    private static readonly string[] s_clearedForJoystick =
    [
        "crossWarInfo", "queue", "chat_area", "unionHelpG", "JoinUnion", "RightBox", "LeftBox",
        "TopBox", "TopRightBox", "MainUIButtom", "RevivalTips", "task", "AutoCutTree",
    ];

    private int m_uiState = City;

    public UIMain()
    {
        // Touches beside the widgets are for the scene, and windows lie above.
        m_clickThrough = true;
        m_autoBringFront = false;
    }

    /// <summary>The main screen was last shown over the world map.</summary>
    public static bool inWorld { get; set; }

    /// <summary>The main screen was last shown over a level of the campaign.</summary>
    public static bool inLevel { get; set; }

    public static bool inCity => !inWorld && !inLevel;

    /// <summary>Set while the player may still be invited into an alliance.</summary>
    public static bool m_show_JoinUnion { get; set; } = true;

    /// <summary>Hides the switch between steering the hero and letting him cut trees.</summary>
    public static bool closeManualControl { get; set; }

    /// <summary>The bar of resources, to which gains fly.</summary>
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
        // One that is made anew hears of it later than those who open a screen here.
        (inWorld, inLevel) = (in_world, false);
    }

    public static void GoMainCity() => inWorld = false;

    /// <summary>Changes the place while clouds hide the scene.</summary>
    public static void BehindClouds(StdCallbackFunc change)
    {
        GlobalManager.instance.StartRoutine(Run());

        IEnumerator Run()
        {
            yield return UICloudLoading.ShowUIAsync(true);
            change();
        }
    }

    /// <summary>Goes back to the city from wherever the player is.</summary>
    public static void ReturnToCity(StdCallbackFunc? then = null) => BehindClouds(() =>
    {
        UIEmpty.Show();
        UIEmpty.Close();
        UIZhuCheng.Show(true);
        Show(false);
        then?.Invoke();
    });

    /// <summary>Opens a screen with arguments in pairs of key and value.</summary>
    public static void Open(string screen, params ReadOnlySpan<object?> arguments) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create(arguments));

    public Vector3 GetLordIconPos() => FindChild("LordIcon")?.GetPosition() ?? Vector3.Zero;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // The signs and the map have its depth, and may have been made after it.
        Object.SiblingIndex = int.MaxValue;
        PointerEvents.Current.Fallback = GlobalManager.mainCamera is { } camera ? camera.Object : null;
        inWorld = e.ps.GetBool("in_world");
        inLevel = e.ps.GetBool("in_level");
        m_uiState = inWorld ? World : inLevel ? Level : City;
        if (!inWorld)
            PlayMusic();
        if (m_uiState == City)
        {
            Player.GetComponent<VIPController>()?.GreetPlayer();
            Player.GetComponent<CompensationController>()?.Offer();
        }
        // The guide points at the castle's first work, also after a new start.
        var city = Player.GetZubCityController();
        ShowQueueList(city.castleLevel > 1 || city.BuildOnUpgrade(EnumBuildName.Castle));
        UpdateLord();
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
        HandOverJoystick();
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

    /// <summary>Fades the whole screen in or out.</summary>
    public void OpereateMainUI(bool isShow) => Fade(0.3f, isShow ? 1 : 0);

    public void ResetUIAlpha() => Fade(0.01f, 1);

    public void ShowOrHideUI(XEvent e) => OpereateMainUI(e.ps.GetBool("isShow"));

    /// <summary>Clears the view while the player steers his hero.</summary>
    public void SetUISimpleShow(XEvent e)
    {
        var alpha = e.ps.GetBool("show") ? 0 : 1;
        foreach (var name in s_clearedForJoystick)
            if (FindChild(name)?.GetComponent<IHasAlpha>() is { } group)
                group.Alpha = alpha;
    }

    public void OnUpdateMainUIViewState(XEvent e)
    {
        Switch("left", "queue", "LeftBox");
        Switch("top", "TopArea", "TopBox");
        Switch("bottom", "MainUIButtom", "chat_area");
        // On the map an empty list of work stays away.
        if (e.ps.GetBool("left", true))
            UpdateQueueList();

        void Switch(string side, params ReadOnlySpan<string> groups)
        {
            foreach (var name in groups)
                SetActive(name, e.ps.GetBool(side, true));
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        resBar = FindChild("Resources");
        bottomList = FindChild("bottomList");
        BindButtons();
        Listen();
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

    private static void PlayMusic() =>
        GlobalManager.instance.PlayPlaceMusic(GlobalManager.MAIN_CITY_BGM_URL,
            ConfigManager.misc.GetString("bgm_main"));

    private void HandOverJoystick()
    {
        // Without a hero to steer, drags are for the camera.
        SetActive("joystickContainer", InputMgr.instance.m_mainHero != null);
        InputMgr.instance.m_joytick = FindChild("joystickContainer")?.GetComponent<XJoystick>();
    }

    private void SetActive(string name, bool active) => FindChild(name)?.SetActive(active);

    private void Fade(float seconds, float alpha)
    {
        foreach (var name in s_groups)
            if (FindChild(name) is { } group)
                AlphaTween.Begin(group, seconds, alpha);
    }
}
