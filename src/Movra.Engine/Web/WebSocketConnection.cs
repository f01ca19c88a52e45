using System.Net;
using System.Net.WebSockets;
using System.Threading.Channels;

namespace Movra.Engine.Web;

/// <summary>
/// A web socket whose handlers are called on the main thread, in order. Each call of <see cref="Open"/> ends in exactly
/// one call of <see cref="Closed"/> or <see cref="Failed"/>. The socket sends pings by itself and fails if they aren't
/// answered.
/// </summary>
public sealed class WebSocketConnection(string url)
{
    private static readonly TimeSpan s_pingInterval = TimeSpan.FromSeconds(15);

    private readonly MainThreadQueue _mainThread = GameHost.Current.MainThread;
    private readonly WebService _service = WebService.Current;
    private readonly ClientWebSocket _socket = new();
    private readonly Channel<byte[]> _sendQueue = Channel.CreateUnbounded<byte[]>(
        new UnboundedChannelOptions { SingleReader = true });
    private CancellationTokenSource? _ending;
    private volatile bool _closing;

    public string Url => url;

    /// <summary>The maximum number of seconds until the connection is open.</summary>
    public float ConnectTimeout { get; set; } = WebService.Current.ConnectTimeout;

    /// <summary>The maximum length of a received message in bytes. A longer message ends the connection.</summary>
    public int MaxMessageBytes { get; set; } = 64 << 20;

    public bool IsOpen { get; private set; }

    public Action? Opened { get; set; }

    public Action<byte[]>? BinaryReceived { get; set; }

    public Action<string>? TextReceived { get; set; }

    /// <summary>Called with the close code and its description when the connection has been closed.</summary>
    public Action<int, string>? Closed { get; set; }

    public Action<SocketFailure>? Failed { get; set; }

    public void Open()
    {
        if (_ending != null)
            throw new InvalidOperationException("a connection can only be opened once");
        _ending = new CancellationTokenSource();
        _service.PendingCount++;
        Task.Run(RunAsync);
    }

    /// <summary>Sends a binary message. Messages are queued until the connection is open.</summary>
    public void Send(byte[] message)
    {
        _service.OnMessageSent();
        _sendQueue.Writer.TryWrite(message);
    }

    /// <summary>
    /// Sends the queued messages and then closes the connection. If it isn't open yet, the attempt is cancelled.
    /// </summary>
    public void Close()
    {
        _closing = true;
        _sendQueue.Writer.TryComplete();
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
        // Removes the registration when the connection ends. A client that reconnects for hours would otherwise leak
        // memory.
        using var registration = _service.ShutdownToken.Register(_ending!.Cancel);
        var connected = false;
        Action finish;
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
            _sendQueue.Writer.TryComplete();
            await sending.ConfigureAwait(false);
            finish = () => Closed?.Invoke(code, text);
        }
        catch (Exception e)
        {
            var state = _closing ? WebRequestState.Aborted
                : connected ? WebRequestState.Finished
                : e is TimeoutException ? WebRequestState.ConnectionTimedOut
                : WebRequestState.Error;
            var status = (int)_socket.HttpStatusCode;
            var failure = new SocketFailure(e.Message, status,
                status == 0 ? "" : ReasonOf(_socket.HttpStatusCode), state);
            _ending!.Cancel();
            finish = _closing ? () => Closed?.Invoke(1000, "") : () => Failed?.Invoke(failure);
        }
        _socket.Dispose();
        _mainThread.Post(() =>
        {
            if (!connected)
                _service.PendingCount--;
            IsOpen = false;
            finish();
        });
    }

    private async Task ConnectAsync()
    {
        _socket.Options.CollectHttpResponseDetails = true;
        _socket.Options.KeepAliveInterval = s_pingInterval;
        _socket.Options.KeepAliveTimeout = s_pingInterval;
        _socket.Options.Proxy = _service.Proxy;
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(_ending!.Token);
        timeout.CancelAfter(TimeSpan.FromSeconds(ConnectTimeout));
        try
        {
            await _socket.ConnectAsync(new Uri(url), timeout.Token).ConfigureAwait(false);
        }
        catch (Exception) when (timeout.IsCancellationRequested && !_ending.IsCancellationRequested)
        {
            throw new TimeoutException("Connection Timed Out!");
        }
    }

    private async Task SendAllAsync()
    {
        try
        {
            await foreach (var message in _sendQueue.Reader.ReadAllAsync(_ending!.Token).ConfigureAwait(false))
                await _socket.SendAsync(message, WebSocketMessageType.Binary, true, _ending.Token)
                    .ConfigureAwait(false);
            if (_socket.State is WebSocketState.Open or WebSocketState.CloseReceived)
                await _socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, "", _ending.Token)
                    .ConfigureAwait(false);
            // Cancels the connection if the server doesn't reply to the close message in time.
            _ending.CancelAfter(s_pingInterval);
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException or ObjectDisposedException)
        {
            // Also stops receiving, which then reports the error.
            _ending!.Cancel();
        }
    }

    private async Task<(int Code, string Text)> ReceiveAllAsync()
    {
        var buffer = new byte[16 << 10];
        var message = new MemoryStream();
        while (true)
        {
            var result = await _socket.ReceiveAsync(buffer, _ending!.Token).ConfigureAwait(false);
            if (result.MessageType == WebSocketMessageType.Close)
                return ((int)(_socket.CloseStatus ?? WebSocketCloseStatus.Empty), _socket.CloseStatusDescription ?? "");
            if (message.Length + result.Count > MaxMessageBytes)
                throw new InvalidDataException($"a message is longer than {MaxMessageBytes} bytes");
            message.Write(buffer, 0, result.Count);
            if (!result.EndOfMessage)
                continue;
            var bytes = message.ToArray();
            var isText = result.MessageType == WebSocketMessageType.Text;
            _mainThread.Post(() =>
            {
                if (isText)
                    TextReceived?.Invoke(System.Text.Encoding.UTF8.GetString(bytes));
                else
                    BinaryReceived?.Invoke(bytes);
            });
            // Frees the memory of a huge message instead of keeping it as long as the connection is open.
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
