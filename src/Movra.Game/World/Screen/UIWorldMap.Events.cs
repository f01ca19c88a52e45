namespace Movra.Game;

// Methods that the world controller and other screens call by name.
public sealed partial class UIWorldMap
{
    /// <param name="target">The cell's "x" and "y", and optionally "isShowArrowToPos" and "buildId", the alliance
    /// building to place there.</param>
    [Callable]
    public void OnScrollTo(JsonTree target)
    {
        var (x, y) = (target.GetInt("x"), target.GetInt("y"));
        if (x >= 1 && y >= 1)
            ScrollTo(x, y, target.GetBool("isShowArrowToPos", true));
        else
            (x, y) = GetCurPos();
        OpenUnionBuildingView(target.GetString("buildId"), x, y);
    }

    [Callable]
    public void ShowArrow(JsonTree position) => ShowArrowToPosition(position.GetInt("posx"), position.GetInt("posy"));

    /// <summary>Called when the server has sent cells. Updates the ground and the objects in view.</summary>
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
        // For a gathering task, moves to the nearest field with the resource, unless the player has already moved the
        // map.
        if ((Scroller.centerX, Scroller.centerY) != m_initialCell || FindTaskField() is not { } field)
            return;
        ScrollTo(field.GetInt("x"), field.GetInt("y"), true);
        UIMgr.instance.OnEvent(UISearchResPanel.Screen, nameof(UISearchResPanel.SelectTaskLevel));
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

    /// <summary>Plays the effect for a castle or lair that has appeared on a cell or disappeared.</summary>
    [Callable]
    public void Transfer(JsonTree position) =>
        Scroller.ShowTransferAnimation(position.GetInt("x"), position.GetInt("y"));

    [Callable]
    public void ShowBuildRect(JsonTree building) =>
        Scroller.ShowBuildRect(building.GetInt("x"), building.GetInt("y"), (MAP_TP)building.GetInt("type"),
            (ResType)building.GetInt("id"),
            BuildingRowOffset);

    /// <param name="point">The map point to show in the middle, as "x" and "y".</param>
    [Callable]
    public void OnDragMapTo(JsonTree point) =>
        Scroller.SetMapCenterMoveTo(-point.GetFloat("x"), -point.GetFloat("y"), false);

    [Callable]
    public void ScaleTo(float scale) => Scroller.ScaleTo(scale);

    /// <summary>Registers the ground of a cell, or the object on it, so that the tutorial can point to it.</summary>
    /// <param name="target">The "key" under which the tutorial finds the object: a cell's key for the ground of the
    /// cell, or "item_" and a cell's key for the object that stands on it.</param>
    [Callable]
    public void AddClickRect(JsonTree target)
    {
        var key = target.GetString("key");
        if (!ulong.TryParse(key.Replace("item_", ""), out var cellKey))
            return;
        WorldController.GetMapGridKXY(cellKey, out _, out var x, out var y);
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
