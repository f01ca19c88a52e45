using System.Net.WebSockets;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Google.Protobuf;
using Movra.Protocol;

namespace Movra.Server;

/// <summary>
/// The socket connection of a client. It handles one message after another, and sends queued messages in the
/// background.
/// </summary>
internal sealed class SocketConnection
{
    private const int MaxFrameSize = 1 << 20, MaxUnsentBytes = 16 << 20;

    private readonly WebSocket _socket;
    private readonly TransactionRunner _transactions;
    private readonly LoopbackOptions _options;
    private readonly ILogger _log;
    private readonly Channel<byte[]> _outgoing = Channel.CreateUnbounded<byte[]>(
        new UnboundedChannelOptions { SingleReader = true });
    // Never disposed, because the server may call Close just after the connection has ended by itself.
    private readonly CancellationTokenSource _closing = new();
    private long _unsentBytes;

    public SocketConnection(WebSocket socket, TransactionRunner transactions, LoopbackOptions options, ILogger log)
    {
        _socket = socket;
        _transactions = transactions;
        _options = options;
        _log = log;
    }

    /// <summary>The id of the player; 0 until the client has signed in on this socket.</summary>
    public long PlayerId { get; set; }

    /// <summary>The part of the map that the client last requested; null if it hasn't requested any.</summary>
    public Area? WatchedArea { get; set; }

    /// <summary>
    /// The messages to send again if the connection breaks; null before the sign-in, or if the client doesn't count
    /// messages.
    /// </summary>
    public Outbox? Outbox { get; set; }

    public bool HasEnded { get; private set; }

    /// <summary>
    /// Sends a message. If the connection breaks, the player's next connection sends it again, unless it only concerned
    /// this connection.
    /// </summary>
    public void Send(byte[] frame)
    {
        if (Outbox != null && SocketFrame.TryRead(frame, out var read) && !read.IsPerConnection)
            Outbox.Send(frame);
        else
            Enqueue(frame);
    }

    public void Enqueue(byte[] frame)
    {
        // Disconnects a client that sends requests but doesn't read the replies, because these would fill the memory.
        if (Interlocked.Add(ref _unsentBytes, frame.Length) > MaxUnsentBytes)
            Close();
        else
            _outgoing.Writer.TryWrite(frame);
    }

    public void Close() => _closing.Cancel();

    public async Task Run(CancellationToken aborted)
    {
        using var cancellation = CancellationTokenSource.CreateLinkedTokenSource(aborted, _closing.Token);
        var sending = SendQueued(cancellation.Token);
        try
        {
            var buffer = new byte[MaxFrameSize];
            while (await Receive(buffer, cancellation.Token) is { } length)
                await Handle(buffer.AsMemory(0, length));
        }
        catch (Exception exception) when (exception is OperationCanceledException or WebSocketException)
        {
            // The client has disconnected, or the server has closed the connection.
        }
        finally
        {
            HasEnded = true;
            Close();
            _outgoing.Writer.TryComplete();
            await sending;
            while (_outgoing.Reader.TryRead(out _))
            {
                // Empties the queue, because the server keeps the ended connection for a while but no longer needs its
                // unsent messages.
            }
        }
    }

    private async Task<int?> Receive(byte[] buffer, CancellationToken cancellation)
    {
        var length = 0;
        while (true)
        {
            var received = await _socket.ReceiveAsync(buffer.AsMemory(length), cancellation);
            if (received.MessageType == WebSocketMessageType.Close)
            {
                await _socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, cancellation);
                return null;
            }
            length += received.Count;
            if (received.EndOfMessage)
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
            _log.LogWarning("A client sent an invalid frame of {Size} bytes", message.Length);
            return;
        }
        if (_options.Faults?.TakeSocketFault(frame.Number) is { } plannedFault)
        {
            if (plannedFault is not Fault.SlowReply)
                CountReceived(frame);
            if (await FaultySockets.Reply(this, plannedFault))
                return;
        }
        if (SocketActionTable.Get(frame.Number) is not { } action)
        {
            CountReceived(frame);
            _log.LogWarning("No message has the number {Number}", frame.Number);
            return;
        }
        if (PlayerId == 0 && !action.IsAnonymous)
            return;
        try
        {
            _transactions.Run(tx =>
            {
                // Ignores the message if the player has signed in on another connection meanwhile. The client sends the
                // message again there.
                if (PlayerId == 0 && !action.IsAnonymous)
                    return;
                CountReceived(frame);
                action.Run(tx, this, BodyOf(frame));
            });
        }
        catch (RefusalException exception)
        {
            Send(SocketFrame.Encode((short)Shell.Pb3.Proto.Types.No.AckErr,
                new JsonObject { ["code"] = exception.Code }.ToJsonString()));
        }
        catch (Exception exception) when (exception is JsonException or InvalidProtocolBufferException)
        {
            _log.LogWarning("Message {Number} was sent with an invalid body: {Fault}", frame.Number, exception.Message);
        }
        catch (Exception exception)
        {
            _log.LogError(exception, "Message {Number} failed", frame.Number);
        }
    }

    private void CountReceived(SocketFrame frame)
    {
        if (Outbox != null && !frame.IsPerConnection)
            Outbox.ReceivedCount++;
    }

    /// <summary>Returns the body as JSON with the schema's field names, whatever format it was sent in.</summary>
    private static JsonObject BodyOf(SocketFrame frame)
    {
        if (frame.Payload.IsEmpty)
            return [];
        var json = frame.Format == SocketFrame.Protobuf && SocketMessages.GetBodyType(frame.Number) is { } body
            ? SocketMessages.ToWireJson(body.Parser.ParseFrom(frame.Payload.Span))
            : frame.Text;
        return JsonNode.Parse(json, null, JsonTrees.Strict) as JsonObject ?? [];
    }

    private async Task SendQueued(CancellationToken cancellation)
    {
        try
        {
            await foreach (var frame in _outgoing.Reader.ReadAllAsync(cancellation))
            {
                await _socket.SendAsync(frame, WebSocketMessageType.Binary, true, cancellation);
                Interlocked.Add(ref _unsentBytes, -frame.Length);
            }
        }
        catch (Exception exception) when (exception is OperationCanceledException or WebSocketException)
        {
            // The connection has ended, so nothing more can be sent.
        }
    }
}
