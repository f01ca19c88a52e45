namespace Movra.Game;

/// <summary>
/// Keeps track of which units stand in which cells of the battle grid. Cells that were never used have no <see
/// cref="GridInfo"/>.
/// </summary>
public partial class GridManager : GridManagerBase
{
    private readonly Dictionary<int, GridInfo> m_grids = [];
    private readonly Queue<GridInfo> m_freeGrids = new();

    public static GridManager instance { get; private set; } = null!;

    /// <summary>Empties the grid and binds it to the scene's spawn point. Does nothing if the scene has none.</summary>
    public void Reset()
    {
        if (GlobalManager.instance.FindObject(BattleState.MP_SPAWN_POINT) is { } spawnPoint)
            Reset(spawnPoint);
    }

    public void Reset(SceneObject spawnPoint)
    {
        foreach (var info in m_grids.Values)
        {
            info.Reset();
            m_freeGrids.Enqueue(info);
        }
        m_grids.Clear();
        SetRefObject(spawnPoint);
    }

    public GridInfo? GetGridInfo(int id, bool createifnotexist = false)
    {
        if (!m_grids.TryGetValue(id, out var info) && createifnotexist)
            m_grids[id] = info = m_freeGrids.TryDequeue(out var free) ? free : new GridInfo();
        return info;
    }

    public GridInfo? GetGridInfo(int x, int z) => GetGridInfo(ComposeGridID(x, z));

    /// <summary>Registers a unit in the cell at its current position.</summary>
    public void SetStandPos(SceneObject unit)
    {
        var id = GetGridID(unit);
        if (id == GetRegisteredCell(unit))
            return;
        ClearStandPos(unit);
        GetGridInfo(id, true)!.Add(unit);
        unit.GetPropController().SetInt("grid_id", id);
    }

    public void ClearStandPos(SceneObject unit)
    {
        if (GetGridInfo(GetRegisteredCell(unit)) is not { } info)
            return;
        info.Remove(unit);
        unit.GetPropController().SetInt("grid_id", -1);
    }

    /// <summary>
    /// Reserves a cell for a unit, and allows other units to enter the cell that this unit is leaving.
    /// </summary>
    public void SetWantGo(SceneObject unit, int id)
    {
        GetGridInfo(id, true)!.moving_in_master = unit;
        GetGridInfo(GetRegisteredCell(unit))?.MarkLeaving(unit);
    }

    /// <summary>Cancels a unit's reservation of a cell.</summary>
    public void ClearWantGo(SceneObject unit, int id)
    {
        if (GetGridInfo(id) is { } info && info.moving_in_master == unit)
            info.moving_in_master = null;
    }

    /// <summary>Whether a cell is on the battlefield and a unit may enter it.</summary>
    public bool IsGridCanComeIn(SceneObject unit, int id) =>
        GetGridInfo(id)?.CanComeIn(unit) != false && IsGridNavigable(id);

    public bool IsGridCanComeIn(SceneObject unit, int x, int z) => IsGridCanComeIn(unit, ComposeGridID(x, z));

    /// <summary>Returns the unit that stands in a cell, or otherwise the unit that has reserved it.</summary>
    public SceneObject? GetGridHero(XGridPos cell) =>
        GetGridInfo(cell.x, cell.z) is not { } info
            ? null
            : info.standing_master != null ? info.standing_master : info.moving_in_master;

    protected override void OnCreated() => instance = this;

    private static int GetRegisteredCell(SceneObject unit) => unit.GetPropController().GetInt("grid_id", -1);
}
