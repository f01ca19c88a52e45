/*
 * Feeds hand-written server messages to a client-side player and checks what its world model then
 * answers about terrain, territory, sites, marches and relocations. The constructor builds the
 * player from a small JSON document. Most tests then send cells through PushCells, or other
 * messages through Push, which hands the parsed body to the player's ZubMsgDispatch, and query
 * World or Map directly afterwards. Cell and Flag write the JSON of single cells. The map choice
 * lives in static fields of GlobalManager, so it outlasts a test, and Dispose sets the ancient
 * flag and the map number back.
 */
using System.Numerics;

namespace Movra.Game.Tests.World;

/// <summary>Tests the packed maps, and how the client handles cells and marches from the server.</summary>
public sealed class MapModelTests : GameTest
{
    // An inland cell of the first island.
    private const int X = 360, Y = 210;

    private readonly SceneObject _player;

    public MapModelTests()
    {
        (GlobalManager.IS_NEW_MAP, GlobalManager.MAP_ID) = (true, 1);
        // Kingdom 1 and alliance 7 matter below: cells are pushed for kingdom 1, and flags with
        // gid 7 count as the player's own territory.
        _player = CreatePlayer(JsonTree.Parse("""{"k":1,"x":360,"y":210,"lord":{"k":1},"group":{"gid":"7"}}""")!);
        Host.Run(0.2f);
    }

    private WorldController World => _player.GetWorldController();

    private static MapMgr Map => MapMgr.instance;

    /// <summary>
    /// Rows are 64 units apart, so a y of -32 is 0.5 rows down and goes to row 0, while -96 is 1.5
    /// rows down and goes to row 2. In each expected cell, x and y are both even or both odd.
    /// </summary>
    [Theory]
    [InlineData(127, -64, 1, 1)]
    [InlineData(381, -64, 3, 1)]
    [InlineData(0, -32, 0, 0)]
    [InlineData(0, -96, 0, 2)]
    public void A_point_belongs_to_the_nearest_cell_and_ties_go_to_even_ones(float px, float py, int x, int y)
    {
        Map.LocalPosToMapItemCoord(new Vector2(px, py), out var foundX, out var foundY);
        Assert.Equal((x, y), (foundX, foundY));
    }

    [Theory]
    [InlineData(true, 1, false, "kelda_wonder_coordinate")]
    [InlineData(true, 2, false, "kelda_wonder_coordinate")]
    [InlineData(true, 1, true, "ancient_wonder_coordinate")]
    [InlineData(false, 1, false, "kelda_wonder_coordinate")]
    public void Every_map_has_wonders_on_their_terrain_and_a_sprite_for_each_tile(bool isNew, int variant,
        bool isAncient, string table)
    {
        (GlobalManager.IS_NEW_MAP, GlobalManager.MAP_ID, GlobalManager.IS_ANCIENT) = (isNew, variant, isAncient);
        // The tables and the map must belong to the same world, so the world is switched before
        // either is read.
        WorldController.ChangeAncientWorldOrNormalWorld(isAncient);
        foreach (var wonder in ConfigManager.Table(table).Values.Cast<JsonTree>())
            Assert.Equal(wonder.GetInt("type") == (int)WonderType.CheckPoint
                ? EnumKingdom.TITLE_BRIDGE
                : EnumKingdom.TITLE_WONDER_LAND,
                Map.GetTileProperty(wonder.GetInt("pos.x"), wonder.GetInt("pos.y"), "type"));

        // A set keeps each tile once, although thousands of cells share the same few sprites.
        var tiles = Enumerable.Range(1, 12).Select(id => Map.GetTileIdByBuildType(MAP_TP.RES, id))
            .Concat(Enumerable.Range(1, 99).Select(WorldController.GetCastleTileID)).ToHashSet();
        // Cells exist only where x and y are both even or both odd. Row 3, for example, starts at
        // x = 1 and goes on with 3 and 5, which is why x runs up to twice mapW.
        for (var y = 0; y < Map.mapH; y++)
            for (var x = y & 1; x < 2 * Map.mapW; x += 2)
                tiles.UnionWith([Map.GetTileID(0, x, y), Map.GetTileID(1, x, y)]);
        Assert.DoesNotContain(tiles, tile => !Engine.Assets.AssetStore.Current.HasSprite($"{tile}"));
        // The column 2 * mapW is the first one beyond the right edge, where the tile is 0.
        Assert.Equal(0, Map.GetTileID(0, 2 * Map.mapW, 10));
    }

    [Fact]
    public void Invalid_cells_count_as_unknown_and_other_kingdoms_are_ignored()
    {
        // The first three cells have a type or an id that the client can't resolve, and each
        // becomes type 99. The cell at X + 6 comes twice in one message, and the later entry wins.
        // The one at X + 8 isn't stored, hence the null below.
        PushCells(Cell(X, Y, 42), Cell(X + 2, Y, 3, """{"id":"13"}"""), Cell(X + 4, Y, 6, """{"id":"nowhere"}"""),
            Cell(X + 6, Y, 1),
            Cell(X + 6, Y, 3, """{"id":"12"}"""), Cell(X + 8, Y, 5, """{"id":"lair9_1","eT":1}"""),
            Flag(X, Y + 4, "7", 1));
        PushCells("""{"k":2,"x":2,"y":2,"tp":1}""");

        Assert.Equal([99, 99, 99, 3, null],
            Enumerable.Range(0, 5).Select(i => World.GetMapGridData(1, X + 2 * i, Y)?.GetInt("tp")));
        // The flag stands at (X, Y + 4), so this is a neighbouring cell inside its territory.
        Assert.True(World.CheckGirdIsUnion(1, X + 1, Y + 5));
    }

    [Fact]
    public void The_earliest_flag_owns_a_cell_and_the_next_takes_over()
    {
        // All three flags cover (X + 1, Y + 1). The one with the highest setTime is pushed first,
        // so the order of arrival can't produce the expected owner: 50 wins, and after its removal
        // 70 wins over 100.
        PushCells(Flag(X, Y, "late", 100), Flag(X + 2, Y, "early", 50), Flag(X + 1, Y + 1, "middle", 70));
        Assert.Equal("early", World.GetGirdTerritoryInfo(1, X + 1, Y + 1)!.gid);
        World.RemoveFlag(1, X + 2, Y, 1);
        Assert.Equal("middle", World.GetGirdTerritoryInfo(1, X + 1, Y + 1)!.gid);
        // Neither of the two remaining flags reaches this cell.
        Assert.Null(World.GetGirdTerritoryInfo(1, X + 4, Y));
    }

    /// <summary>
    /// The offsets are counted from the player's own flag. UB9 has to touch the territory from
    /// outside: (3, 3) fits, (6, 0) is too far away and (1, 1) lies inside. UB3 is the opposite and
    /// has to stand inside, so the results for (1, 1) and (3, 3) are swapped.
    /// </summary>
    [Theory]
    [InlineData("UB9", 3, 3, BuildError.Normal)]
    [InlineData("UB9", 6, 0, BuildError.NeedConnection)]
    [InlineData("UB9", 1, 1, BuildError.InOtherTerritory)]
    [InlineData("UB9", 0, 0, BuildError.NotEmpty)]
    [InlineData("UB1", 6, 0, BuildError.HasOtherBuild)]
    [InlineData("UB3", 1, 1, BuildError.Normal)]
    [InlineData("UB3", 3, 3, BuildError.NeedTerritory)]
    public void An_alliance_building_needs_a_suitable_site(string building, int dx, int dy, BuildError expected)
    {
        // Goes down the column in steps of two rows, which keeps x and y both even, until the
        // terrain around has type 0. Otherwise the terrain could decide the result instead of the
        // flag.
        var (x, y) = Enumerable.Range(0, 200).Select(i => (X, Y: Y + 2 * i))
            .First(position =>
                MapCells.Square(position.X, position.Y, 3)
                    .All(cell => Map.GetTileProperty(cell.X, cell.Y, "type") == 0));
        PushCells(Flag(x, y, "7", 1));
        Assert.Equal(expected, World.CheckBuild(x + dx, y + dy, ConfigManager.Row("union_build", building)));
    }

    [Fact]
    public void A_closed_checkpoint_bars_the_island_behind_it_but_not_itself()
    {
        // Status 0 closes a checkpoint. (322, 308) is the checkpoint itself and stays reachable,
        // while (354, 518) lies on the closed island 7.
        World.SetWonderInfo(
            JsonTree.Parse("""{"list":[{"wonderId":"502","status":0},{"wonderId":"507","status":0}]}""")!);
        Assert.Equal([7], World.closeIsland);
        Assert.True(World.CheckCanMarch(322, 308, MARCH_TP.MARCH_TP_WONDER));
        Assert.False(World.CheckCanMarch(354, 518, MARCH_TP.MARCH_TP_WONDER));
        Assert.Equal((322, 308), World.GetBlockCheckPoint(X, Y, 354, 518));
    }

    [Fact]
    public void Searching_again_finds_the_next_free_field_and_then_starts_over()
    {
        // The fields are pushed out of order, but the search returns them by position: 2, 4, 6.
        // Field 8 gets a uid, which marks it as taken, so the fourth search returns to 2.
        PushCells([.. new[] { 6, 2, 4, 8 }.Select(x => Cell(x, 0, 3, """{"id":"1"}"""))]);
        World.GetMapGridData(1, 8, 0)!["uid"] = "5_1";
        Assert.Equal([2, 4, 6, 2],
            Enumerable.Range(0, 4).Select(_ => World.GetSearchResPosLocal(3, 1, 1)!.GetInt("pos.x")));
    }

    /// <summary>
    /// The route takes 30 seconds. A step in y takes half as long as one in x, so the 20 columns
    /// last until 1020 and the 20 rows until 1030. At 1025 the army is thus at (20, 10), and 5
    /// early seconds bring it to the end. On the way back, 5 seconds after the start give the same
    /// point. The repeated point (20, 0) adds a leg without length, which must not disturb the
    /// result.
    /// </summary>
    [Theory]
    [InlineData(1, 1000, 0, 0, 0)]
    [InlineData(1, 1020, 0, 20, 0)]
    [InlineData(1, 1025, 0, 20, 10)]
    [InlineData(1, 1025, 5, 20, 20)]
    [InlineData(1, 9999, 0, 20, 20)]
    [InlineData(2, 1005, 0, 20, 10)]
    public void The_time_determines_where_an_army_is(int direction, int now, int earlySeconds, int x, int y)
    {
        var route = new MarchRoute(JsonTree.Parse($$"""
            {"to":{{direction}},"startTime":1000,"endTime":1030,"posPath":[{"x":0,"y":0},{"x":20,"y":0},{"x":20,"y":0},{"x":20,"y":20}]}
            """)!);
        Assert.Equal(Map.MapItemWorldCoordToLocalPos(x, y), route.GetPosition(now, earlySeconds).Point);
    }

    [Fact]
    public void An_attack_that_turns_back_while_the_map_is_closed_ends_the_alarm()
    {
        // Puts the march straight into the list, as if it had been seen while the map was open.
        // With the map closed, a push updates known marches but doesn't add "unseen".
        World.marchInfoList["seen"] = JsonTree.Parse(March("seen", 1))!;
        Push(ZubMsgNo.ACK_MAP_MARCH_SYNC, $$"""{"marchInfo":[{{March("unseen", 1)}}]}""");
        Assert.Equal(["seen"], World.marchInfoList.GetKeys());
        Assert.True(World.GetMarchInfoTargetToSelf(out _));

        Push(ZubMsgNo.ACK_MAP_MARCH_SYNC, $$"""{"marchInfo":[{{March("seen", 2)}}]}""");
        Assert.False(World.GetMarchInfoTargetToSelf(out _));

        // The march ends at the player's own castle, which makes it a threat, and its end time
        // never passes during the test.
        static string March(string id, int to) =>
            $$"""{"id":"{{id}}","to":{{to}},"tp":7,"kid":1,"endTime":{{int.MaxValue}},"endPosX":{{X}},"endPosY":{{Y}}}""";
    }

    [Fact]
    public void The_march_queue_keeps_its_order_and_a_push_cant_change_the_players_id()
    {
        // The second message for "a" changes its entry in place, 3 removes "b", and "d" isn't
        // added, because its first message already says 3.
        foreach (var (id, to) in new[] { ("a", 1), ("b", 1), ("c", 1), ("a", 4), ("b", 3), ("d", 3) })
            Push(ZubMsgNo.ACK_MARCH_QUEUE_INFO, $$$"""{"marchQueueInfo":{"marchId":"{{{id}}}","marchTo":{{{to}}}}}""");
        Assert.Equal(["a4", "c1"],
            World.marchQueueList.Select(march => march.GetString("marchId") + march.GetInt("marchTo")));

        // The values are JSON inside strings, so they are parsed a second time. The key lord.uidk
        // is dropped, while ancientView gets through.
        Push(ZubMsgNo.ACK_NOTICE_KV, """{"kv":[{"k":"lord.uidk","v":"{}"},{"k":"ancientView","v":"{\"kid\":4}"}]}""");
        Assert.Equal((null, 4), (_player.GetPropController().GetObject("lord.uidk"), World.GetSourceKidInAncient()));

        Push(ZubMsgNo.ACK_KINGDOM_TITLE_ID, """{"KindomTitleId":3}""");
        Assert.Equal(3, _player.GetMainActorController().titleID);
    }

    [Fact]
    public void Only_the_last_relocation_request_is_called_back()
    {
        // The reply for kingdom 1 doesn't answer A, which asked for kingdom 2, and C replaces B.
        // C's callback still reads kingdom 1, so it runs before the move is applied, and the
        // repeated reply calls nothing.
        var calls = new List<string>();
        RequestMove("A", _ => calls.Add("refused"));
        PushMove(1);
        RequestMove("B", _ => calls.Add("refused"));
        RequestMove("C", _ => calls.Add($"from {_player.GetZubPropController().k_lord}"));
        PushMove(2);
        PushMove(2);
        Assert.Equal(["from 1"], calls);

        // Each request uses another item, because a second one with the same item would wait for the first reply.
        void RequestMove(string item, CsCallbackFunc callback) => World.ReqImmigration(2, 10, 10, item, callback);

        void PushMove(int k) => Push(ZubMsgNo.ACK_MOVE_CITY_POS, $$$"""{"mapCellData":{"k":{{{k}}},"x":10,"y":10}}""");
    }

    public override void Dispose()
    {
        (GlobalManager.IS_ANCIENT, GlobalManager.MAP_ID) = (false, 1);
        base.Dispose();
    }

    private static string Cell(int x, int y, int type, string info = "{}") =>
        $$"""{"k":1,"x":{{x}},"y":{{y}},"tp":{{type}},"lv":1,"info":{{info}}}""";

    /// <summary>
    /// Needs three dollar signs, because the JSON ends in two closing braces, which would end a
    /// placeholder if there were only two.
    /// </summary>
    private static string Flag(int x, int y, string gid, int time) =>
        $$$"""{"k":1,"x":{{{x}}},"y":{{{y}}},"tp":8,"createGid":"{{{gid}}}","info":{"isActivity":2,"setTime":{{{time}}}}}""";

    /// <summary>
    /// Sends the cells in one message, in the given order, which matters when a cell occurs twice.
    /// </summary>
    private void PushCells(params string[] cells) =>
        Push(ZubMsgNo.ACK_MAP_GRID_LIST, $$"""{"mapCellData":[{{string.Join(',', cells)}}]}""");

    private void Push(short number, string body) =>
        _player.Need<ZubMsgDispatch>().Dispatch(number, JsonTree.Parse(body)!);
}
