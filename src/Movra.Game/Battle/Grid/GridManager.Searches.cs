namespace Movra.Game;

// Searches for cells to which units can go.
public partial class GridManager
{
    private const int BossExtraRows = 3;
    private const int MaxColumnOffset = 2;

    private static readonly XGridPos[] s_neighbours =
        [new(0, 1), new(1, 1), new(1, 0), new(1, -1), new(0, -1), new(-1, -1), new(-1, 0), new(-1, 1)];

    /// <summary>
    /// Finds the farthest cell to which a unit can advance in its own column and still be <paramref name="distance"/>
    /// rows away from a target.
    /// </summary>
    public FindGridResult FindEmptyGridToGo(SceneObject unit, SceneObject target, int distance)
    {
        var lane = unit.GetPropController().GetInt("init_x");
        if (Math.Abs(lane - GetRefPosGX()) > MaxColumnOffset)
            return FindGridResult.EMPTY;
        var (at, goal) = (GetGridPos(unit.GetPosition()), GetGridPos(target.GetPosition()));
        var step = at.z < goal.z ? 1 : -1;
        for (var k = Math.Max(0,
            Math.Abs(goal.z - at.z) - distance - (IsBoss(unit) || IsBoss(target) ? BossExtraRows : 0)); k >= 0; k--)
        {
            var id = ComposeGridID(lane, at.z + step * k);
            if (!IsGridCanComeIn(unit, id))
                continue;
            var isThere = k == 0 && lane == at.x && SqrDistanceXZ(unit.GetPosition(), GetGridCenterXZ(id)) < 0.01f;
            return new FindGridResult(isThere ? FIND_GRID_RESULT.REACH : FIND_GRID_RESULT.FOUND, id);
        }
        return FindGridResult.EMPTY;

        static bool IsBoss(SceneObject go) => go.GetPropController().GetString("monster_type") == "boss";
    }

    /// <summary>
    /// Returns a neighbouring cell that is free or is being left. If there is none, returns the cell in the next row.
    /// </summary>
    /// <param name="front_to_behind">Whether the search begins in front of the unit instead of behind it.</param>
    /// <param name="rand">Whether the search begins at a random neighbour.</param>
    public int FindEmptyGridNearby(SceneObject unit, int init_x, int init_z, bool front_to_behind, bool rand)
    {
        var ahead = GetDirZFactor(unit) > 0 == front_to_behind ? 1 : -1;
        var first = rand ? GlobalManager.combatRandom.GetRangedInt(0, s_neighbours.Length - 1) : 0;
        for (var i = 0; i < s_neighbours.Length; i++)
        {
            var offset = s_neighbours[(first + i) % s_neighbours.Length];
            var id = ComposeGridID(init_x + offset.x, init_z + ahead * offset.z);
            if (GetGridInfo(id)?.HaveStandMaster(false) != true)
                return id;
        }
        return ComposeGridID(init_x, init_z + 1);
    }

    public int FindEmptyGridNearby(SceneObject unit, bool front_to_behind = true, bool rand = false)
    {
        GetGridXZ(unit, out var x, out var z);
        return FindEmptyGridNearby(unit, x, z, front_to_behind, rand);
    }

    public XGridPos FindEmptyGridNearby2(SceneObject unit, bool front_to_behind, bool rand)
    {
        GetGridXZ(FindEmptyGridNearby(unit, front_to_behind, rand), out var x, out var z);
        return new XGridPos(x, z);
    }

    /// <summary>
    /// Returns the cell <paramref name="d"/> rows in front of a unit, or the farthest one there that is still in the
    /// field; -1 if there is none.
    /// </summary>
    public int GetFrontGrid(SceneObject unit, int d) => GetGridAhead(unit, d, GetDirZFactor(unit));

    /// <summary>
    /// Returns the cell <paramref name="d"/> rows behind a unit, or the farthest one there that is still in the field;
    /// -1 if there is none.
    /// </summary>
    public int GetRearGrid(SceneObject unit, int d) => GetGridAhead(unit, d, -GetDirZFactor(unit));

    public XGridPos? GetGridByZDistance(XGridPos cell, int d, int dir_factor)
    {
        for (; d > 0; d--)
            if (IsGridNavigable(cell.x, cell.z + dir_factor * d))
                return cell with { z = cell.z + dir_factor * d };
        return null;
    }

    /// <summary>Returns the centres of random cells in a block that extends forward or back from a point.</summary>
    public List<Vector3> GetRandomPoints(Vector3 basePos, bool positive, int grid_width, int grid_length, int count)
    {
        GetGridXZ(basePos, out var x, out var z);
        return
        [
            .. XUtil.RandomSelectDefinite(grid_width * grid_length, count)
                .Select(i =>
                    GetGridCenter(x - grid_width / 2 + i % grid_width, z + (positive ? 1 : -1) * (i / grid_width))),
        ];
    }

    private int GetGridAhead(SceneObject unit, int d, int direction) =>
        d < 0 ? GetGridID(unit)
        : GetGridByZDistance(GetGridPos(unit.GetPosition()), d, direction) is { } cell
            ? ComposeGridID(cell.x, cell.z)
            : -1;
}
