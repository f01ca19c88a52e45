using System.Net.WebSockets;
using Movra.Protocol;

namespace Movra.Server.Tests;

public class SessionTests
{
    [Fact]
    public async Task Token_and_ticket_expire_a_week_after_their_last_use()
    {
        await using var game = await TestGame.Start();
        var uidk = (await game.GetPlayerData())["uidk"];
        game.Advance(5 * 24 * 3600);
        await game.CallOk("IndexAction.run");
        game.Advance(5 * 24 * 3600);
        await game.CallOk("IndexAction.run");
        game.Advance(8 * 24 * 3600);
        Assert.Equal("err_login", await game.CallForCode("IndexAction.run"));
        using var socket = await game.Client.OpenSocket();
        Assert.Equal(1013,
            (await TestClient.Request(socket, 1010, $$"""{"uidk":"{{uidk}}","ticket":"{{game.Client.Ticket}}"}"""))
                .Number);
    }

    [Fact]
    public async Task A_client_can_do_nothing_more_after_a_newer_login_has_replaced_it()
    {
        await using var game = await TestGame.Start();
        var uidk = (await game.GetPlayerData())["uidk"];
        using var socket = await game.Client.OpenSocket();
        await TestClient.Request(socket, 1010, $$"""{"uidk":"{{uidk}}","ticket":"{{game.Client.Ticket}}"}""");
        await game.Client.LogIn("device-1");
        Assert.Equal(1015, (await TestClient.ReadNext(socket)).Number);
        await socket.SendAsync(
            SocketFrame.Encode(1001, "{}"), WebSocketMessageType.Binary, true, CancellationToken.None);
        Assert.Equal(2, (await TestClient.Request(socket, 1, "")).Number);
    }

    [Fact]
    public async Task A_client_that_never_reads_the_replies_is_disconnected()
    {
        await using var game = await TestGame.Start();
        using var socket = await game.Client.Connect();
        for (var i = 0; i < 5000; i++)
        {
            var viewRequest = SocketFrame.Encode(1030, $$"""{"k":1,"x":{{i % 2 * 100 + 200}},"y":520}""");
            await socket.SendAsync(viewRequest, WebSocketMessageType.Binary, true, CancellationToken.None);
        }
        Assert.True(SpinWait.SpinUntil(() => !game.InTransaction(tx => tx.Services.Sockets.IsConnected(1)),
            TimeSpan.FromMinutes(5)));
    }

    [Fact]
    public async Task Players_who_buy_at_the_same_time_each_pay_with_their_own_diamonds()
    {
        var initialData = System.Text.Json.Nodes.JsonNode.Parse("""{"user_info":{"score":{"D":70}}}""")!.AsObject();
        await using var server =
            await LoopbackServer.StartAsync(
                new LoopbackOptions { ContentFolder = TestGame.DownloadFolder, InitialData = initialData });
        using var anna = await TestClient.SignIn(server, "anna");
        using var ben = await TestClient.SignIn(server, "ben");
        TestClient[] players = [anna, ben];

        // Both players use the same request ids and send each request twice. The server must carry out each player's
        // request once.
        var replies = await Task.WhenAll(players.SelectMany(player => Enumerable.Range(0, 16).Select(
            i => player.Call("ShopAction.buy", ("item_id", "SPD3"), ("item_num", 1), ("act_request_id", i / 2)))));
        Assert.Equal([("msg_code_2", 12), ("ok", 20)],
            replies.CountBy(reply => (string)reply["msg"]!).Select(group => (group.Key, group.Value)).Order());
        foreach (var player in players)
            Assert.Equal(70 - 5 * 12, (int)(await player.CallOk("IndexAction.run"))["user_info"]!["score"]!["D"]!);

        // After a new sign-in, the same ids belong to new requests, which Ben can't pay for.
        await ben.LogIn("ben");
        for (var i = 0; i < 8; i++)
            Assert.Equal("msg_code_2", (string)(await ben.Call("ShopAction.buy", ("item_id", "SPD3"), ("item_num", 1),
                ("act_request_id", i)))["msg"]!);
    }
}
