using System.Net.WebSockets;
using Movra.Protocol;

namespace Movra.Server.Tests;

public class SessionTests
{
    [Fact]
    public async Task Token_and_ticket_expire_a_week_after_their_last_use()
    {
        await using var game = await TestGame.Start();
        var uidk = (await game.Player())["uidk"];
        game.Advance(5 * 24 * 3600);
        await game.Ok("IndexAction.run");
        game.Advance(5 * 24 * 3600);
        await game.Ok("IndexAction.run");
        game.Advance(8 * 24 * 3600);
        Assert.Equal("err_login", await game.Refused("IndexAction.run"));
        using var socket = await game.Client.OpenSocket();
        Assert.Equal(1013,
            (await TestClient.Request(socket, 1010, $$"""{"uidk":"{{uidk}}","ticket":"{{game.Client.Ticket}}"}"""))
                .Number);
    }

    [Fact]
    public async Task A_client_that_was_replaced_no_longer_speaks_for_the_player()
    {
        await using var game = await TestGame.Start();
        var uidk = (await game.Player())["uidk"];
        using var socket = await game.Client.OpenSocket();
        await TestClient.Request(socket, 1010, $$"""{"uidk":"{{uidk}}","ticket":"{{game.Client.Ticket}}"}""");
        await game.Client.LogIn("device-1");
        Assert.Equal(1015, (await TestClient.Next(socket)).Number);
        await socket.SendAsync(
            SocketFrame.Write(1001, "{}"), WebSocketMessageType.Binary, true, CancellationToken.None);
        Assert.Equal(2, (await TestClient.Request(socket, 1, "")).Number);
    }

    [Fact]
    public async Task A_client_that_asks_and_never_reads_is_cut_off()
    {
        await using var game = await TestGame.Start();
        using var socket = await game.Client.Connect();
        for (var i = 0; i < 5000; i++)
        {
            var look = SocketFrame.Write(1030, $$"""{"k":1,"x":{{i % 2 * 100 + 200}},"y":520}""");
            await socket.SendAsync(look, WebSocketMessageType.Binary, true, CancellationToken.None);
        }
        Assert.True(SpinWait.SpinUntil(() => !game.InTransaction(tx => tx.Services.Sockets.IsConnected(1)),
            TimeSpan.FromMinutes(5)));
    }

    [Fact]
    public async Task Players_who_buy_at_the_same_time_each_get_what_their_own_diamonds_cover()
    {
        var beginning = System.Text.Json.Nodes.JsonNode.Parse("""{"user_info":{"score":{"D":70}}}""")!.AsObject();
        await using var server =
            await LoopbackServer.StartAsync(
                new LoopbackOptions { ContentFolder = TestGame.Downloads, InitialData = beginning });
        using var anna = await TestClient.SignIn(server, "anna");
        using var ben = await TestClient.SignIn(server, "ben");
        TestClient[] players = [anna, ben];

        // Both use the same request ids, and each is sent twice.
        var replies = await Task.WhenAll(players.SelectMany(player => Enumerable.Range(0, 16).Select(
            i => player.Call("ShopAction.buy", ("item_id", "SPD3"), ("item_num", 1), ("act_request_id", i / 2)))));
        Assert.Equal([("msg_code_2", 12), ("ok", 20)],
            replies.CountBy(reply => (string)reply["msg"]!).Select(sum => (sum.Key, sum.Value)).Order());
        foreach (var player in players)
            Assert.Equal(70 - 5 * 12, (int)(await player.Ok("IndexAction.run"))["user_info"]!["score"]!["D"]!);
    }
}
