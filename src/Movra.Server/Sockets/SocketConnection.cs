using System.Net.WebSockets;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Movra.Protocol;

namespace Movra.Server;

/// <summary>One client's socket: reads a frame at a time, sends what is queued.</summary>
internal sealed class SocketConnection
{
    private const int LargestFrame = 1 << 20;

    private readonly WebSocket _socket;
    private readonly LoopbackOptions _options;
    private readonly ILogger _log;
    private readonly Channel<byte[]> _outgoing = Channel.CreateUnbounded<byte[]>(new UnboundedChannelOptions { SingleReader = true });
    // Never disposed: the server may close a connection that has just ended by itself.
    private readonly CancellationTokenSource _closing = new();

    public SocketConnection(WebSocket socket, SocketHub hub, LoopbackOptions options, ILogger log)
    {
        _socket = socket;
        Hub = hub;
        _options = options;
        _log = log;
    }

    public SocketHub Hub { get; }

    /// <summary>0 until the socket login.</summary>
    public long Player { get; set; }

    public void Send(byte[] frame) => _outgoing.Writer.TryWrite(frame);

    public void Close() => _closing.Cancel();

    public async Task Run(CancellationToken aborted)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(aborted, _closing.Token);
        var sending = SendQueued(end.Token);
        try
        {
            var buffer = new byte[LargestFrame];
            while (await Receive(buffer, end.Token) is { } length)
                await Handle(buffer.AsMemory(0, length));
        }
        catch (Exception fault) when (fault is OperationCanceledException or WebSocketException)
        {
            // The client is gone, or has to go.
        }
        finally
        {
            Close();
            await sending;
        }
    }

    private async Task<int?> Receive(byte[] buffer, CancellationToken end)
    {
        var length = 0;
        while (true)
        {
            var part = await _socket.ReceiveAsync(buffer.AsMemory(length), end);
            if (part.MessageType == WebSocketMessageType.Close)
            {
                await _socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, end);
                return null;
            }
            length += part.Count;
            if (part.EndOfMessage)
                return length;
            if (length == buffer.Length)
            {
                _log.LogWarning("A client sent a message of more than {Size} bytes", buffer.Length);
                return null;
            }
        }
    }

    private async Task Handle(ReadOnlyMemory<byte> message)
    {
        if (!SocketFrame.TryRead(message, out var frame))
        {
            _log.LogWarning("A client sent a broken frame of {Size} bytes", message.Length);
            return;
        }
        if (_options.Faults?.TakeSocket(frame.Number) is { } fault)
        {
            FaultySockets.Answer(this, fault);
            return;
        }
        if (SocketActionTable.Get(frame.Number) is not { } action || Player == 0 && !action.SignedOut)
            return;
        try
        {
            await action.Run(this, frame.Format == SocketFrame.Protobuf ? [] : JsonNode.Parse(frame.Text) as JsonObject ?? []);
        }
        catch (JsonException)
        {
            _log.LogWarning("Message {Number} came without a JSON body", frame.Number);
        }
    }

    private async Task SendQueued(CancellationToken end)
    {
        try
        {
            await foreach (var frame in _outgoing.Reader.ReadAllAsync(end))
                await _socket.SendAsync(frame, WebSocketMessageType.Binary, true, end);
        }
        catch (Exception fault) when (fault is OperationCanceledException or WebSocketException)
        {
            // Nobody is left to read it.
        }
    }
}
