namespace Movra.Game;

/// <summary>The world map. Hides the city while it is open. The buttons of the main screen are drawn over it.</summary>
[RequiresChild("curPos", typeof(Label))]
public sealed partial class UIWorldMap : XUI
{
    public const string Screen = "WorldMapUI";

    private const int BuildingRowOffset = -2;

    private static readonly string[] s_cityScenePaths = ["/Static", "/zhucheng_logic", "/FX", "/SceneRoot"];

    private readonly List<SceneObject> m_hiddenCityObjects = [];
    private (int X, int Y) m_requestedCell, m_initialCell;
    private bool m_keepsKingdom;

    public UIWorldMap()
    {
        uiType = UI_TYPE.FULL_SCREEN;
        isNeedGoBack = true;
        startsAtOnce = true;
        m_autoBringFront = false;
    }

    /// <summary>The cell in the middle of the view.</summary>
    public static Vector2 CurPos { get; set; }

    /// <summary>Whether the server has sent cells since the map was opened.</summary>
    public bool m_isCastleShow { get; private set; }

    /// <summary>Whether another screen has opened the search since the map was opened.</summary>
    public static bool isLedToSearch { get; private set; }

    public XMapScroller Scroller => field ??= xWidget<XMapScroller>("mapnode");

    private static SceneObject Player => GlobalManager.main_actor!;

    private static WorldController World => Player.GetWorldController();

    private static ZubPropController PlayerInfo => Player.GetZubPropController();

    private static FeatureController Features => Player.GetFeatureController();

    /// <param name="buildId">The alliance's building that the player wants to place; null for none.</param>
    public static void Show(string? buildId)
    {
        if (!CheckUnlock())
            return;
        // Returns to the kingdom of the player's castle if the map is open and shows another one.
        if (PlayerInfo.isCrossServer && UIMgr.instance.IsUIActive(Screen))
            GoTo(PlayerInfo.k_lord, PlayerInfo.x, PlayerInfo.y, buildId);
        else
            UIMgr.instance.ShowUI(Screen, JsonTree.Create("buildId", buildId));
    }

    /// <summary>Returns whether the player has unlocked the map. If not, a message tells him how to.</summary>
    public static bool CheckUnlock()
    {
        var isOpen = Features.CheckFeatureIsUnlock("WORLD_MAP");
        if (!isOpen)
            UIMgr.instance.ShowMessage(Features.GetUnlockTip("WORLD_MAP"));
        return isOpen;
    }

    /// <summary>Shows a cell on the map, and closes all pages, because they would cover the map.</summary>
    /// <param name="k">The kingdom; 0 for the one that the player is viewing.</param>
    /// <param name="buildId">The alliance's building that the player wants to place; null for none.</param>
    public static void GoTo(int k, int x, int y, string? buildId = null)
    {
        // If the map isn't open yet, the pages stay until it opens and hides them. It may fail to open, for example
        // when the connection is lost.
        if (UIMgr.instance.IsUIActive(Screen))
            UIMgr.instance.ClosePanelUI();
        ShowAndMove(x, y, true, k, null, buildId, true);
    }

    /// <summary>Moves the map to a cell. If the map isn't open, it opens behind clouds.</summary>
    /// <param name="k">The kingdom; 0 for the one that the player is viewing.</param>
    /// <param name="cloudEndcb">Called when the map has been opened; not called if it was open before.</param>
    /// <param name="needMergeExit">Whether to refuse a kingdom that has been merged into another.</param>
    public static void ShowAndMove(
        int posx, int posy, bool isShowArrowToPos, int k, Action? cloudEndcb, string? buildId, bool needMergeExit)
    {
        var screens = UIMgr.instance;
        var servers = Player.Need<ServerListController>();
        if (!CheckUnlock())
            return;
        // Loads the list of kingdoms first if necessary, for example when the player taps a link in the chat.
        if (k != 0 && k != PlayerInfo.k && !servers.IsLoaded)
        {
            servers.GetServerListView(_ =>
                ShowAndMove(posx, posy, isShowArrowToPos, k, cloudEndcb, buildId, needMergeExit));
            return;
        }
        if (k != 0 && needMergeExit && servers.BeMerged(k))
        {
            screens.ShowMessage("msg_combination_K", true);
            return;
        }
        if (k != 0 && k != PlayerInfo.k && k != World.GetAncientKingdomId() && !servers.ContrastServer(k))
        {
            screens.ShowMessage("msg_impossible_check");
            k = 0;
        }

        var changesKingdom = k != 0 && k != PlayerInfo.k;
        if (changesKingdom)
            PlayerInfo.k = k;
        if (screens.GetUI(Screen)?.GetComponent<UIWorldMap>() is { } map)
        {
            if (changesKingdom)
                map.FirstEnterWorldInit();
            map.OnScrollTo(
                JsonTree.Create("x", posx, "y", posy, "isShowArrowToPos", isShowArrowToPos, "buildId", buildId));
            map.UpdateCrossServerInfo();
            if (TaskManager.instance.waitTask?.IsOfType(
                TASK_SUB_TYPE.MONSTER_LV, TASK_SUB_TYPE.MONSTER_NUM, TASK_SUB_TYPE.Collection_Res) == true)
            {
                ArrowManager.ShowArrowOnWorldMapByPos(new Vector2(posx, posy));
                // Hides the map's own arrow if the arrow for the task is shown.
                if (ArrowManager.GetNameArrowShow() != null)
                    map.m_arrow?.SetActive(false);
            }
        }
        else
        {
            MapAssets.Preload();
            UICloudLoading.Show(true, _ =>
            {
                UIMain.Open(Screen, "move", true, "posx", posx, "posy", posy, "isShowArrow", isShowArrowToPos,
                    "buildId", buildId);
                cloudEndcb?.Invoke();
            });
        }
        screens.CloseUI("ChatUI");
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        FirstEnterWorldInit();
        Object.SiblingIndex = 0;
        UIMain.Show(true);
        UIMain.PlayMusic();
        m_requestedCell = e.ps.GetBool("move")
            ? (e.ps.GetInt("posx"), e.ps.GetInt("posy")) : (PlayerInfo.x, PlayerInfo.y);
        // The window's size may have changed while the map was closed.
        Scroller.CalculateScrollRegion();
        initMapLayer(e.ps.GetBool("isShowArrow", true));
        OnUpdateMarchInfo();
        ShowButtons();
        UIMgr.instance.eventService.SetEventListener("ui_close", this, HideArrow);
        OpenUnionBuildingView(e.ps.GetString("buildId"), m_requestedCell.X, m_requestedCell.Y);
    }

    public override void OnClose(XEvent e)
    {
        if (GlobalManager.isQuitting)
            return;
        foreach (var node in m_hiddenCityObjects.Where(node => node != null))
            node.SetActive(true);
        m_hiddenCityObjects.Clear();
        base.OnClose(e);
        UIMgr.instance.eventService.RemoveEventListener("ui_close", this, HideArrow);
        // Removes the outline of a building that the player was placing, and restores the zoom.
        Scroller.CloseBuildRect();
        if (GlobalManager.main_actor != null)
            Scroller.ScaleTo(1);
        Scroller.Clear();
        BatteryMgr.instance.OnWorldMapDragEnd();
        m_isFlung = false;
        if (!m_keepsKingdom && GlobalManager.main_actor is { IsBeingDestroyed: false, IsDestroyed: false }
            && PlayerInfo.isCrossServer)
            PlayerInfo.k = PlayerInfo.k_lord;
        m_keepsKingdom = false;
    }

    public override void OnEscape() => UIMain.ReturnToCity();

    public override void ScreenSizeChanged()
    {
        base.ScreenSizeChanged();
        if (!IsInitOver())
            return;
        Scroller.CalculateScrollRegion();
        Scroller.UpdateUI();
    }

    /// <summary>Closes the map without switching back to the kingdom of the player's castle.</summary>
    [Callable]
    public void IgnoreRestoreClose()
    {
        m_keepsKingdom = true;
        CloseUI();
    }

    [Callable]
    public void FirstEnterWorldInit()
    {
        m_isCastleShow = isLedToSearch = false;
        MapMgr.instance.InitMapData(MapMgr.CurrentMap);
        if (!GlobalManager.IS_NEW_MAP)
            return;
        ZubBridge.WithBackgroundRequests(static () =>
        {
            World.ReqKingdomWonderInfo();
            Player.Need<ZubBookMarkController>()
                .ReqUnionMark(static () => UIMgr.instance.OnEvent(Screen, nameof(OnUpdateTerrain)));
            World.ReqGetKingdomFlagList(PlayerInfo.k, 1, null);
        });
    }

    [Callable]
    public void initMapLayer(bool showArrow)
    {
        foreach (var path in s_cityScenePaths)
            if (GameHost.Current.Scenes.Find(path) is { ActiveSelf: true } node)
            {
                node.SetActive(false);
                m_hiddenCityObjects.Add(node);
            }
        ScrollTo(m_requestedCell.X, m_requestedCell.Y, showArrow);
        m_initialCell = (Scroller.centerX, Scroller.centerY);
    }

    protected override void OnStart()
    {
        base.OnStart();
        MapMgr.instance.InitMapData(MapMgr.CurrentMap);
        Scroller.Init();
        InitTouch();
        InitButtons();
        StartSmartUpdate();
    }
}
