using System.Net.WebSockets;
using Movra.Protocol;

namespace Movra.Server.Tests;

public class FaultTests
{
    [Fact]
    public async Task Each_planned_fault_happens_once()
    {
        var faults = new FaultPlan();
        await using var server = await LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = TestGame.DownloadFolder, Faults = faults });
        using var client = await TestClient.SignIn(server);

        faults.AddHttpFault("IndexAction.run", new Fault.ErrorCode("err_code_3"));
        Assert.Equal("err_code_3", (string?)(await client.Call("IndexAction.run"))["msg"]);
        faults.AddHttpFault("IndexAction.run", new Fault.Text("<html>"));
        await Assert.ThrowsAnyAsync<System.Text.Json.JsonException>(() => client.Call("IndexAction.run"));
        foreach (var fault in new Fault[] { new Fault.TruncatedReply(), new Fault.HugeReply(), new Fault.Closed(),
            new Fault.HttpStatus(500) })
        {
            faults.AddHttpFault("IndexAction.run", fault);
            await Assert.ThrowsAsync<HttpRequestException>(() => client.Call("IndexAction.run"));
        }
        faults.AddHttpFault("IndexAction.run", new Fault.SlowReply(TimeSpan.FromMilliseconds(200)));
        var uidk = (string)(await client.CallOk("IndexAction.run"))["uidk"]!;

        using var socket = await client.OpenSocket();
        await TestClient.Request(socket, 1010, $$"""{"uidk":"{{uidk}}","ticket":"{{client.Ticket}}"}""");
        faults.AddSocketFault(1001, new Fault.UnknownNumber());
        Assert.Equal(9999, (await TestClient.Request(socket, 1001, "{}")).Number);
        faults.AddSocketFault(1001, new Fault.HugeReply());
        await socket.SendAsync(
            SocketFrame.Encode(1001, "{}"), WebSocketMessageType.Binary, true, CancellationToken.None);
        var buffer = new byte[64];
        var received = await socket.ReceiveAsync(buffer, CancellationToken.None);
        Assert.False(SocketFrame.TryRead(buffer.AsMemory(0, received.Count), out _));
        faults.AddSocketFault(1001, new Fault.Closed());
        await Assert.ThrowsAsync<WebSocketException>(() => TestClient.Request(socket, 1001, "{}"));
    }

    [Fact]
    public async Task A_full_disk_is_reported_and_play_goes_on_once_there_is_space()
    {
        await using var server = await LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = TestGame.DownloadFolder });
        using var client = new TestClient(server);

        LimitDatabasePages(1);
        var code = "ok";
        for (var i = 0; i < 100 && code == "ok"; i++)
            code = (string?)(await client.LogIn($"device-{i}"))["msg"];
        Assert.Equal("disk_full", code);

        LimitDatabasePages(1_000_000);
        Assert.Equal("ok", (string?)(await client.LogIn("device-last"))["msg"]);

        void LimitDatabasePages(int pages) =>
            server.Transactions.Run(tx => tx.Sql.Value<long>($"PRAGMA max_page_count = {pages}"));
    }
}
