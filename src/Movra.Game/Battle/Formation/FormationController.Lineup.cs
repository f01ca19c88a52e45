namespace Movra.Game;

// Who stands where: nine slots on a grid of seven rows by three columns (middle, right, left).
public partial class FormationController
{
    public const float x_span = GridManagerBase.GRID_SIZE_X;
    public const float z_span = GridManagerBase.GRID_SIZE_Z;
    public const int FORMATION_LENGTH = 7;
    public const int Columns = 3;

    private const int Slots = 9;

    /// <summary>The cell of each slot, as row times three plus column.</summary>
    public static readonly IReadOnlyList<int> TeamPos = [5, 3, 4, 11, 9, 10, 17, 15, 16];

    public static (int Row, int Column) DupPos_to_BattlePos(int slot) => Math.DivRem(TeamPos[slot], Columns);

    public static void Lineup(SceneObject side, bool isHead, SceneObject spawnPoint, List<SceneObject?> units) =>
        Lineup(side, HeadGrid(side, isHead, spawnPoint), units);

    /// <summary>Sorts units and puts them on their slots. Those for whom none is left stay where they are.</summary>
    public static void Lineup(SceneObject side, int headGrid, List<SceneObject?> units)
    {
        var cells = new FormationPos[FORMATION_LENGTH, Columns];
        Layout(units, cells);
        Place(cells, headGrid, GridManager.instance.GetForwardDirection(side));
    }

    /// <summary>Fills a grid anew.</summary>
    /// <returns>The id in each slot; null where it is free.</returns>
    public static string?[] Layout(List<SceneObject?> units, FormationPos[,] cells)
    {
        SortHeros(units);
        Renew(cells);
        var team = units.Where(static unit => unit != null).ToList();
        return Assign(
            team.ConvertAll(static unit => PropsOf(unit!)), i => PropsOf(team[i]!).GetInt("hero_pos"),
            (i, slot) => At(cells, slot).AddObject(team[i]!));
    }

    /// <summary>From front to back, then the dead.</summary>
    public static void SortHeros(List<SceneObject?> units) =>
        units.StableSort(static (a, b) => Order(a).CompareTo(Order(b)));

    protected static void Renew<T>(T[,] cells) where T : new()
    {
        for (var row = 0; row < FORMATION_LENGTH; row++)
            for (var column = 0; column < Columns; column++)
                cells[row, column] = new T();
    }

    protected static void Place(FormationPos[,] cells, int headGrid, Vector3 forward)
    {
        var grid = GridManager.instance;
        var head = grid.GetGridCenter(headGrid);
        ReadOnlySpan<int> across = [0, 1, -1];
        for (var row = 0; row < FORMATION_LENGTH; row++)
            for (var column = 0; column < Columns; column++)
                foreach (var unit in cells[row, column].gos)
                {
                    var place = head + grid.GetRightDirection() * (across[column] * x_span) - forward * (row * z_span);
                    unit.SetPosition(row == 0 ? place : GridManagerBase.OnGround(place));
                    unit.SetForward(forward);
                    var cell = CellOf(unit);
                    unit.GetPropController().SetInt("init_x", cell.x);
                    unit.GetPropController().SetInt("init_z", cell.z);
                }
    }

    private static int HeadGrid(SceneObject side, bool isHead, SceneObject spawnPoint)
    {
        var cell = CellOf(spawnPoint);
        return GridManagerBase.ComposeGridID(
            cell.x, cell.z + (isHead ? 0 : (FORMATION_LENGTH - 1) * GlobalManager.GetCampAttackDirFactor(side)));
    }

    /// <summary>
    /// Gives each hero the slot that he wants, or else the best free one. Wishes don't count where an id repeats.
    /// </summary>
    private static string?[] Assign(List<JsonTree> heroes, Func<int, int> wishOf, Action<int, int> place)
    {
        var ids = new string?[Slots];
        var isPlaced = new bool[heroes.Count];
        if (heroes.DistinctBy(static hero => hero.GetString("id")).Count() == heroes.Count)
            for (var i = 0; i < heroes.Count; i++)
                if (wishOf(i) is >= 0 and < Slots and var slot && ids[slot] is null)
                    Take(i, slot);
        for (var i = 0; i < heroes.Count; i++)
            if (!isPlaced[i] && FreeSlot(heroes[i], ids) is { } slot)
                Take(i, slot);
        return ids;

        void Take(int i, int slot)
        {
            ids[slot] = heroes[i].GetString("id");
            isPlaced[i] = true;
            place(i, slot);
        }
    }

    private static int? FreeSlot(JsonTree hero, string?[] ids)
    {
        foreach (var slot in TeamRule.SlotsFor(hero.GetInt("formation_row")))
            if (ids[slot] is null)
                return slot;
        return null;
    }

    private static T At<T>(T[,] cells, int slot) => cells[TeamPos[slot] / Columns, TeamPos[slot] % Columns];

    private static int Order(SceneObject? unit) => unit.IsNullOrDead() ? int.MaxValue : Order(PropsOf(unit!));

    private static int Order(JsonTree hero) => hero.GetInt("formation_row") * 1000 + hero.GetInt("formation_col");

    /// <summary>The units in one cell of a line-up.</summary>
    public sealed class FormationPos
    {
        public List<SceneObject> gos { get; } = [];

        public void AddObject(SceneObject unit) => gos.Add(unit);

        public void Clear() => gos.Clear();
    }
}
