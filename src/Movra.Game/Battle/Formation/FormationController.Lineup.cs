namespace Movra.Game;

// Places the units of a team. A team has nine slots on a grid of seven rows by three columns (middle, right, left).
public partial class FormationController
{
    public const float x_span = GridManagerBase.GRID_SIZE_X;
    public const float z_span = GridManagerBase.GRID_SIZE_Z;
    public const int FORMATION_LENGTH = 7;
    public const int Columns = 3;

    private const int SlotCount = 9;

    /// <summary>The cell of each slot, encoded as row * 3 + column.</summary>
    public static readonly IReadOnlyList<int> TeamPos = [5, 3, 4, 11, 9, 10, 17, 15, 16];

    /// <summary>Returns the cell of a slot.</summary>
    public static (int Row, int Column) DupPos_to_BattlePos(int slot) => Math.DivRem(TeamPos[slot], Columns);

    public static void Lineup(SceneObject side, bool isSpawnPointFront, SceneObject spawnPoint,
        List<SceneObject?> units) =>
            Lineup(side, GetFrontCellId(side, isSpawnPointFront, spawnPoint), units);

    /// <summary>
    /// Sorts the units and moves each to its slot. Units for which no slot is left stay where they are.
    /// </summary>
    public static void Lineup(SceneObject side, int frontCellId, List<SceneObject?> units)
    {
        var cells = new FormationPos[FORMATION_LENGTH, Columns];
        Layout(units, cells);
        PlaceUnits(cells, frontCellId, GridManager.instance.GetForwardDirection(side));
    }

    /// <summary>Assigns the units to slots and fills the given grid with them, replacing its contents.</summary>
    /// <returns>The id of the unit in each slot; null for a free slot.</returns>
    public static string?[] Layout(List<SceneObject?> units, FormationPos[,] cells)
    {
        SortHeros(units);
        ResetCells(cells);
        var team = units.Where(static unit => unit != null).ToList();
        return AssignSlots(
            team.ConvertAll(static unit => PropsOf(unit!)), i => PropsOf(team[i]!).GetInt("hero_pos"),
            (i, slot) => CellAt(cells, slot).AddObject(team[i]!));
    }

    /// <summary>Sorts units from front to back, with the dead at the end.</summary>
    public static void SortHeros(List<SceneObject?> units) =>
        units.StableSort(static (a, b) => SortKey(a).CompareTo(SortKey(b)));

    protected static void ResetCells<T>(T[,] cells) where T : new()
    {
        for (var row = 0; row < FORMATION_LENGTH; row++)
            for (var column = 0; column < Columns; column++)
                cells[row, column] = new T();
    }

    protected static void PlaceUnits(FormationPos[,] cells, int frontCellId, Vector3 forward)
    {
        var grid = GridManager.instance;
        var frontPosition = grid.GetGridCenter(frontCellId);
        ReadOnlySpan<int> columnOffsets = [0, 1, -1];
        for (var row = 0; row < FORMATION_LENGTH; row++)
            for (var column = 0; column < Columns; column++)
                foreach (var unit in cells[row, column].gos)
                {
                    var position =
                        frontPosition + grid.GetRightDirection() * (columnOffsets[column] * x_span)
                        - forward * (row * z_span);
                    unit.SetPosition(row == 0 ? position : GridManagerBase.SnapToGround(position));
                    unit.SetForward(forward);
                    var cell = CellOf(unit);
                    unit.GetPropController().SetInt("init_x", cell.x);
                    unit.GetPropController().SetInt("init_z", cell.z);
                }
    }

    private static int GetFrontCellId(SceneObject side, bool isSpawnPointFront, SceneObject spawnPoint)
    {
        var cell = CellOf(spawnPoint);
        return GridManagerBase.ComposeGridID(
            cell.x, cell.z + (isSpawnPointFront
                ? 0 : (FORMATION_LENGTH - 1) * GlobalManager.GetCampAttackDirFactor(side)));
    }

    /// <summary>
    /// Gives each hero the slot that he requests, if it is free, or else the best free slot for his row. If two heroes
    /// have the same id, ignores all requests.
    /// </summary>
    private static string?[] AssignSlots(List<JsonTree> heroes, Func<int, int> requestedSlotOf, Action<int,
        int> onAssigned)
    {
        var ids = new string?[SlotCount];
        var isPlaced = new bool[heroes.Count];
        if (heroes.DistinctBy(static hero => hero.GetString("id")).Count() == heroes.Count)
            for (var i = 0; i < heroes.Count; i++)
                if (requestedSlotOf(i) is >= 0 and < SlotCount and var slot && ids[slot] is null)
                    AssignSlot(i, slot);
        for (var i = 0; i < heroes.Count; i++)
            if (!isPlaced[i] && FindFreeSlot(heroes[i], ids) is { } slot)
                AssignSlot(i, slot);
        return ids;

        void AssignSlot(int i, int slot)
        {
            ids[slot] = heroes[i].GetString("id");
            isPlaced[i] = true;
            onAssigned(i, slot);
        }
    }

    private static int? FindFreeSlot(JsonTree hero, string?[] ids)
    {
        foreach (var slot in TeamRule.SlotsFor(hero.GetInt("formation_row")))
            if (ids[slot] is null)
                return slot;
        return null;
    }

    private static T CellAt<T>(T[,] cells, int slot) => cells[TeamPos[slot] / Columns, TeamPos[slot] % Columns];

    private static int SortKey(SceneObject? unit) => unit.IsNullOrDead() ? int.MaxValue : SortKey(PropsOf(unit!));

    private static int SortKey(JsonTree hero) => hero.GetInt("formation_row") * 1000 + hero.GetInt("formation_col");

    /// <summary>The units in one cell of a formation.</summary>
    public sealed class FormationPos
    {
        public List<SceneObject> gos { get; } = [];

        public void AddObject(SceneObject unit) => gos.Add(unit);

        public void Clear() => gos.Clear();
    }
}
