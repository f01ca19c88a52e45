namespace Movra.Game;

/// <summary>
/// Moves and zooms the world map. The object's position is the negative of the map point in the middle of the view, and
/// its parent's scale is the zoom.
/// </summary>
public sealed partial class XMapScroller : XUIBehaviour, IScrollReceiver
{
    private const float MinZoom = 1, MaxZoom = 1.5f;

    // How far the map has to move before the ground is updated, before the objects are updated, and before new cells
    // are requested from the server.
    private static readonly Vector2 s_terrainStep = new(128, 64), s_itemStep = new(220, 220),
        s_requestStep = new(800, 400);

    private Vector2 m_mapLastUpdateTerrainPos, m_mapLastUpdateMapItemPos, m_mapLastRequestPos;
    private Vector2 m_minOffset, m_maxOffset;
    private float m_scale = 1;
    private (int X, int Y) m_labelledCell = (-1, -1);
    private UIWorldMap m_screen = null!;

    /// <summary>The column of the cell in the middle of the view.</summary>
    public int centerX { get; private set; }

    public int centerY { get; private set; }

    public ScrollView m_sc => Object.Need<ScrollView>();

    private static WorldController World => GlobalManager.main_actor!.GetWorldController();

    private static int Kingdom => GlobalManager.main_actor!.GetZubPropController().k;

    private XTouchScale Pinch => Object.Parent!.Need<XTouchScale>();

    private Vector2 Offset
    {
        get => new(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        set => Transform.LocalPosition = new Vector3(Vector2.Min(m_maxOffset, Vector2.Max(value, m_minOffset)), 0);
    }

    public void Init()
    {
        m_screen = Object.GetComponentInParent<UIWorldMap>()!;
        CreatePools();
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
        // Leaves out the edge of the map, where there are gaps between the corners of the outermost tiles.
        m_minOffset = new Vector2(half.X - (map.mapW - 1) * map.tileWidth, half.Y);
        m_maxOffset = new Vector2(-half.X, (map.mapH - 1) * map.tileHeight / 2 - half.Y);
    }

    /// <summary>Moves the map to an offset, which is the negative of the point to show in the middle.</summary>
    public void SetMapCenterMoveTo(float x, float y, bool updateMapImmediately)
    {
        m_sc.StopMomentum();
        Offset = new Vector2(x, y);
        FindCenter();
        if (updateMapImmediately)
            UpdateUI();
    }

    /// <summary>Requests the cells in view, and updates the ground and all objects.</summary>
    public void UpdateUI()
    {
        m_mapLastRequestPos = Offset;
        World.ReqMapGridData(Kingdom, centerX, centerY, !m_screen.m_isCastleShow);
        UpdateMapTerrain();
        UpdateMapItems();
    }

    /// <param name="center">The screen position around which to zoom. The map point below it doesn't move.</param>
    public void Scale(float scaleFactor, Vector2 center)
    {
        if (scaleFactor == m_scale || UIMgr.instance.IsUIActive("ScreenMaskUI"))
            return;
        var pointBefore = MapPointAt(center);
        Pinch.CurScale = m_scale = scaleFactor;
        Object.Parent!.SetScale(scaleFactor);
        CalculateScrollRegion();
        Offset += MapPointAt(center) - pointBefore;
        FindCenter();
        UpdateUI();
    }

    /// <summary>
    /// Zooms around the middle of the view. If the scale lies outside the player's zoom limits, extends them.
    /// </summary>
    public void ScaleTo(float value)
    {
        (Pinch.minScale, Pinch.maxScale) = (Math.Min(value, MinZoom), Math.Max(value, MaxZoom));
        var window = GameHost.Current.Application;
        Scale(value, new Vector2(window.ScreenWidth, window.ScreenHeight) / 2);
    }

    /// <summary>Returns the map point below a pixel of the window.</summary>
    public Vector2 MapPointAt(Vector2 pixel)
    {
        var onDesktop = UIMgr.ScreenPosToDesktopPos(pixel);
        return new Vector2(onDesktop.X, onDesktop.Y) / m_scale - Offset;
    }

    public Vector2 TileToWorld(int tx, int ty)
    {
        var point = Transform.TransformPoint(new Vector3(MapMgr.instance.MapItemWorldCoordToLocalPos(tx, ty), 0));
        return new Vector2(point.X, point.Y);
    }

    // Does nothing, because the mouse wheel zooms the map and mustn't scroll it as well.
    void IScrollReceiver.OnScroll(Vector2 steps)
    {
    }

    protected override void OnRenderFrameUpdate()
    {
        if (m_screen is null)
            return;
        ClampOffset();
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
            ClampOffset();
    }

    /// <summary>Keeps the map within its limits, which the scroll view doesn't know.</summary>
    private void ClampOffset() => Offset = new Vector2(Transform.LocalPosition.X, Transform.LocalPosition.Y);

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
        if (m_labelledCell == (centerX, centerY))
            return;
        m_labelledCell = (centerX, centerY);
        m_screen.xLabel("curPos").Text = StringPool.Get($"X:{centerX} Y:{centerY}");
    }
}
