using System.Net.Sockets;
using System.Text;
using System.Text.Json;

namespace Movra.Engine.Web;

public sealed partial class WebRequest
{
    private const int MaxPlainFieldLength = 256;

    private static readonly HttpRequestOptionsKey<WebRequest> s_requestKey = new("request");

    private readonly MainThreadQueue _mainThread = GameHost.Current.MainThread;
    private readonly WebService _service = WebService.Current;
    private CancellationTokenSource _cancel = new();
    private bool _aborted;
    private volatile bool _connectTimedOut;
    private long _received;
    private int _progressPosted;

    /// <summary>Cancels the request. Its handler is still called, soon afterwards on the main thread.</summary>
    public void Abort()
    {
        _aborted = true;
        try
        {
            _cancel.Cancel();
        }
        catch (ObjectDisposedException)
        {
            // There is nothing to cancel, because the request has just ended.
        }
    }

    /// <summary>
    /// Opens the connection for a request. Once the connection is open, the request's <see cref="Timeout"/> starts
    /// again.
    /// </summary>
    internal static async ValueTask<Stream> ConnectAsync(SocketsHttpConnectionContext context, CancellationToken cancel)
    {
        context.InitialRequestMessage.Options.TryGetValue(s_requestKey, out var request);
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        if (request != null)
        {
            timeout.CancelAfter(Seconds(request.ConnectTimeout));
            request.RestartTimeout(request.ConnectTimeout + request.Timeout);
        }
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(context.DnsEndPoint, timeout.Token).ConfigureAwait(false);
            request?.RestartTimeout(request.Timeout);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch (OperationCanceledException) when (request != null && !cancel.IsCancellationRequested)
        {
            socket.Dispose();
            request._connectTimedOut = true;
            throw;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    private static TimeSpan Seconds(float seconds) => TimeSpan.FromSeconds(Math.Clamp(seconds, 0, 1_000_000));

    private void RestartTimeout(float seconds)
    {
        try
        {
            _cancel.CancelAfter(Seconds(seconds));
        }
        catch (ObjectDisposedException)
        {
            // The request has already been completed over another connection.
        }
    }

    private void StartTransfer()
    {
        _cancel = CancellationTokenSource.CreateLinkedTokenSource(_service.ShutdownToken);
        _cancel.CancelAfter(Seconds(Timeout));
        _service.PendingCount++;
        Task.Run(TransferAsync);
    }

    private async Task TransferAsync()
    {
        Action finish;
        try
        {
            finish = await FetchAsync(_cancel.Token).ConfigureAwait(false);
        }
        catch (Exception e)
        {
            var state = _aborted ? WebRequestState.Aborted
                : _connectTimedOut ? WebRequestState.ConnectionTimedOut
                : e is OperationCanceledException && _cancel.IsCancellationRequested ? WebRequestState.TimedOut
                : WebRequestState.Error;
            finish = () => (State, Exception) = (state, e);
        }
        _cancel.Dispose();
        _mainThread.Post(() =>
        {
            _service.PendingCount--;
            finish();
            _completed?.Invoke(this);
        });
    }

    private async Task<Action> FetchAsync(CancellationToken cancel)
    {
        var cached = UseCache && Method == HttpMethod.Get ? _service.Cache.Read(Url, CacheVersion) : null;
        if (cached != null && CacheVersion.Length > 0)
            return () => SetReply(200, "OK", [], cached.Body, fromCache: true);
        _mainThread.Post(() =>
        {
            if (!IsDone)
                State = WebRequestState.Processing;
        });
        using var message = CreateMessage(cached);
        using var response = await _service.Client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, cancel)
            .ConfigureAwait(false);
        var status = (int)response.StatusCode;
        var reason = response.ReasonPhrase ?? "";
        var headers = new Dictionary<string, List<string>>(StringComparer.OrdinalIgnoreCase);
        foreach (var (name, values) in response.Headers.Concat(response.Content.Headers))
            headers[name] = [.. values];
        if (cached != null && status == 304)
            return () => SetReply(200, "OK", headers, cached.Body, fromCache: true);
        var body = await ReadAsync(response.Content, cancel).ConfigureAwait(false);
        if (UseCache && Method == HttpMethod.Get && status == 200)
            _service.Cache.Write(Url, CacheVersion,
                new WebCacheEntry(response.Headers.ETag?.ToString(),
                    response.Content.Headers.LastModified) { Body = body });
        return () => SetReply(status, reason, headers, body, fromCache: false);
    }

    private void SetReply(int status, string reason, Dictionary<string, List<string>> headers, byte[] body,
        bool fromCache)
    {
        StatusCode = status;
        StatusMessage = reason;
        Headers = headers;
        Bytes = body;
        IsFromCache = fromCache;
        State = WebRequestState.Finished;
    }

    private async Task<byte[]> ReadAsync(HttpContent content, CancellationToken cancel)
    {
        var total = content.Headers.ContentLength ?? 0;
        if (total > MaxReplyBytes)
            throw new InvalidDataException($"the reply has {total} bytes, more than {MaxReplyBytes}");
        using var stream = await content.ReadAsStreamAsync(cancel).ConfigureAwait(false);
        // Doesn't trust the announced length: the buffer grows with the data that really arrives.
        var body = new MemoryStream((int)Math.Min(total, 1 << 20));
        var buffer = new byte[64 << 10];
        int count;
        while ((count = await stream.ReadAsync(buffer, cancel).ConfigureAwait(false)) > 0)
        {
            if (body.Length + count > MaxReplyBytes)
                throw new InvalidDataException($"the reply is longer than {MaxReplyBytes} bytes");
            body.Write(buffer, 0, count);
            ReportProgress(body.Length, total);
        }
        return body.ToArray();
    }

    /// <summary>
    /// Reports the progress on the main thread. At most one report is pending, however many packets arrive.
    /// </summary>
    private void ReportProgress(long received, long total)
    {
        Volatile.Write(ref _received, received);
        if (Progressed == null || Interlocked.Exchange(ref _progressPosted, 1) == 1)
            return;
        _mainThread.Post(() =>
        {
            Volatile.Write(ref _progressPosted, 0);
            Progressed?.Invoke(Volatile.Read(ref _received), total);
        });
    }

    private HttpRequestMessage CreateMessage(WebCacheEntry? cached)
    {
        var message = new HttpRequestMessage(Method, Url) { Content = CreateContent() };
        message.Options.Set(s_requestKey, this);
        foreach (var (name, value) in _headers)
            if (!message.Headers.TryAddWithoutValidation(name, value) && message.Content != null)
            {
                message.Content.Headers.Remove(name);
                message.Content.Headers.TryAddWithoutValidation(name, value);
            }
        if (cached?.ETag != null)
            message.Headers.TryAddWithoutValidation("If-None-Match", cached.ETag);
        if (cached?.LastModified != null)
            message.Headers.IfModifiedSince = cached.LastModified;
        return message;
    }

    private HttpContent? CreateContent()
    {
        if (_rawBody != null)
        {
            var raw = new ByteArrayContent(_rawBody);
            raw.Headers.TryAddWithoutValidation("Content-Type", _rawContentType);
            return raw;
        }
        if (_fields.Count == 0 && Method == HttpMethod.Get)
            return null;
        if (BodyEncoding == WebBodyEncoding.Json)
        {
            var json = new ByteArrayContent(JsonSerializer.SerializeToUtf8Bytes(
                _fields.ToDictionary(f => f.Name, f => f.Text ?? Convert.ToBase64String(f.Bytes!))));
            json.Headers.TryAddWithoutValidation("Content-Type", "application/json");
            return json;
        }
        var multipart = BodyEncoding == WebBodyEncoding.Multipart
            || (BodyEncoding == WebBodyEncoding.Automatic
                && _fields.Exists(static f => f.Bytes != null || f.Text!.Length > MaxPlainFieldLength));
        if (!multipart)
            return new FormUrlEncodedContent(
                _fields.Select(f => KeyValuePair.Create(f.Name, f.Text ?? Convert.ToBase64String(f.Bytes!))));
        var form = new MultipartFormDataContent();
        foreach (var (name, text, bytes, fileName) in _fields)
        {
            if (bytes != null)
                form.Add(new ByteArrayContent(bytes), Quote(name), Quote(fileName!));
            else
                form.Add(new StringContent(text!, Encoding.UTF8), Quote(name));
        }
        return form;

        // Puts a name in quotes, because some servers don't understand names without them.
        static string Quote(string name) =>
            "\"" + name.Replace("\"", "%22").Replace("\r", "%0D").Replace("\n", "%0A") + "\"";
    }
}
