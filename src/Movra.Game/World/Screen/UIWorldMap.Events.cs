namespace Movra.Game;

// The methods that the map's model and other screens call by name.
public sealed partial class UIWorldMap
{
    /// <param name="to">The cell's "x" and "y", and optionally "isShowArrowToPos" and "buildId".</param>
    [Callable]
    public void OnScrollTo(JsonTree to)
    {
        var (x, y) = (to.GetInt("x"), to.GetInt("y"));
        if (x >= 1 && y >= 1)
            ScrollTo(x, y, to.GetBool("isShowArrowToPos", true));
        else
            (x, y) = GetCurPos();
        OpenUnionBuildingView(to.GetString("buildId"), x, y);
    }

    [Callable]
    public void ShowArrow(JsonTree at) => ShowArrowToPosition(at.GetInt("posx"), at.GetInt("posy"));

    [Callable]
    public void OnUpdateCastle()
    {
        Scroller.UpdateMapItems();
        Scroller.UpdateMapTerrain();
        RaiseArrow();
        if (m_isCastleShow)
            return;
        m_isCastleShow = true;
        GlobalManager.instance.guideMgr.TriggerGuide("EnterScene", "3");
        if (Player.FindTaskController() is { } tasks && tasks.GetGrowTaskProcessValue(TASK_SUB_TYPE.Enter_Kingdom) == 0)
            tasks.SetGrowthTask(TASK_SUB_TYPE.Enter_Kingdom);
        // Moves the map to the field for a gathering task, unless the player has moved the map before the cells
        // arrived.
        if ((Scroller.centerX, Scroller.centerY) != m_firstView || FindTaskField() is not { } field)
            return;
        ScrollTo(field.GetInt("x"), field.GetInt("y"), true);
        UIMgr.instance.OnEvent(UISearchResPanel.Screen, nameof(UISearchResPanel.FollowMark));
    }

    /// <summary>Called when islands have opened or closed, or when bookmarks have been loaded.</summary>
    [Callable]
    public void OnUpdateTerrain() => Scroller.UpdateMapTerrain();

    [Callable]
    public void OnUpdateMarchInfo() => Scroller.UpdateMarchLine(World.marchInfoList);

    [Callable]
    public void OnReqMapData(object? isFirstEnter)
    {
        if (GlobalManager.IS_NEW_MAP)
            World.ReqMapGridData(PlayerInfo.k, Scroller.centerX, Scroller.centerY, isFirstEnter is true);
    }

    [Callable]
    public void ShowLoading(bool shown) => xSubObject("tcpLoading").SetActive(shown);

    [Callable]
    public void Transfer(JsonTree at) => Scroller.ShowTransferAnimation(at.GetInt("x"), at.GetInt("y"));

    [Callable]
    public void ShowBuildRect(JsonTree at) =>
        Scroller.ShowBuildRect(at.GetInt("x"), at.GetInt("y"), (MAP_TP)at.GetInt("type"), (ResType)at.GetInt("id"),
            BuildingRowsAbove);

    /// <param name="point">A point on the map's plane, as "x" and "y".</param>
    [Callable]
    public void OnDragMapTo(JsonTree point) =>
        Scroller.SetMapCenterMoveTo(-point.GetFloat("x"), -point.GetFloat("y"), false);

    [Callable]
    public void ScaleTo(float scale) => Scroller.ScaleTo(scale);

    /// <param name="target">Its "key" is a cell's key, for the ground of the cell, or "item_" followed by a cell's key,
    /// for the marker on the cell.</param>
    [Callable]
    public void AddClickRect(JsonTree target)
    {
        var key = target.GetString("key");
        if (!ulong.TryParse(key.Replace("item_", ""), out var cell))
            return;
        WorldController.GetMapGridKXY(cell, out _, out var x, out var y);
        if ((key.StartsWith("item_", StringComparison.Ordinal)
            ? Scroller.ItemAt(x, y)
            : (MapPart?)Scroller.BlockAt(x, y)) is { } part)
            GuideActionManager.ForceAddClickRect(key, part.Object);
    }

    private void ScrollTo(int x, int y, bool withArrow)
    {
        // Coordinates typed by the player may lie between two cells. The map then moves to the left cell.
        x -= (x ^ y) & 1;
        var point = MapMgr.instance.MapItemWorldCoordToLocalPos(x, y);
        Scroller.SetMapCenterMoveTo(-point.X, -point.Y, true);
        HidePointers();
        if (withArrow)
            ShowArrowToPosition(x, y);
    }

    private void OpenUnionBuildingView(string buildId, int x, int y)
    {
        if (buildId == "" || ConfigManager.GetConfig("union_build", buildId) is null)
        {
            UITerritoryBuilding.CloseView();
            return;
        }
        UITerritoryBuilding.Show(buildId, x, y);
        TouchTipHide();
    }
}
