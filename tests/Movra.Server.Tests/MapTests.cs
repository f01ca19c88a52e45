using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class MapTests
{
    [Theory]
    [InlineData(1040, 1, 262, 518, "TRANSFER_DESIGNATED", "msg_place_taken")]
    [InlineData(1040, 1, 2, 2, "TRANSFER_DESIGNATED", "msg_place_taken")]
    [InlineData(1040, 1, 9000, -4, "TRANSFER_DESIGNATED", "msg_place_taken")]
    [InlineData(1040, 1, 0, 0, "TRANSFER_TEMPLE", "msg_use_failed")]
    [InlineData(1040, 1, 0, 0, "TRANSFER_TERRITORY", "msg_use_failed")]
    [InlineData(1040, 1, 0, 0, "SPD1", "msg_use_failed")]
    [InlineData(1040, 1, 0, 0, "TRANSFER_DESIGNATED", null)]
    [InlineData(1043, 2, 0, 0, "TRANSFER_IMMIGRANT", null)]
    public async Task A_castle_moves_to_a_free_position_with_the_right_item(
        short messageNumber, int k, int x, int y, string item, string? errorCode)
    {
        await using var game = await TestGame.Start();
        using var socket = await game.Client.Connect();
        var before = game.InTransaction(tx =>
        {
            tx.GetPlayer(1).ChangeGoods("D", 800);
            if (x == 0)
                (_, x, y) = tx.Cells.RandomFreePlace(k, tx.Random);
            return tx.GetPlayer(1).Place;
        });

        var frame =
            await TestClient.Request(socket, messageNumber,
                $$"""{"k":{{k}},"x":{{x}},"y":{{y}},"itemId":"{{item}}"}""");
        while (frame.Number is not (1042 or 1003))
            frame = await TestClient.ReadNext(socket);

        Assert.Equal(errorCode, (string?)JsonNode.Parse(frame.Text)!["code"]);
        Assert.Equal(errorCode == null ? new Place(k, x, y) : before, game.InTransaction(tx => tx.GetPlayer(1).Place));
    }

    [Fact]
    public async Task Emigration_cancels_applications_to_alliances_of_the_old_kingdom()
    {
        await using var game = await TestGame.Start();
        using var socket = await game.Client.Connect();
        var (k, x, y) = game.InTransaction(tx => tx.Cells.RandomFreePlace(2, tx.Random));
        Assert.Equal(0, (await game.CallOk("GroupAction.join", ("gid", 3))).Int("pass"));
        await MarchTests.Request(
            socket, 1043, $$"""{"k":{{k}},"x":{{x}},"y":{{y}},"itemId":"TRANSFER_NOVICE"}""", 1042);
        game.Advance(300);
        Assert.Equal(
            (2, 0), game.InTransaction(tx => (tx.GetPlayer(1).Place.Kingdom, (int)tx.GetPlayer(1).AllianceId)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Only_a_move_to_a_wonders_province_ends_a_shield(bool isInProvince)
    {
        await using var game = await TestGame.Start();
        using var socket = await game.Client.Connect();
        var (_, x, y) = game.InTransaction(tx =>
        {
            tx.GetPlayer(1).ChangeGoods("D", 800);
            tx.GetPlayer(1).SetTimedBuff(Protection.Shield, 1, tx.Now + 86400);
            var wonderPosition = Wonder.Find(tx, 1, "201")!.Place;
            return Terrain.Around(wonderPosition.X, wonderPosition.Y, 12).Select(cell => new Place(1, cell.X, cell.Y))
                .First(place => tx.Cells.IsFree(place)
                    && tx.Cells.TerrainOf(1).GroundAt(place.X,
                        place.Y) == (isInProvince ? Ground.Province : Ground.Plain));
        });

        var frame = await TestClient.Request(
            socket, 1040, $$"""{"k":1,"x":{{x}},"y":{{y}},"itemId":"TRANSFER_DESIGNATED"}""");
        while (frame.Number != 1042)
            frame = await TestClient.ReadNext(socket);
        Assert.Equal(!isInProvince, game.InTransaction(tx => tx.GetPlayer(1).TimedBuff(Protection.Shield) > 0));
    }

    [Fact]
    public async Task A_player_is_only_notified_of_changes_in_the_map_area_he_watches()
    {
        await using var game = await TestGame.Start();
        using var socket = await game.Client.Connect();
        var (_, x, y) = game.InTransaction(tx => tx.GetPlayer(Lords.FirstNpcId).Place);
        await TestClient.Request(socket, 1030, $$"""{"k":1,"x":{{x}},"y":{{y}}}""");

        game.InTransaction(tx => tx.Cells.MarkChanged(new Place(2, x, y)));
        game.InTransaction(tx => tx.GetPlayer(Lords.FirstNpcId).SetTimedBuff("10_shield", 1, tx.Now + 60));

        var frame = await TestClient.ReadNext(socket);
        while (frame.Number != 1038)
            frame = await TestClient.ReadNext(socket);
        var cell = JsonNode.Parse(frame.Text)!["mapCellData"];
        Assert.Equal((1, x, y, true), (cell.Int("k"), cell.Int("x"), cell.Int("y"), cell.Text("info.shield") != ""));
    }

    [Fact]
    public async Task Repeated_searches_lead_from_the_nearest_lair_to_the_next()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        var start = game.InTransaction(tx => tx.GetPlayer(1).Place);
        var found = new List<Place>();
        for (var position = start; found.Count < 5; found.Add(position))
            position = await Search(position);

        Assert.Equal(found.Distinct().OrderBy(place => CellViews.Distance(place, start)), found);
        game.Advance(600);
        Assert.Equal(found[0], await Search(start));

        async Task<Place> Search(Place from)
        {
            var pos = (await game.CallOk("WorldwarAction.findPos",
                ("k", 1), ("x", from.X), ("y", from.Y), ("map_tp", (int)CellKind.Lair), ("map_lv", 0),
                ("map_id", 0)))["pos"];
            return new Place(1, pos.Int("x"), pos.Int("y"));
        }
    }
}
