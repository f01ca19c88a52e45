namespace Movra.Game;

/// <summary>Who stands where on the battle grid. Cells that nobody has touched have no record.</summary>
public partial class GridManager : GridManagerBase
{
    private readonly Dictionary<int, GridInfo> m_grids = [];
    private readonly Queue<GridInfo> m_freeGrids = new();

    public static GridManager instance { get; private set; } = null!;

    /// <summary>Empties the grid and binds it to the scene's spawn point, if there is one.</summary>
    public void Reset()
    {
        if (GlobalManager.instance.FindObject(BattleState.MP_SPAWN_POINT) is { } sp)
            Reset(sp);
    }

    public void Reset(SceneObject sp)
    {
        foreach (var info in m_grids.Values)
        {
            info.Reset();
            m_freeGrids.Enqueue(info);
        }
        m_grids.Clear();
        SetRefObject(sp);
    }

    public GridInfo? GetGridInfo(int id, bool createifnotexist = false)
    {
        if (!m_grids.TryGetValue(id, out var info) && createifnotexist)
            m_grids[id] = info = m_freeGrids.TryDequeue(out var free) ? free : new GridInfo();
        return info;
    }

    public GridInfo? GetGridInfo(int x, int z) => GetGridInfo(ComposeGridID(x, z));

    /// <summary>Notes a unit in the cell where it is now.</summary>
    public void SetStandPos(SceneObject unit)
    {
        var id = GetGridID(unit);
        if (id == NotedCell(unit))
            return;
        ClearStandPos(unit);
        GetGridInfo(id, true)!.Add(unit);
        unit.GetPropController().SetInt("grid_id", id);
    }

    public void ClearStandPos(SceneObject unit)
    {
        if (GetGridInfo(NotedCell(unit)) is not { } info)
            return;
        info.Remove(unit);
        unit.GetPropController().SetInt("grid_id", -1);
    }

    /// <summary>Reserves a cell for a unit, whose own cell others may enter from now on.</summary>
    public void SetWantGo(SceneObject unit, int id)
    {
        GetGridInfo(id, true)!.moving_in_master = unit;
        GetGridInfo(NotedCell(unit))?.MarkLeaving(unit);
    }

    public void ClearWantGo(SceneObject unit, int id)
    {
        if (GetGridInfo(id) is { } info && info.moving_in_master == unit)
            info.moving_in_master = null;
    }

    public bool IsGridCanComeIn(SceneObject unit, int id) =>
        GetGridInfo(id)?.CanComeIn(unit) != false && IsGridNavigable(id);

    public bool IsGridCanComeIn(SceneObject unit, int x, int z) => IsGridCanComeIn(unit, ComposeGridID(x, z));

    /// <summary>Who stands in a cell, or else is coming to it.</summary>
    public SceneObject? GetGridHero(XGridPos cell) =>
        GetGridInfo(cell.x, cell.z) is not { } info
            ? null
            : info.standing_master != null ? info.standing_master : info.moving_in_master;

    protected override void OnCreated() => instance = this;

    private static int NotedCell(SceneObject unit) => unit.GetPropController().GetInt("grid_id", -1);
}
