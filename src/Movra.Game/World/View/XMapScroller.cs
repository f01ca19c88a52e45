namespace Movra.Game;

/// <summary>
/// Moves and zooms the world map below the view. Its object's place is the negative of the point in the view's middle;
/// its parent's scale is the zoom.
/// </summary>
public sealed partial class XMapScroller : XUIBehaviour, IScrollReceiver
{
    private const float MinZoom = 1, MaxZoom = 1.5f;

    // How far the map moves before its ground and its markers are laid again, and before the server is asked.
    private static readonly Vector2 s_terrainStep = new(128, 64), s_itemStep = new(220, 220),
        s_requestStep = new(800, 400);

    private Vector2 m_mapLastUpdateTerrainPos, m_mapLastUpdateMapItemPos, m_mapLastRequestPos;
    private Vector2 m_least, m_most;
    private float m_scale = 1;
    private (int X, int Y) m_labelled = (-1, -1);
    private UIWorldMap m_screen = null!;

    /// <summary>The cell in the middle of the view.</summary>
    public int centerX { get; private set; }

    public int centerY { get; private set; }

    public ScrollView m_sc => Object.Need<ScrollView>();

    private static WorldController World => GlobalManager.main_actor!.GetWorldController();

    private static int Kingdom => GlobalManager.main_actor!.GetZubPropController().k;

    private XTouchScale Pinch => Object.Parent!.Need<XTouchScale>();

    private Vector2 Offset
    {
        get => new(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        set => Transform.LocalPosition = new Vector3(Vector2.Min(m_most, Vector2.Max(value, m_least)), 0);
    }

    public void Init()
    {
        m_screen = Object.GetComponentInParent<UIWorldMap>()!;
        MakePools();
        m_sc.Panel.Clips = false;
        (Pinch.isUseMouseWheel, Pinch.minScale, Pinch.maxScale) = (true, MinZoom, MaxZoom);
        Pinch.SetCb(
            new XUIEventCallback(m_screen, zoom => Scale(zoom.GetFloat("scale"), (Vector2)zoom.GetObject("center")!)));
        GlobalManager.main_actor!.GetEventController().SetEventListener(CommonEventName.UpdateMapUnionFlag, this,
            UpdateMapFlag);
        CalculateScrollRegion();
        StartSmartUpdate();
    }

    public void CalculateScrollRegion()
    {
        var (map, desktop) = (MapMgr.instance, UIMgr.desktopFullSize);
        m_halfWidth = (int)MathF.Round(MathF.Ceiling(desktop.X / XMapBlock.BLOCK_WIDTH) / m_scale) + 2;
        m_halfHeight = (int)MathF.Round(MathF.Ceiling(desktop.Y / XMapBlock.BLOCK_HEIGHT) / m_scale) + 2;
        var half = desktop / m_scale / 2;
        // The outermost tiles leave gaps between their corners.
        m_least = new Vector2(half.X - (map.mapW - 1) * map.tileWidth, half.Y);
        m_most = new Vector2(-half.X, (map.mapH - 1) * map.tileHeight / 2 - half.Y);
    }

    /// <summary>Puts the map at an offset: the negative of the point that is to be in the middle.</summary>
    public void SetMapCenterMoveTo(float x, float y, bool updateMapImmediately)
    {
        m_sc.StopMomentum();
        Offset = new Vector2(x, y);
        FindCenter();
        if (updateMapImmediately)
            UpdateUI();
    }

    /// <summary>Asks for the cells in view, and lays all anew.</summary>
    public void UpdateUI()
    {
        m_mapLastRequestPos = Offset;
        World.ReqMapGridData(Kingdom, centerX, centerY, !m_screen.m_isCastleShow);
        UpdateMapTerrain();
        UpdateMapItems();
    }

    /// <param name="center">The pixel whose point of the map stays where it is.</param>
    public void Scale(float scaleFactor, Vector2 center)
    {
        if (scaleFactor == m_scale || UIMgr.instance.IsUIActive("ScreenMaskUI"))
            return;
        var before = PointAt(center);
        Pinch.CurScale = m_scale = scaleFactor;
        Object.Parent!.SetScale(scaleFactor);
        CalculateScrollRegion();
        Offset += PointAt(center) - before;
        FindCenter();
        UpdateUI();
    }

    /// <summary>Zooms around the middle, also beyond what the player can.</summary>
    public void ScaleTo(float value)
    {
        (Pinch.minScale, Pinch.maxScale) = (Math.Min(value, MinZoom), Math.Max(value, MaxZoom));
        var window = GameHost.Current.Application;
        Scale(value, new Vector2(window.ScreenWidth, window.ScreenHeight) / 2);
    }

    /// <summary>The point of the map below a pixel of the window.</summary>
    public Vector2 PointAt(Vector2 pixel)
    {
        var onDesktop = UIMgr.ScreenPosToDesktopPos(pixel);
        return new Vector2(onDesktop.X, onDesktop.Y) / m_scale - Offset;
    }

    public Vector2 TileToWorld(int tx, int ty)
    {
        var point = Transform.TransformPoint(new Vector3(MapMgr.instance.MapItemWorldCoordToLocalPos(tx, ty), 0));
        return new Vector2(point.X, point.Y);
    }

    // The wheel zooms; the scroll view mustn't get it too.
    void IScrollReceiver.OnScroll(Vector2 steps)
    {
    }

    protected override void OnRenderFrameUpdate()
    {
        if (m_screen is null)
            return;
        StayInside();
        var pos = Offset;
        FindCenter();
        if (HasMoved(m_mapLastUpdateTerrainPos, s_terrainStep))
            UpdateMapTerrain();
        if (HasMoved(m_mapLastUpdateMapItemPos, s_itemStep))
            UpdateMapItems();
        if (HasMoved(m_mapLastRequestPos, s_requestStep))
        {
            World.ReqMapGridData(Kingdom, centerX, centerY, false);
            m_mapLastRequestPos = pos;
        }

        bool HasMoved(Vector2 since, Vector2 step) =>
            Math.Abs(pos.X - since.X) > step.X || Math.Abs(pos.Y - since.Y) > step.Y;
    }

    protected override void OnLateRenderFrameUpdate()
    {
        if (m_screen is not null)
            StayInside();
    }

    /// <summary>The scroll view moves the map without asking how far it may.</summary>
    private void StayInside() => Offset = new Vector2(Transform.LocalPosition.X, Transform.LocalPosition.Y);

    protected override void SmartUpdate()
    {
        UpdateCurPositionLabel();
        UpdateMarchLineClip();
        if (m_build != null)
            SetUnionBuildingPos(centerX, centerY);
    }

    private void FindCenter()
    {
        MapMgr.instance.LocalPosToMapItemCoord(-Offset, out var x, out var y);
        (centerX, centerY) = (x, y);
        UIWorldMap.CurPos = new Vector2(x, y);
    }

    private void UpdateCurPositionLabel()
    {
        if (m_labelled == (centerX, centerY))
            return;
        m_labelled = (centerX, centerY);
        m_screen.xLabel("curPos").Text = StringPool.Of($"X:{centerX} Y:{centerY}");
    }
}
