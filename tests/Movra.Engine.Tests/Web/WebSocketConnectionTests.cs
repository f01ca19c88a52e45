/*
 * Checks WebSocketConnection against the handlers that a test gives to TestServer. Connect makes
 * each callback append a line to _calls, and WaitForCalls runs frames until enough lines are
 * there, so a test can compare the whole course of a connection with a list. The handler runs
 * alongside the test, and the server drops the connection when it returns.
 */
using System.Net.WebSockets;
using Movra.Engine.Web;

namespace Movra.Engine.Tests.Web;

public sealed class WebSocketConnectionTests : HostTest
{
    private readonly TestServer _server = new();
    private readonly List<string> _calls = [];

    /// <summary>
    /// Ends the host, and with it the client side, before the server stops.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void Messages_go_both_ways_in_order_and_closing_is_reported_once()
    {
        _server.SocketHandler = async socket =>
        {
            // Must hold the larger message of 80,000 bytes, because the loop below collects a
            // whole message in it.
            var buffer = new byte[100_000];
            for (var i = 0; i < 2; i++)
            {
                var count = 0;
                ValueWebSocketReceiveResult fragment;
                do
                {
                    // A large message can arrive in fragments, so each one is written behind those
                    // before it until the end is marked.
                    fragment = await socket.ReceiveAsync(buffer.AsMemory(count), default);
                    count += fragment.Count;
                }
                while (!fragment.EndOfMessage);
                await socket.SendAsync(buffer.AsMemory(0, count), WebSocketMessageType.Binary, true, default);
            }
            // PolicyViolation is the close code 1008 that the expected calls contain.
            await socket.CloseAsync(WebSocketCloseStatus.PolicyViolation, "enough", default);
        };
        var connection = Connect();
        // Sent without waiting for the connection to open, so both messages have to be kept until
        // then and go out in order.
        connection.Send([1]);
        connection.Send(new byte[80_000]);
        WaitForCalls(3 + 1);
        Assert.Equal(["open", "got 1", "got 80000", "closed 1008 enough"], _calls);
        Assert.False(connection.IsOpen);
    }

    /// <summary>
    /// With a null reply there is no HTTP status at all, which gives the code 0 and an empty text
    /// after the space.
    /// </summary>
    [Theory]
    [InlineData("HTTP/1.1 403 Forbidden\r\nContent-Length: 0\r\n\r\n", "failed 403 Forbidden")]
    [InlineData(null, "failed 0 ")]
    public void A_refused_connection_is_a_failure(string? reply, string expectedCall)
    {
        _server.Reply = _ => reply;
        Connect();
        WaitForCalls(1);
        Assert.Equal([expectedCall], _calls);
    }

    [Fact]
    public void A_lost_connection_a_silent_server_and_a_huge_message_are_failures()
    {
        // The handler returns at once, so the connection breaks without a close message. The
        // handshake had succeeded, so the failure carries its status 101.
        _server.SocketHandler = _ => Task.CompletedTask;
        Connect();
        WaitForCalls(2);
        Assert.Equal(["open", "failed 101 Switching Protocols"], _calls);

        _calls.Clear();
        // With neither a handler nor a reply, the server accepts the connection but never answers
        // the handshake, and only the connect timeout ends the attempt.
        _server.SocketHandler = null;
        _server.KeepsConnectionOpen = true;
        Connect(c => c.ConnectTimeout = 0.2f);
        WaitForCalls(1);
        Assert.Equal(["failed 0 "], _calls);

        _calls.Clear();
        _server.SocketHandler = async s =>
        {
            // One byte more than the client allows. The delay afterwards keeps the connection
            // alive, so that the size causes the failure and not a lost connection.
            await s.SendAsync(new byte[1000], WebSocketMessageType.Binary, true, default);
            await Task.Delay(1000);
        };
        Connect(c => c.MaxMessageBytes = 999);
        WaitForCalls(2);
        Assert.StartsWith("failed", _calls[1]);
    }

    [Fact]
    public void Closing_waits_until_all_messages_are_sent()
    {
        var received = new TaskCompletionSource<string>();
        _server.SocketHandler = async socket =>
        {
            // The first receive must yield the data and the second the close message. If closing
            // overtook the message, the text would not be "2 Close".
            var message = await socket.ReceiveAsync(new byte[10].AsMemory(), default);
            var closeMessage = await socket.ReceiveAsync(new byte[10].AsMemory(), default);
            received.SetResult($"{message.Count} {closeMessage.MessageType}");
            await socket.CloseAsync(WebSocketCloseStatus.NormalClosure, "", default);
        };
        var connection = Connect();
        WaitForCalls(1);
        connection.Send([1, 2]);
        connection.Close();
        WaitForCalls(2);
        Assert.Equal("2 Close", received.Task.Result);
        Assert.Equal(["open", "closed 1000 "], _calls);

        _calls.Clear();
        // Closed before it could open, so only the closing is reported.
        Connect().Close();
        WaitForCalls(1);
        Assert.Equal(["closed 1000 "], _calls);
    }

    private WebSocketConnection Connect(Action<WebSocketConnection>? configure = null)
    {
        var connection = new WebSocketConnection($"ws://{_server.Address}/")
        {
            Opened = () => _calls.Add("open"),
            BinaryReceived = b => _calls.Add($"got {b.Length}"),
            Closed = (code, text) => _calls.Add($"closed {code} {text}"),
            Failed = f => _calls.Add($"failed {f.StatusCode} {f.StatusMessage}"),
        };
        // Runs before Open, so that limits and timeouts apply from the start.
        configure?.Invoke(connection);
        connection.Open();
        return connection;
    }

    private void WaitForCalls(int calls)
    {
        var end = DateTime.UtcNow.AddSeconds(60);
        while (_calls.Count < calls && DateTime.UtcNow < end)
        {
            Thread.Sleep(1);
            Host.RunFrame(0.001f);
        }
        // Demands the exact number, so a callback too many fails the test just like a missing one.
        Assert.Equal(calls, _calls.Count);
    }
}
