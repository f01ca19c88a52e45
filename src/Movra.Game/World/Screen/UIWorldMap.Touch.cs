namespace Movra.Game;

// Drags and taps on the map, and the arrow and frame that point at a cell.
public sealed partial class UIWorldMap
{
    // A drag over more than this distance in less than this time hides the main screen until the map stops.
    private const float FlingDistance = 200, FlingSeconds = 0.3f;

    private SceneObject? m_arrow;
    private (int X, int Y) m_arrowCell;
    private Vector3 m_dragStartPosition;
    private double m_dragStartTime;
    private bool m_isFlung;

    /// <summary>Returns the cell below the pointer.</summary>
    public (int X, int Y) GetCurPos()
    {
        // Converts the point to numbers of tiles along the two diagonals: down to the right, and up to the right.
        var point = Scroller.MapPointAt(PointerEvents.Current.Pointer.Position)
            / new Vector2(XMapBlock.BLOCK_WIDTH, -XMapBlock.BLOCK_HEIGHT);
        var (down, up) = ((int)MathF.Round(point.X + point.Y), (int)MathF.Round(point.X - point.Y));
        return (down + up, down - up);
    }

    /// <summary>Opens the panel of the cell below the pointer.</summary>
    public void OnMapClick()
    {
        var (k, (x, y)) = (PlayerInfo.k, GetCurPos());
        if (Scroller.BlockAt(x, y) is null || WorldController.isUnionBuildingWantBuild())
            return;
        if (World.GetMapGridData(k, x, y) is { } cell && cell.CellType() != MAP_TP.NULL)
            OpenCell(cell);
        else if (MapMgr.instance.GetTileProperty(x, y, "type") == EnumKingdom.TITLE_BRIDGE
            && World.GetGridMapping(k, x, y) is var checkpoint)
            UIWonderCastle.Show(World.GetMapGridData(k, checkpoint.X, checkpoint.Y));
        else
            UIMapBlockInfo.Show(k, x, y);
        ShowPointer(xSubObject("touchTip"), x, y);
    }

    /// <summary>Requests the details of a cell and then opens the cell's panel.</summary>
    public void OpenCell(JsonTree cell)
    {
        var (k, x, y) = cell.GetPosition();
        // Requests no details of an unknown object: the reply would be dropped, because it has the object's real type.
        if (cell.CellType() == MAP_TP.UNKNOWN)
            UIMapUnknown.Show(cell);
        else
            World.ReqGetMapGridDetail(k, x, y, this, cell.CellType(), reply =>
            {
                // Doesn't open the panel if the player has opened a window since the request. The search doesn't count,
                // because the map stays usable beside it.
                if (!UIMgr.instance.CheckUIOpenExceptName(UISearchResPanel.Screen, type: 1))
                    MapPanels.ShowFor(cell, reply.ps);
            });
    }

    [Callable]
    public void TouchTipHide() => xSubObject("touchTip").SetActive(false);

    private static void ShowPointer(SceneObject pointer, int x, int y)
    {
        pointer.Transform.LocalPosition = new Vector3(MapMgr.instance.MapItemWorldCoordToLocalPos(x, y), 0);
        pointer.SetActive(true);
    }

    private void InitTouch()
    {
        xSubObject("DrawScrollView").SetListener(OnMapClick);
        Scroller.m_sc.DragStarted = () =>
        {
            BatteryMgr.instance.OnWorldMapDragStart();
            (m_dragStartPosition, m_dragStartTime) = (Scroller.Transform.LocalPosition, Time.Now);
            HidePointers();
        };
        Scroller.m_sc.DragFinished = () => SetFlung(m_isFlung
            || (Time.Now - m_dragStartTime < FlingSeconds
                && Vector3.Distance(m_dragStartPosition, Scroller.Transform.LocalPosition) > FlingDistance));
        Scroller.m_sc.Stopped = () =>
        {
            BatteryMgr.instance.OnWorldMapDragEnd();
            SetFlung(false);
        };
    }

    private void SetFlung(bool isFlung)
    {
        if (isFlung != m_isFlung)
            Player.FireEvent(CommonEventName.ShowOrHideMainUI, JsonTree.Create("isShow", !isFlung));
        m_isFlung = isFlung;
    }

    private void ShowArrowToPosition(int x, int y)
    {
        m_arrowCell = (x, y);
        ShowPointer(m_arrow ??= MapWidgets.Add(Scroller.Object, "arrow_world"), x, y);
        ShowPointer(xSubObject("touchTip"), x, y);
        RaiseArrow();
    }

    /// <summary>
    /// Moves the arrow above the object on its cell. Called again when cells arrive, because the object may appear
    /// after the arrow.
    /// </summary>
    private void RaiseArrow()
    {
        if (m_arrow is not { ActiveSelf: true })
            return;
        var cellPosition = MapMgr.instance.MapItemWorldCoordToLocalPos(m_arrowCell.X, m_arrowCell.Y);
        var objectHeight = Scroller.ItemAt(m_arrowCell.X, m_arrowCell.Y)?.Top ?? 0;
        m_arrow.Transform.LocalPosition = new Vector3(cellPosition.X, cellPosition.Y + objectHeight, 0);
    }

    private void HidePointers()
    {
        m_arrow?.SetActive(false);
        TouchTipHide();
    }

    private void HideArrow(XEvent e)
    {
        if (e.ps.GetString("ui_name") is not ("CloudLoadingUI" or "NetworkLoadingUI"))
            m_arrow?.SetActive(false);
    }
}
