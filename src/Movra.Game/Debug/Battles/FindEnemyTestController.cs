using static Movra.Game.TARGET_CAMP;
using static Movra.Game.TARGET_FILTER_TYPE;

namespace Movra.Game;

/// <summary>
/// Tests how units find targets. Uses two blocks of 9 by 5 units, whose health and other values increase with row and
/// column.
/// </summary>
public class FindEnemyTestController : TestControllerBase
{
    private const int BPlayerWaveDist = 18;
    private const int FORMATION_LENGTH = 9;
    private const int FORMATION_WIDTH = 5;
    private const string aPlayerHeroID = "goblin";
    private const string bPlayerHeroID = "skeleton";

    /// <summary>The sideways offset of each column: first the middle, then alternately left and right.</summary>
    private static readonly int[] s_columnOffsets = [0, -1, 1, -2, 2];

    /// <summary>
    /// The row and column in which each filter should find its unit, counted from 1. Column 0 stands for any column.
    /// </summary>
    private static readonly (TARGET_FILTER_TYPE Filter, int Row, int Column)[] s_expectedTargets =
    [
        (CLOSET, 1, 1), (FARTHEST, 9, 4), (MIN_HP, 1, 1), (MAX_HP, 9, 5), (MIN_MAX_HP, 1, 1), (MAX_MAX_HP, 9, 5),
        (MAX_ATTACK, 9, 5), (MIN_HP_PERCENT, 1, 1), (MAX_HP_PERCENT, 9, 5), (MIN_PHYSICAL_DEFENSE, 1, 1),
        (MAX_PHYSICAL_DEFENSE, 9, 5), (MIN_MAGICAL_DEFENSE, 1, 1), (MAX_MAGICAL_DEFENSE, 9, 5),
        (TREAM_ATTACKER_DIR_MAX_Z, 9, 0),
    ];

    private SceneObject? aPlayerHero;

    /// <summary>Returns the ID of the cell in the middle of the first block's front row.</summary>
    public static int GetAPlayerHeadGrid() => Grid.GetGridID(CellCenter(0, FORMATION_LENGTH - 1));

    /// <summary>Returns the ID of the cell in the middle of the second block's front row.</summary>
    public static int GetBPlayerHeadGrid() => Grid.GetGridID(CellCenter(0, BPlayerWaveDist));

    /// <summary>Returns the positions of a block's units by row and column.</summary>
    public static Vector3[,] GetHeroPosList(SceneObject master, int headGrid)
    {
        var frontCenter = Grid.GetGridCenter(headGrid);
        var forward = GlobalManager.GetCampAttackDirection(master);
        var right = Grid.GetRightDirection() * GlobalManager.GetCampAttackDirFactor(master);
        var positions = new Vector3[FORMATION_LENGTH, FORMATION_WIDTH];
        for (var row = 0; row < FORMATION_LENGTH; row++)
            for (var column = 0; column < FORMATION_WIDTH; column++)
                positions[row, column] = GridManagerBase.SnapToGround(
                    frontCenter + right * (s_columnOffsets[column] * GridManagerBase.GRID_SIZE_X)
                        - forward * (row * GridManagerBase.GRID_SIZE_Z));
        return positions;
    }

    public override IEnumerator Test()
    {
        yield return EnterBatteleState();
        yield return CreateHeros();
        TestFindXobject();
    }

    /// <summary>
    /// Creates both blocks. The first consists of units of side A. In the second, the sides alternate like the squares
    /// of a chessboard.
    /// </summary>
    public IEnumerator CreateHeros()
    {
        aPlayerHero = null;
        foreach (var (side, headGrid) in new[] { (aPlayer, GetAPlayerHeadGrid()), (bPlayer, GetBPlayerHeadGrid()) })
        {
            var positions = GetHeroPosList(side, headGrid);
            for (var index = 0; index < positions.Length; index++)
            {
                var (row, column) = Math.DivRem(index, FORMATION_WIDTH);
                var isA = side == aPlayer || (row % 2 == 0) == (column is 1 or 2);
                yield return CreateHero(
                    isA ? aPlayer : bPlayer, isA ? aPlayerHeroID : bPlayerHeroID, positions[row, column], row + 1,
                    column + 1, index + 1);
            }
        }
    }

    public IEnumerator CreateHero(SceneObject master, string heroID, Vector3 pos, int row, int col, int orderIdx) =>
        CreateUnit(master, master, JsonTree.Create("id", heroID, "wave_monster_factor", new JsonTree()), pos, unit =>
        {
            var store = unit.GetPropController();
            Grid.GetGridXZ(pos, out var x, out var z);
            foreach (var (key, value) in new[] { ("init_x", x), ("init_z", z), ("row", row), ("col", col),
                ("n_cp.max_hp", orderIdx + 1) })
                store.SetInt(key, value);
            store.SetInt("hp", orderIdx, false);
            foreach (var value in new[] { "attack", "physical_defense", "magical_defense" })
            {
                store.SetInt("n_cp." + value, orderIdx);
                store.SetInt("n_cp_grow." + value, 0);
            }
            unit.Name = store.GetString("name") + orderIdx;
            aPlayerHero ??= unit;
        });

    public void TestFindXobject()
    {
        Log.Info("begin test findxobject");
        var battle = GlobalManager.instance.currentBattleState!;
        var nearestEnemyPosition = battle.FindEnemy(aPlayerHero!)!.GetPosition();

        // Distances are measured from the nearest enemy, who stands in the first row.
        for (var i = 0; i < FORMATION_LENGTH; i++)
            Assert(Find(i, i) is { Count: 5 } rowUnits && rowUnits.TrueForAll(unit => Read(unit, "row") == i + 1),
                detail: i);
        for (var i = 0; i < FORMATION_LENGTH - 1; i++)
            Assert(Find(i, i + 1) is { Count: 10 } units
                && units.TrueForAll(unit => Read(unit, "row") - i is 1 or 2), detail: i);

        // A rectangle is symmetrical around its centre cell, so even side lengths are increased by one.
        var pivot = Find(4, 4, num: 1, filter: CLOSET).Single().GetPosition();
        for (var width = 1; width <= FORMATION_WIDTH; width++)
            for (var length = 1; length <= FORMATION_LENGTH; length++)
                Assert(Find(width, length, around: pivot).Count == (width | 1) * (length | 1), detail: (width, length));

        Assert(Find(1, 9, ENEMY) is { Count: 23 } enemies && !enemies.Exists(battle.IsAPlayerHero));
        Assert(Find(1, 9, MY_TREAM) is { Count: 22 } friends && friends.TrueForAll(battle.IsAPlayerHero));
        Assert(Find(1, 9) is { Count: 45 } all && all.Count(battle.IsAPlayerHero) == 22);
        Assert(Find(1, 9, CORPSE).Count == 0);
        foreach (var limit in new[] { 1, 2, 5, 6 })
            Assert(Find(1, 1, num: limit).Count == Math.Min(limit, FORMATION_WIDTH), detail: limit);
        foreach (var (filter, row, column) in s_expectedTargets)
            Assert(Find(1, 9, num: 1, filter: filter) is [var first] && Read(first, "row") == row
                && (column == 0 || Read(first, "col") == column), detail: filter);
        Assert(Find(0, -1, MY_TREAM, includeSelf: true).Count == 67);
        Assert(Find(0, -1, MY_TREAM).Count == 66);
        Log.Info("test findxobject finish");

        static int Read(SceneObject unit, string key) => unit.GetPropController().GetInt(key);

        List<SceneObject> Find(
            int near, int far, TARGET_CAMP camp = ENEMY_AND_SELF_TREAM, int num = 0, TARGET_FILTER_TYPE filter = RANDOM,
            Vector3? around = null, bool includeSelf = false) => ObjectSearcher.FindXObjects(new FindParam
            {
                self = aPlayerHero, attackerCamp = battle.aPlayerCamp, attackerPos = aPlayerHero!.GetPosition(),
                refPos = around ?? nearestEnemyPosition, near = near, far = far, targetCamp = camp, num = num, filter =
                filter,
                includeSelf = includeSelf,
                distanceType = around is null ? FindParam.DISTANCES_TYPE.DIRECTION : FindParam.DISTANCES_TYPE.RECT,
            });
    }
}
