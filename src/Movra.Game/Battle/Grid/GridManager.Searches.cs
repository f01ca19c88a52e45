namespace Movra.Game;

// Searches for cells to which units can go.
public partial class GridManager
{
    private const int BossExtraRows = 3;
    private const int MaxColumnOffset = 2;

    private static readonly XGridPos[] s_neighbourOffsets =
        [new(0, 1), new(1, 1), new(1, 0), new(1, -1), new(0, -1), new(-1, -1), new(-1, 0), new(-1, 1)];

    /// <summary>
    /// Finds the farthest cell to which a unit can advance in its starting column while it keeps
    /// <paramref name="distance"/> rows away from a target, or three rows more if either of them is a boss.
    /// </summary>
    public FindGridResult FindEmptyGridToGo(SceneObject unit, SceneObject target, int distance)
    {
        var column = unit.GetPropController().GetInt("init_x");
        if (Math.Abs(column - GetRefPosGX()) > MaxColumnOffset)
            return FindGridResult.EMPTY;
        var (unitCell, targetCell) = (GetGridPos(unit.GetPosition()), GetGridPos(target.GetPosition()));
        var step = unitCell.z < targetCell.z ? 1 : -1;
        for (var rows = Math.Max(0,
            Math.Abs(targetCell.z - unitCell.z) - distance - (IsBoss(unit) || IsBoss(target)
                ? BossExtraRows : 0)); rows >= 0; rows--)
        {
            var id = ComposeGridID(column, unitCell.z + step * rows);
            if (!IsGridCanComeIn(unit, id))
                continue;
            var hasArrived = rows == 0 && column == unitCell.x
                && SqrDistanceXZ(unit.GetPosition(), GetGridCenterXZ(id)) < 0.01f;
            return new FindGridResult(hasArrived ? FIND_GRID_RESULT.REACH : FIND_GRID_RESULT.FOUND, id);
        }
        return FindGridResult.EMPTY;

        static bool IsBoss(SceneObject go) => go.GetPropController().GetString("monster_type") == "boss";
    }

    /// <summary>
    /// Returns a cell next to the given one that is free or is being vacated. If there is none, returns the neighbour
    /// in the next higher row.
    /// </summary>
    /// <param name="front_to_behind">Whether the search begins in front of the unit instead of behind it.</param>
    /// <param name="rand">Whether the search begins at a random neighbour.</param>
    public int FindEmptyGridNearby(SceneObject unit, int init_x, int init_z, bool front_to_behind, bool rand)
    {
        var direction = GetDirZFactor(unit) > 0 == front_to_behind ? 1 : -1;
        var first = rand ? GlobalManager.combatRandom.GetRangedInt(0, s_neighbourOffsets.Length - 1) : 0;
        for (var i = 0; i < s_neighbourOffsets.Length; i++)
        {
            var offset = s_neighbourOffsets[(first + i) % s_neighbourOffsets.Length];
            var id = ComposeGridID(init_x + offset.x, init_z + direction * offset.z);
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

    /// <summary>Like <see cref="FindEmptyGridNearby(SceneObject, bool, bool)"/>, but returns column and row.</summary>
    public XGridPos FindEmptyGridNearby2(SceneObject unit, bool front_to_behind, bool rand)
    {
        GetGridXZ(FindEmptyGridNearby(unit, front_to_behind, rand), out var x, out var z);
        return new XGridPos(x, z);
    }

    /// <summary>
    /// Returns the cell <paramref name="rows"/> rows in front of a unit, or the farthest cell in front of it that is
    /// still on the battlefield; -1 if there is none.
    /// </summary>
    public int GetFrontGrid(SceneObject unit, int rows) => GetGridAhead(unit, rows, GetDirZFactor(unit));

    /// <summary>
    /// Returns the cell <paramref name="rows"/> rows behind a unit, or the farthest cell behind it that is still on the
    /// battlefield; -1 if there is none.
    /// </summary>
    public int GetRearGrid(SceneObject unit, int rows) => GetGridAhead(unit, rows, -GetDirZFactor(unit));

    /// <summary>
    /// Returns the farthest cell on the battlefield that is up to the given number of rows away; null if there is none.
    /// </summary>
    public XGridPos? GetGridByZDistance(XGridPos cell, int rows, int dir_factor)
    {
        for (; rows > 0; rows--)
            if (IsGridNavigable(cell.x, cell.z + dir_factor * rows))
                return cell with { z = cell.z + dir_factor * rows };
        return null;
    }

    /// <summary>Returns the centres of random cells in a block that extends forward or back from a point.</summary>
    public List<Vector3> GetRandomPoints(Vector3 basePos, bool isForward, int grid_width, int grid_length, int count)
    {
        GetGridXZ(basePos, out var x, out var z);
        return
        [
            .. XUtil.RandomSelectDefinite(grid_width * grid_length, count)
                .Select(i =>
                    GetGridCenter(x - grid_width / 2 + i % grid_width, z + (isForward ? 1 : -1) * (i / grid_width))),
        ];
    }

    private int GetGridAhead(SceneObject unit, int rows, int direction) =>
        rows < 0 ? GetGridID(unit)
        : GetGridByZDistance(GetGridPos(unit.GetPosition()), rows, direction) is { } cell
            ? ComposeGridID(cell.x, cell.z)
            : -1;
}
