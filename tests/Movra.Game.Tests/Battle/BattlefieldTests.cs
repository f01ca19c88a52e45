/*
 * Covers the rules that decide where units stand and whom they find. The layout, cell id and wave
 * tests call the controllers with small hand-made inputs, while the search and movement tests load
 * a battle and place or move real units on the grid. Expected layouts are written as nine
 * comma-separated slots, in which an empty entry is a free slot.
 */
using System.Numerics;
using static Movra.Game.FindParam.DISTANCES_TYPE;
using static Movra.Game.TARGET_FILTER_TYPE;
namespace Movra.Game.Tests.Battle;

/// <summary>Tests formations, the search for targets, and movement on the battle grid.</summary>
public sealed class BattlefieldTests : BattleTest
{
    private static GridManager Grid => GridManager.instance;

    /// <summary>
    /// Each hero is written as id:row:requested slot. In the first case nobody gets a request
    /// granted, so row 2 fills its slots 1, 2 and 0, and d overflows to slot 3. In the second, a
    /// and b both ask for slot 0; b gets it and a goes to 7. In the third, slot 12 doesn't exist,
    /// so b gets 7.
    /// </summary>
    [Theory]
    [InlineData("a:2:-1 b:2:-1 c:2:-1 d:2:-1", "c,a,b,d,,,,,")]
    [InlineData("a:6:0 b:2:0 c:4:8", "b,,,,,,,a,c")]
    [InlineData("a:2:8 a:2:7 b:9:12", ",a,a,,,,,b,")]
    public void Heroes_get_their_requested_slot_or_the_best_free_one_in_their_row(string heroes, string slots)
    {
        var team = heroes.Split(' ').Select(hero => hero.Split(':')).Select(hero => new HeroInfo
        {
            hero = JsonTree.Create("id", hero[0], "formation_row", int.Parse(hero[1])),
            heroPos = int.Parse(hero[2]),
        }).ToList();
        Assert.Equal(slots,
            string.Join(',', FormationController.Layout(team, new FormationController.FormationJsontreePos[7, 3])));
    }

    [Fact]
    public void A_saved_formation_keeps_its_swaps_and_decides_the_next_layout()
    {
        const FormationController.FormationType Kind = FormationController.FormationType.Mainline;
        GlobalManager.main_actor = ObjectBuilder.CreateEmptyActor(
            ACTOR_LIFE.DONT_DELETE, JsonTree.Create("lord", JsonTree.Create("uidk", "7")));
        // Nothing has been saved yet, so this swap has no hero to move and the formation stays at
        // nine empty slots.
        FormationController.ChangeHeroPos(5, 3, Kind);
        Assert.Equal(",,,,,,,,", string.Join(',', FormationController.GetCustomFormationPos(Kind)!));
        FormationController.SaveCustomFormationPos(["a", null, null, null, null, null, null, null, "b"], Kind);
        // The two numbers aren't indexes into the saved list, which ends at 8. The hero a, saved
        // at index 0, is at index 4 in the layout below, b keeps 8, and c, which isn't in the
        // saved formation, gets a free slot.
        FormationController.ChangeHeroPos(5, 9, Kind);
        List<JsonTree> heroes =
            [.. "a b c".Split(' ').Select(static id => JsonTree.Create("id", id, "formation_row", 2))];
        Assert.Equal(",c,,,a,,,,b", string.Join(',', FormationController.Layout(
            heroes, new FormationController.FormationJsontreePos[7, 3],
            FormationController.GetCustomFormationPos(Kind))));
    }

    /// <summary>
    /// These ids hold z in the upper and x in the lower 16 bits, with negative coordinates stored
    /// one lower. So -1 becomes 0xFFFE, and the cell (-1, -1) gets 0xFFFEFFFE, which is -65538.
    /// Plain packing would give -1 there.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 65536)]
    [InlineData(-1, 0, 65534)]
    [InlineData(-1, -1, -65538)]
    public void Cell_ids_never_equal_the_id_that_means_no_cell(int x, int z, int id)
    {
        GridManagerBase.GetGridXZ(id, out var column, out var row);
        Assert.Equal((id, x, z), (GridManagerBase.ComposeGridID(x, z), column, row));
    }

    [Fact]
    public void Search_respects_the_given_range_order_and_count()
    {
        LoadBattle(CreateHeroes("H1"), CreateHeroes("H1", "H2", "H4", "H21"));
        var searcher = Battle.aPlayerFormation!.GetHero(0)!;
        searcher.SetPositionByGrid(0, 0);
        // The searcher is an H1 too, so the second argument is needed to get the H1 of the other
        // side. From the cell (0, 0), the distances are about 2.2 for H1, 2 for H21, 3 for H2 and
        // 5.4 for H4.
        foreach (var (id, x, z) in new[] { ("H1", 1, 2), ("H21", 0, 2), ("H2", 0, 3), ("H4", -2, 5) })
            Battle.GetHero(id, "2")!.SetPositionByGrid(x, z);

        (FindParam.DISTANCES_TYPE Shape, int Near, int Far, TARGET_FILTER_TYPE Order, int Max, string Found)[] cases =
        [
            (DIRECTION, 0, -1, CLOSET, 3, "H21 H1 H2"),
            (DIRECTION, 0, -1, FARTHEST, 1, "H4"),
            (DIRECTION, 6, 8, CLOSET, 9, "H2 H4"),
            (DIRECTION, 0, 2, MAX_MAX_HP, 9, "H1 H21"),
            (DIRECTION, 0, -1, MIDDLE, 9, "H2"),
            (REAR, 0, 1, CLOSET, 9, "H4"),
            (RECT, 1, 7, CLOSET, 9, "H21 H2"),
        ];
        Assert.Equal(cases.Select(c => c.Found),
            cases.Select(c => string.Join(' ', ObjectSearcher.FindXObjects(new FindParam
            {
                self = searcher,
                attackerCamp = Battle.aPlayerCamp,
                attackerPos = searcher.GetPosition(),
                refPos = searcher.GetPosition(),
                distanceType = c.Shape,
                near = c.Near,
                far = c.Far,
                filter = c.Order,
                num = c.Max,
            }).Select(unit => unit.GetPropController().GetString("id")))));
    }

    [Theory]
    [InlineData(GameValue.Time_Scale_1)]
    [InlineData(GameValue.Time_Scale_3)]
    public void A_unit_stops_at_its_destination_and_keeps_others_out_of_its_cell(float speed)
    {
        LoadBattle(CreateHeroes("H1"), CreateHeroes("H7"));
        Time.Scale = speed;
        // Both teams are made idle first, so that the ordered move isn't mixed with the moves of a
        // fight.
        Battle.aPlayerFormation!.GotoState("Idle");
        Battle.bPlayerFormation!.GotoState("Idle");
        var (unit, other) = (Battle.aPlayerFormation.GetHero(0)!, Battle.bPlayerFormation.GetHero(0)!);
        var (moveController, destination) = (unit.GetMoveController(), Grid.GetGridCenter(1, -5));
        moveController.MoveToFixedPos(destination, 11, false);
        Host.Run(2);
        Assert.True(moveController.IsReachTarget());
        Assert.InRange(Vector3.Distance(destination, unit.GetPosition()), 0, 0.1f);
        moveController.StopMove();
        // After stopping, the cell is closed to the other unit but stays open to the one that
        // stands in it.
        Assert.Equal((true, false), (Grid.IsGridCanComeIn(unit, 1, -5), Grid.IsGridCanComeIn(other, 1, -5)));
    }

    [Fact]
    public void Invalid_entries_of_a_wave_are_skipped()
    {
        // In the first wave, a counts 2 + 3 = 5, while the empty entry, b with the count "many"
        // and c without a count are dropped. The second wave adds one b, which makes six heroes.
        // The entry for wave 4 has no heroes and doesn't count as a wave.
        Files.Add("config/spawn.json", """
            {"s":{"wave_1_dist":4,"wave_1_heros":"a,2,,b,many,a,3,c","wave_2_dist":9,"wave_2_heros":"b,1","wave_4_dist":1}}
            """);
        // The table must be unloaded before Init, or Init could still work with the one loaded
        // earlier.
        ConfigManager.UnloadConfig("spawn");
        SpawnMgr.instance.Init();
        Assert.Equal((2, 6), (SpawnMgr.instance.GetWaveCount("s"), SpawnMgr.instance.GetHeroCount("s")));
        Assert.Equal([new("a", 5), new("b", 1)], SpawnMgr.GetSpawnMonsterIDCountList("s").ToList());
    }
}
