namespace Movra.Game;

/// <summary>The city's flat map. Scrolling moves this object; zooming scales its parent.</summary>
public sealed partial class XMainCityMap : XUIBehaviour, IDragReceiver
{
    private const int m_mapWidth = 3072;
    private const int HalfScrollHeight = 1320;
    private const int BarHeight = 40;
    private const int Columns = 6;
    private const int PaintedRows = 4;
    private const float MAP_OFFSET_X = 2.5f;
    private const float MAP_OFFSET_Y = 2;
    private const float MoveAcceleration = 0.14f;
    private const float TileRefreshDistance = 5;
    private const float ItemRefreshDistance = 100;

    /// <summary>
    /// How far below the middle of the screen a building is after the map has scrolled to it. Figures are as far above
    /// the middle.
    /// </summary>
    private const int CenterOffset = 70;

    private readonly List<SceneBlock> m_sceneBlocks = [];
    private readonly Stack<SceneBlock> m_sceneBlocksCache = [];
    private float m_scale = 1;
    private Vector2 m_lastUpdateSceneMapPoint;
    private Vector2 m_lastUpdateMapItemPoint;
    private Vector2? targetPos;
    private float moveSpeed;
    private StdCallbackFunc? guideCb;
    private View m_view;

    private Vector2 ScrollPosition
    {
        get => Transform.LocalPosition.AsVector2();
        set => Transform.LocalPosition = new Vector3(ClampScrollPosition(value), 0);
    }

    public static (int X, int Y) LocalPosToGrid(Vector2 localPos) => (
        (int)MathF.Round(localPos.X / SceneBlock.BLOCK_WIDTH + MAP_OFFSET_X),
        (int)MathF.Round(MAP_OFFSET_Y - localPos.Y / SceneBlock.BLOCK_HEIGHT));

    public static Vector2 GridToLocalPos(int x, int y) =>
        new((x - MAP_OFFSET_X) * SceneBlock.BLOCK_WIDTH, (MAP_OFFSET_Y - y) * SceneBlock.BLOCK_HEIGHT);

    /// <summary>Returns the scroll limits and the number of tiles needed for a screen size and zoom factor.</summary>
    public static View CalculateView(Vector2 screen, float scale)
    {
        var (width, height) = ((int)(screen.X / scale), (int)(screen.Y / scale));
        var maxX = Math.Max(0, m_mapWidth / 2 - width / 2);
        var minY = height / 2 - HalfScrollHeight;
        return new View(new Vector2(-maxX, minY),
            new Vector2(maxX, Math.Max(minY, -minY - SceneBlock.BLOCK_BLACK_BORDER_HEIGHT - BarHeight)),
            TilesPerSide(screen.X), TilesPerSide(screen.Y));

        int TilesPerSide(float length) =>
            (int)MathF.Round(MathF.Ceiling(length / SceneBlock.BLOCK_WIDTH / 2) / scale) + 1;
    }

    public void Init()
    {
        CalcScreenViewFactor();
        Object.Parent!.GetComponent<XTouchScale>()?.SetCb(
            new XUIEventCallback(this,
                parameters =>
                    Scale(parameters.GetFloat("scale"), parameters.GetObject("center") as Vector2? ?? Vector2.Zero)));
        RegisterListeners();
    }

    public void CalcScreenViewFactor()
    {
        m_view = CalculateView(UIMgr.desktopFullSize, m_scale);
        ScrollPosition = ClampScrollPosition(ScrollPosition);
    }

    public Vector2 ClampScrollPosition(Vector2 sp) => Vector2.Clamp(sp, m_view.Min, m_view.Max);

    /// <summary>Shows the ground tiles in view, reusing the objects of tiles that have scrolled out of view.</summary>
    public void UpdateSceneMap()
    {
        var (centerX, centerY) = LocalPosToGrid(-(m_lastUpdateSceneMapPoint = ScrollPosition));
        var (minX, maxX, minY, maxY) =
            (centerX - m_view.HalfColumns, centerX + m_view.HalfColumns, centerY - m_view.HalfRows,
                centerY + m_view.HalfRows);
        foreach (var block in m_sceneBlocks.FindAll(block => !block.IsVisible(minX, maxX, minY, maxY)))
            FreeSceneBlock(block);
        for (var x = Math.Max(0, minX); x <= Math.Min(Columns - 1, maxX); x++)
            for (var y = Math.Max(0, minY); y <= Math.Min(PaintedRows - 1, maxY); y++)
                if (!m_sceneBlocks.Exists(block => block.x == x && block.y == y))
                    NewSceneBlock(x, y);
    }

    /// <param name="center">Screen pixel around which to zoom.</param>
    public void Scale(float scaleFactor, Vector2 center)
    {
        if (scaleFactor == m_scale || UIMgr.instance.IsUIActive("ScreenMaskUI"))
            return;
        var camera = GlobalManager.uiCamera;
        var fromMiddle = (center / new Vector2(camera.PixelWidth, camera.PixelHeight) - new Vector2(0.5f))
            * UIMgr.desktopFullSize;
        var newPosition = ScrollPosition + fromMiddle * (1 / scaleFactor - 1 / m_scale);
        Object.Parent!.SetScale(m_scale = scaleFactor);
        CalcScreenViewFactor();
        ScrollPosition = newPosition;
        UpdateSceneMap();
    }

    /// <param name="isLocal">Whether x and y are local coordinates of the map, instead of those in the table
    /// "building_pos".</param>
    public void OnScrollPos(int x, int y, bool directly, bool isLocal)
    {
        var target = isLocal ? new Vector2(-x, CenterOffset - y) : -SceneItem.GetBuildingPosition(x, y - CenterOffset);
        OnScrollWolrdPos(target.X, target.Y, directly);
    }

    /// <summary>Scrolls the map until this object has the given local position.</summary>
    public void OnScrollWolrdPos(float x, float y, bool directly)
    {
        targetPos = ClampScrollPosition(new Vector2(x, y));
        moveSpeed = 0;
        if (directly)
            Arrive();
    }

    public void ScrollToSlot(string slotId, bool directly)
    {
        if (ConfigManager.GetConfig("building_pos", slotId) is { } row)
            OnScrollPos(row.GetInt("pos.x"), row.GetInt("pos.y"), directly, false);
    }

    /// <summary>Scrolls the map to a slot, or to a figure whose name contains "_td".</summary>
    public void MoveToBuildIdu(string buildIdu, StdCallbackFunc? cb, bool directly)
    {
        if (buildIdu.Length == 0)
        {
            Log.Error("buildIdu == null or empty");
            return;
        }
        if (m_scenePanel.Find(buildIdu) is not { } target)
            return;
        UIMain.GoMainCity();
        guideCb = cb;
        if (buildIdu.Contains("_td", StringComparison.Ordinal))
            OnScrollPos((int)target.Transform.LocalPosition.X, (int)target.Transform.LocalPosition.Y, false, true);
        else
            ScrollToSlot(buildIdu, directly);
    }

    public bool OnDragStarted()
    {
        var isAccepted = targetPos is null && !TaskController.isGuiding;
        if (isAccepted && XLocalDebugger.isShowMainCityDebug)
            Log.Info("maincity OpenDrag " + Time.Frame);
        return isAccepted;
    }

    public void OnDragged(Vector2 pixels)
    {
        if (PointerEvents.Current.Touches.Count <= 1 && UIRoot.Current is { } root)
            ScrollPosition += pixels / root.PixelsPerUnit / m_scale;
        if (!XLocalDebugger.isShowMainCityDebug)
            return;
        var (min, max) = (m_view.Min, m_view.Max);
        Log.Info("maincity ondrag" + PointerEvents.Current.LastTouched?.Name);
        Log.Info(FormattableString.Invariant(
            $"m_min_scroll_x :{min.X} m_max_scroll_x:{max.X} m_min_scroll_y:{min.Y} m_max_scroll_y:{max.Y}"));
    }

    public void OnDragEnded()
    {
        if (XLocalDebugger.isShowMainCityDebug)
            Log.Info("maincity RemoveDrag " + Time.Frame);
    }

    protected override void OnRenderFrameUpdate()
    {
        if (targetPos is { } target)
        {
            ScrollPosition = Vector2.Lerp(ScrollPosition, target, Math.Min(1, moveSpeed += MoveAcceleration));
            if (moveSpeed >= 1)
                Arrive();
        }
        if (Vector2.Distance(ScrollPosition, m_lastUpdateSceneMapPoint) > TileRefreshDistance)
            UpdateSceneMap();
        if (Vector2.Distance(ScrollPosition, m_lastUpdateMapItemPoint) > ItemRefreshDistance)
            UpdateSolider();
    }

    private void Arrive()
    {
        ScrollPosition = targetPos!.Value;
        var onArrival = guideCb;
        (targetPos, guideCb) = (null, null);
        if (moveSpeed > 0)
            GlobalManager.instance.guideMgr?.TriggerGuide("MoveComplete", "");
        onArrival?.Invoke();
    }

    private void NewSceneBlock(int x, int y)
    {
        if (!m_sceneBlocksCache.TryPop(out var block))
            block = CreateFromPattern("sceneBlock", xSubObject("cityBgPanel")).Need<SceneBlock>();
        block.SetPos(x, y);
        block.Object.Name = $"city{x}_{y}";
        block.Object.SetActive(true);
        block.Object.Need<Picture>().Texture = ResourceManager.Load<Texture>($"texture/city/city_{x + Columns * y}");
        m_sceneBlocks.Add(block);
    }

    private void FreeSceneBlock(SceneBlock block)
    {
        block.Object.Name = "cache";
        block.Object.SetActive(false);
        m_sceneBlocks.Remove(block);
        m_sceneBlocksCache.Push(block);
    }

    /// <summary>Creates a visible copy of one of the hidden objects in "patterns".</summary>
    private SceneObject CreateFromPattern(string pattern, SceneObject parent)
    {
        var copy = Object.Need("patterns/" + pattern).Clone(parent);
        copy.SetActive(true);
        return copy;
    }

    /// <param name="HalfColumns">Number of tiles on each side of the middle one.</param>
    public readonly record struct View(Vector2 Min, Vector2 Max, int HalfColumns, int HalfRows);
}
