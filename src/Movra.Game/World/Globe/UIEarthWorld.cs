/*
 * Connects the globe preview, run by PreviewerEarthManager, to taps, drags, pinches and the arrow
 * buttons. Show first fetches the server list, and the reply becomes the screen's Args, which the
 * preview, the search screen and EnterKingdom read. Draw swaps the scene lighting and starts the
 * preview; OnClose undoes both. Both ways into a map, a tap on a kingdom and leaving the screen,
 * go through OpenMapAt, which hands CloseUI to the world map as a callback.
 */
namespace Movra.Game;

/// <summary>Shows the kingdoms on globes. A tap on a kingdom opens its map.</summary>
[RequiresChild("UIRoot/earth_item")]
[RequiresChild("UIRoot/earth_kingdom_item", typeof(Widget))]
public class UIEarthWorld : PlayerScreen
{
    public const string Screen = "EarthWorldUI";

    private const int TestKingdom = 1;
    private const float NearestDistance = -12, FarthestDistance = -25.3f;

    private RenderSettings? m_savedLighting;
    private PreviewerEarthManager previewerEarthMgr = null!;

    public UIEarthWorld() => (modal, animationMode) = (MODAL_TYPE.MODAL, ANIMATION_MODE.NONE);

    private static ServerListController serverListCtl => Player.Need<ServerListController>();

    private Picture m_previewerTexture => xWidget<Picture>("PreviewerTexture");

    public static void Show() => serverListCtl.GetServerListView(static reply =>
    {
        UIMgr.instance.ShowUI(Screen, reply);
        UIMgr.instance.OnEvent(UIWorldMap.Screen, nameof(UIWorldMap.IgnoreRestoreClose));
        UIMgr.instance.CloseUI(MiniWorld.Screen);
        UIMgr.instance.CloseUI("WorldMiniMapUI");
    });

    [Callable]
    public void SearchKingdom(int kid) => previewerEarthMgr.GoToKingdom(kid);

    /// <summary>
    /// Opens a kingdom's map and returns whether it could. The test kingdom is open only to administrators and to
    /// players who live there or began there.
    /// </summary>
    public bool EnterKingdom(int kid)
    {
        // A kingdom counts as the player's own if the globe or the lord's record names it as
        // current, or if any lord in user_server was born there.
        var isOwn = kid == previewerEarthMgr.CurKid || kid == Store.GetInt("lord.k")
            || Args.GetSubJsonTreeList("user_server").Exists(lord => lord.GetInt("bornKid") == kid);
        // Picks the message that refuses entry; null lets the player in. The test kingdom rule
        // comes first: for kid 1, a player who is neither administrator nor native gets
        // msg_ban_testServ and ContrastServer isn't asked. Administrators and natives must still
        // pass ContrastServer.
        if ((kid == TestKingdom && !Store.isAdmin() && !isOwn ? "msg_ban_testServ"
            : serverListCtl.ContrastServer(kid) ? null : "msg_impossible_check")
            is { } messageKey)
        {
            ShowMessage(messageKey);
            return false;
        }
        // The cell comes from one fixed config row, so each kingdom opens at the same position.
        var centre = ConfigManager.Row("kelda_wonder_coordinate", "100");
        return OpenMapAt(kid, centre.GetInt("pos.x"), centre.GetInt("pos.y"));
    }

    public void UpdateKingdomRange(string range, string warZone, bool showLeftBtn, bool showRightBtn)
    {
        SetText("serverRange", range);
        SetText("WarZone", $"{Text("battlefield_num", warZone)}-{Text("battlefield_title" + warZone)}");
        SetActive("leftBtn", showLeftBtn);
        SetActive("rightBtn", showRightBtn);
    }

    public override void OnEscape()
    {
        // Leaving the globe returns the player to his own castle's cell. If the map is still
        // locked, nothing else would close this screen, so it closes itself.
        if (!OpenMapAt(Store.GetInt("lord.k"), Store.GetInt("x"), Store.GetInt("y")))
            CloseUI();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // Null means that Draw hasn't run since the last close, so there is nothing to restore and
        // a second close does nothing.
        if (m_savedLighting == null || GlobalManager.isQuitting)
            return;
        Lights.Current.Settings = m_savedLighting;
        m_savedLighting = null;
        if (previewerEarthMgr != null)
            previewerEarthMgr.Close();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Close", OnEscape);
        OnTap("leftBtn", () => previewerEarthMgr.MoveEarth(false));
        OnTap("rightBtn", () => previewerEarthMgr.MoveEarth(true));
        OnTap("SearchBtn", () => UIEarthSearch.Show(Args));
        OnTap("DetailBtn", static () => UIRule.Show(RULE_TYPE.COMMON, Text("Maincity_400"), "word_ruleDescription"));
        OnTap("btn_ancient", UIAncientServerList.ShowUI);
        var touch = EventListener.GetOrAdd(m_previewerTexture.Object);
        touch.Click = _ => TapGlobe();
        touch.DragStart = _ => previewerEarthMgr.OnDragStart();
        touch.Drag = (_, movement) => previewerEarthMgr.OnDrag(movement.X, movement.Y);
        touch.DragEnd = _ => previewerEarthMgr.OnDragEnd();
    }

    protected override void Draw()
    {
        // Only the first Draw saves the lighting. A plain assignment would, on a redraw, save the
        // globe's flat ambient as if it were the scene's, and OnClose would then restore the wrong
        // one.
        m_savedLighting ??= Lights.Current.Settings;
        Lights.Current.Settings = new RenderSettings().WithFlatAmbient(Color.FromBytes(7, 90, 219, 255));
        previewerEarthMgr = PreviewerEarthManager.Instance;
        previewerEarthMgr.KingdomRangeCb = UpdateKingdomRange;
        previewerEarthMgr.Show(m_previewerTexture, Args, xSubObject("UIRoot"));
        var pinch = Object.Need<XTouchScaleForDistance>();
        (pinch.minPos, pinch.maxPos) = (NearestDistance * Vector3.UnitZ, FarthestDistance * Vector3.UnitZ);
        pinch.SetCurrentPoint(previewerEarthMgr.Camera.Object);
        pinch.SetCb(previewerEarthMgr.OnTouchScale, previewerEarthMgr.OnTouchScaleEnd);
        SetActive("btn_ancient",
            GlobalManager.IS_NEW_MAP && Player.GetFeatureController().CheckFeatureIsUnlock("ANCIENT")
                && !serverListCtl.GetAncientWarList().IsEmpty);
    }

    /// <summary>Opens the world map at a cell. Returns false if the player hasn't unlocked the map.</summary>
    private bool OpenMapAt(int kingdom, int x, int y)
    {
        if (!UIWorldMap.CheckUnlock())
            return false;
        // Sent only after the unlock check, so a refused call leaves the world map untouched.
        UIMgr.instance.OnEvent(UIWorldMap.Screen, nameof(UIWorldMap.IgnoreRestoreClose));
        UIWorldMap.ShowAndMove(x, y, true, kingdom, CloseUI, null, false);
        return true;
    }

    private void TapGlobe()
    {
        var picture = m_previewerTexture;
        // Turns a point measured from the picture's centre into fractions of its size. On a 400 by
        // 200 picture, (100, -50) becomes (0.25, -0.25) and then (0.75, 0.25); the centre gives
        // (0.5, 0.5). A tap that can't be projected is ignored.
        if (PointerEvents.Current.TryProject(picture.Object, out var point))
            previewerEarthMgr.OnClick(point / new Vector2(picture.Width, picture.Height) + new Vector2(0.5f),
                EnterKingdom);
    }
}
