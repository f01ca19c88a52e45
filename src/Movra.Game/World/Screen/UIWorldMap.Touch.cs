namespace Movra.Game;

// Drags and taps on the map, and the arrow and frame that point at a cell.
public sealed partial class UIWorldMap
{
    // A drag that covers this distance in less than this time hides the main screen until the map stops.
    private const float FlingDistance = 200, FlingSeconds = 0.3f;

    private SceneObject? arrowGo;
    private (int X, int Y) m_arrowCell;
    private Vector3 pos_mapNode_start;
    private double time_drag_start;
    private bool m_isFlung;

    /// <summary>Returns the cell below the pointer.</summary>
    public (int X, int Y) GetCurPos()
    {
        // Converts the point to steps along the two sides of the diamond-shaped tiles.
        var point = Scroller.PointAt(PointerEvents.Current.Touch.Position)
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
            && World.GetGridMapping(k, x, y) is var gate)
            UIWonderCastle.Show(World.GetMapGridData(k, gate.X, gate.Y));
        else
            UIMapBlockInfo.Show(k, x, y);
        MoveToCell(xSubObject("touchTip"), x, y);
    }

    /// <summary>Opens a cell's panel once the server has confirmed what is there.</summary>
    public void OpenCell(JsonTree cell)
    {
        var (k, x, y) = cell.GetPlace();
        // The server knows the cell by another type, so a request would be useless.
        if (cell.CellType() == MAP_TP.UNKNOWN)
            UIMapUnknown.Show(cell);
        else
            World.ReqGetMapGridDetail(k, x, y, this, cell.CellType(), reply =>
            {
                // The player may have opened another screen meanwhile. The search doesn't count, because the map stays
                // usable.
                if (!UIMgr.instance.CheckUIOpenExceptName(UISearchResPanel.Screen, type: 1))
                    MapPanels.ShowFor(cell, reply.ps);
            });
    }

    [Callable]
    public void TouchTipHide() => xSubObject("touchTip").SetActive(false);

    private static void MoveToCell(SceneObject pointer, int x, int y)
    {
        pointer.Transform.LocalPosition = new Vector3(MapMgr.instance.MapItemWorldCoordToLocalPos(x, y), 0);
        pointer.SetActive(true);
    }

    private void MapClickPos()
    {
        xSubObject("DrawScrollView").SetListener(OnMapClick);
        Scroller.m_sc.DragStarted = () =>
        {
            BatteryMgr.instance.OnWorldMapDragStart();
            (pos_mapNode_start, time_drag_start) = (Scroller.Transform.LocalPosition, Time.Now);
            HidePointers();
        };
        Scroller.m_sc.DragFinished = () => SetFlung(m_isFlung
            || (Time.Now - time_drag_start < FlingSeconds
                && Vector3.Distance(pos_mapNode_start, Scroller.Transform.LocalPosition) > FlingDistance));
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
        MoveToCell(arrowGo ??= MapWidgets.Add(Scroller.Object, "arrow_world"), x, y);
        MoveToCell(xSubObject("touchTip"), x, y);
        RaiseArrow();
    }

    /// <summary>
    /// Moves the arrow above whatever stands on its cell. The cell's marker may appear later than the arrow.
    /// </summary>
    private void RaiseArrow()
    {
        if (arrowGo is not { ActiveSelf: true })
            return;
        var ground = MapMgr.instance.MapItemWorldCoordToLocalPos(m_arrowCell.X, m_arrowCell.Y);
        var top = Scroller.ItemAt(m_arrowCell.X, m_arrowCell.Y)?.Top ?? 0;
        arrowGo.Transform.LocalPosition = new Vector3(ground.X, ground.Y + top, 0);
    }

    private void HidePointers()
    {
        arrowGo?.SetActive(false);
        TouchTipHide();
    }

    private void HideArrow(XEvent e)
    {
        if (e.ps.GetString("ui_name") is not ("CloudLoadingUI" or "NetworkLoadingUI"))
            arrowGo?.SetActive(false);
    }
}
