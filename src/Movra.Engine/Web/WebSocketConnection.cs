using System.Net;
using System.Net.WebSockets;
using System.Threading.Channels;

namespace Movra.Engine.Web;

/// <summary>
/// A web socket whose calls arrive on the main thread, in order. Every attempt to open one ends in exactly one call of
/// <see cref="Closed"/> or <see cref="Failed"/>. It sends its own pings and notices when they stay unanswered.
/// </summary>
public sealed class WebSocketConnection(string url)
{
    private static readonly TimeSpan s_ping = TimeSpan.FromSeconds(15);

    private readonly MainThreadQueue _mainThread = GameHost.Current.MainThread;
    private readonly WebService _service = WebService.Current;
    private readonly ClientWebSocket _socket = new();
    private readonly Channel<byte[]> _sending = Channel.CreateUnbounded<byte[]>(
        new UnboundedChannelOptions { SingleReader = true });
    private CancellationTokenSource? _ending;
    private volatile bool _closing;

    public string Url => url;

    /// <summary>Seconds to get through to the server.</summary>
    public float ConnectTimeout { get; set; } = WebService.Current.ConnectTimeout;

    /// <summary>A longer message ends the connection.</summary>
    public int MaxMessageBytes { get; set; } = 64 << 20;

    public bool IsOpen { get; private set; }

    public Action? Opened { get; set; }

    public Action<byte[]>? BinaryReceived { get; set; }

    public Action<string>? TextReceived { get; set; }

    /// <summary>Hears the closing code and text.</summary>
    public Action<int, string>? Closed { get; set; }

    public Action<SocketFailure>? Failed { get; set; }

    public void Open()
    {
        if (_ending != null)
            throw new InvalidOperationException("a connection is opened once");
        _ending = new CancellationTokenSource();
        _service.PendingCount++;
        Task.Run(RunAsync);
    }

    /// <summary>Sends a binary message. Those sent before it is open go out then.</summary>
    public void Send(byte[] message)
    {
        _service.NoteSent();
        _sending.Writer.TryWrite(message);
    }

    /// <summary>Sends what is waiting, then says goodbye; ends at once while it isn't open yet.</summary>
    public void Close()
    {
        _closing = true;
        _sending.Writer.TryComplete();
        if (!IsOpen)
            _ending?.Cancel();
    }

    public void ClearHandlers()
    {
        Opened = null;
        BinaryReceived = null;
        TextReceived = null;
        Closed = null;
        Failed = null;
    }

    private async Task RunAsync()
    {
        // Unregistered when the attempt ends; a client that retries for hours would otherwise leak memory.
        using var end = _service.Ending.Register(_ending!.Cancel);
        var connected = false;
        Action last;
        try
        {
            await ConnectAsync().ConfigureAwait(false);
            connected = true;
            _mainThread.Post(() =>
            {
                _service.PendingCount--;
                IsOpen = true;
                Opened?.Invoke();
            });
            var sending = SendAllAsync();
            var (code, text) = await ReceiveAllAsync().ConfigureAwait(false);
            _sending.Writer.TryComplete();
            await sending.ConfigureAwait(false);
            last = () => Closed?.Invoke(code, text);
        }
        catch (Exception e)
        {
            var state = _closing ? WebState.Aborted
                : connected ? WebState.Finished
                : e is TimeoutException ? WebState.ConnectionTimedOut
                : WebState.Error;
            var status = (int)_socket.HttpStatusCode;
            var failure = new SocketFailure(e.Message, status,
                status == 0 ? "" : ReasonOf(_socket.HttpStatusCode), state);
            _ending!.Cancel();
            last = _closing ? () => Closed?.Invoke(1000, "") : () => Failed?.Invoke(failure);
        }
        _socket.Dispose();
        _mainThread.Post(() =>
        {
            if (!connected)
                _service.PendingCount--;
            IsOpen = false;
            last();
        });
    }

    private async Task ConnectAsync()
    {
        _socket.Options.CollectHttpResponseDetails = true;
        _socket.Options.KeepAliveInterval = s_ping;
        _socket.Options.KeepAliveTimeout = s_ping;
        _socket.Options.Proxy = _service.Proxy;
        using var limited = CancellationTokenSource.CreateLinkedTokenSource(_ending!.Token);
        limited.CancelAfter(TimeSpan.FromSeconds(ConnectTimeout));
        try
        {
            await _socket.ConnectAsync(new Uri(url), limited.Token).ConfigureAwait(false);
        }
        catch (Exception) when (limited.IsCancellationRequested && !_ending.IsCancellationRequested)
        {
            throw new TimeoutException("Connection Timed Out!");
        }
    }

    private async Task SendAllAsync()
    {
        try
        {
            await foreach (var message in _sending.Reader.ReadAllAsync(_ending!.Token).ConfigureAwait(false))
                await _socket.SendAsync(message, WebSocketMessageType.Binary, true, _ending.Token)
                    .ConfigureAwait(false);
            if (_socket.State is WebSocketState.Open or WebSocketState.CloseReceived)
                await _socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, "", _ending.Token)
                    .ConfigureAwait(false);
            // A server that doesn't say goodbye in turn isn't waited for any longer than a lost one.
            _ending.CancelAfter(s_ping);
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException or ObjectDisposedException)
        {
            // The receiving side meets the same end and tells of it.
            _ending!.Cancel();
        }
    }

    private async Task<(int Code, string Text)> ReceiveAllAsync()
    {
        var buffer = new byte[16 << 10];
        var message = new MemoryStream();
        while (true)
        {
            var part = await _socket.ReceiveAsync(buffer, _ending!.Token).ConfigureAwait(false);
            if (part.MessageType == WebSocketMessageType.Close)
                return ((int)(_socket.CloseStatus ?? WebSocketCloseStatus.Empty), _socket.CloseStatusDescription ?? "");
            if (message.Length + part.Count > MaxMessageBytes)
                throw new InvalidDataException($"a message is longer than {MaxMessageBytes} bytes");
            message.Write(buffer, 0, part.Count);
            if (!part.EndOfMessage)
                continue;
            var bytes = message.ToArray();
            var isText = part.MessageType == WebSocketMessageType.Text;
            _mainThread.Post(() =>
            {
                if (isText)
                    TextReceived?.Invoke(System.Text.Encoding.UTF8.GetString(bytes));
                else
                    BinaryReceived?.Invoke(bytes);
            });
            // One huge message doesn't hold its memory for the rest of the connection.
            if (message.Capacity > 1 << 20)
                message = new MemoryStream();
            message.SetLength(0);
        }
    }

    private static string ReasonOf(HttpStatusCode status)
    {
        using var response = new HttpResponseMessage(status);
        return response.ReasonPhrase ?? "";
    }
}
