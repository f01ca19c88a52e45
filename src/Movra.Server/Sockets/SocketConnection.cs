using System.Net.WebSockets;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Google.Protobuf;
using Movra.Protocol;

namespace Movra.Server;

/// <summary>One client's socket: reads a frame at a time, sends what is queued.</summary>
internal sealed class SocketConnection
{
    private const int MaxFrameSize = 1 << 20, MaxUnsentBytes = 16 << 20;

    private readonly WebSocket _socket;
    private readonly TransactionRunner _transactions;
    private readonly LoopbackOptions _options;
    private readonly ILogger _log;
    private readonly Channel<byte[]> _outgoing = Channel.CreateUnbounded<byte[]>(
        new UnboundedChannelOptions { SingleReader = true });
    // Never disposed: the server may close a connection that has just ended by itself.
    private readonly CancellationTokenSource _closing = new();
    private long _unsent;

    public SocketConnection(WebSocket socket, TransactionRunner transactions, LoopbackOptions options, ILogger log)
    {
        _socket = socket;
        _transactions = transactions;
        _options = options;
        _log = log;
    }

    /// <summary>0 until the socket login.</summary>
    public long Player { get; set; }

    /// <summary>What its client last asked to see of the map; null while it shows none.</summary>
    public Area? Watched { get; set; }

    /// <summary>Null until the socket login.</summary>
    public Outbox? Outbox { get; set; }

    public bool HasEnded { get; private set; }

    /// <summary>Sends a message, by the player's next line if this one breaks.</summary>
    public void Send(byte[] frame)
    {
        if (Outbox != null && SocketFrame.TryRead(frame, out var read) && !read.IsPerConnection)
            Outbox.Send(frame);
        else
            Write(frame);
    }

    public void Write(byte[] frame)
    {
        // A client that asks and never reads would fill the memory.
        if (Interlocked.Add(ref _unsent, frame.Length) > MaxUnsentBytes)
            Close();
        else
            _outgoing.Writer.TryWrite(frame);
    }

    public void Close() => _closing.Cancel();

    public async Task Run(CancellationToken aborted)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(aborted, _closing.Token);
        var sending = SendQueued(end.Token);
        try
        {
            var buffer = new byte[MaxFrameSize];
            while (await Receive(buffer, end.Token) is { } length)
                await Handle(buffer.AsMemory(0, length));
        }
        catch (Exception fault) when (fault is OperationCanceledException or WebSocketException)
        {
            // The client is gone, or has to go.
        }
        finally
        {
            HasEnded = true;
            Close();
            _outgoing.Writer.TryComplete();
            await sending;
            while (_outgoing.Reader.TryRead(out _))
            {
                // The connection is remembered for a while, what it didn't send needn't be.
            }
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

    private async Task Handle(Memory<byte> message)
    {
        if (!SocketFrame.TryRead(message, out var frame))
        {
            _log.LogWarning("A client sent a broken frame of {Size} bytes", message.Length);
            return;
        }
        if (_options.Faults?.TakeSocket(frame.Number) is { } planned)
        {
            if (planned is not Fault.SlowReply)
                Count(frame);
            if (await FaultySockets.Answer(this, planned))
                return;
        }
        if (SocketActionTable.Get(frame.Number) is not { } action)
        {
            Count(frame);
            _log.LogWarning("No message has the number {Number}", frame.Number);
            return;
        }
        if (Player == 0 && !action.IsAnonymous)
            return;
        try
        {
            _transactions.Run(tx =>
            {
                // The player's next line may have taken over meanwhile: there the message comes again.
                if (Player == 0 && !action.IsAnonymous)
                    return;
                Count(frame);
                action.Run(tx, this, BodyOf(frame));
            });
        }
        catch (RefusalException refusal)
        {
            Send(SocketFrame.Write((short)Shell.Pb3.Proto.Types.No.AckErr,
                new JsonObject { ["code"] = refusal.Code }.ToJsonString()));
        }
        catch (Exception fault) when (fault is JsonException or InvalidProtocolBufferException)
        {
            _log.LogWarning("Message {Number} came with a broken body: {Fault}", frame.Number, fault.Message);
        }
        catch (Exception fault)
        {
            _log.LogError(fault, "Message {Number} failed", frame.Number);
        }
    }

    private void Count(SocketFrame frame)
    {
        if (Outbox != null && !frame.IsPerConnection)
            Outbox.Received++;
    }

    /// <summary>Actions read a body by the schema's field names, in whichever form it came.</summary>
    private static JsonObject BodyOf(SocketFrame frame)
    {
        if (frame.Payload.IsEmpty)
            return [];
        var json = frame.Format == SocketFrame.Protobuf && SocketMessages.BodyOf(frame.Number) is { } body
            ? SocketMessages.ToWireJson(body.Parser.ParseFrom(frame.Payload.Span))
            : frame.Text;
        return JsonNode.Parse(json, null, JsonTrees.Strict) as JsonObject ?? [];
    }

    private async Task SendQueued(CancellationToken end)
    {
        try
        {
            await foreach (var frame in _outgoing.Reader.ReadAllAsync(end))
            {
                await _socket.SendAsync(frame, WebSocketMessageType.Binary, true, end);
                Interlocked.Add(ref _unsent, -frame.Length);
            }
        }
        catch (Exception fault) when (fault is OperationCanceledException or WebSocketException)
        {
            // Nobody is left to read it.
        }
    }
}
