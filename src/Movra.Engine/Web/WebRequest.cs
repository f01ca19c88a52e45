using System.Text;

namespace Movra.Engine.Web;

/// <summary>
/// An HTTP request. To wait for the reply, pass a handler to <see cref="Send"/> or yield the request in a coroutine.
/// The properties change only on the main thread, between frames.
/// </summary>
public sealed partial class WebRequest : IOperation
{
    private readonly List<(string Name, string? Text, byte[]? Bytes, string? FileName)> _fields = [];
    private readonly List<(string Name, string Value)> _headers = [];
    private byte[]? _rawBody;
    private string _rawContentType = "";
    private string? _text;
    private Action<WebRequest>? _completed;

    public WebRequest(string url, HttpMethod method)
    {
        Url = url;
        Method = method;
    }

    public static WebRequest Get(string url) => new(url, HttpMethod.Get);

    public static WebRequest Post(string url) => new(url, HttpMethod.Post);

    /// <summary>
    /// Whether data sent to an address is encrypted or stays on this machine, so that nobody else can read it.
    /// </summary>
    public static bool IsConfidential(Uri address) =>
        address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);

    public string Url { get; }

    public HttpMethod Method { get; }

    public WebBodyEncoding BodyEncoding { get; set; }

    /// <summary>The maximum number of seconds until the connection is open.</summary>
    public float ConnectTimeout { get; set; } = WebService.Current.ConnectTimeout;

    /// <summary>The maximum number of seconds from the open connection to the end of the reply.</summary>
    public float Timeout { get; set; } = WebService.Current.RequestTimeout;

    /// <summary>The maximum length of the reply in bytes. A longer reply is an error.</summary>
    public long MaxReplyBytes { get; set; } = 256 << 20;

    /// <summary>
    /// Whether the reply to a GET request is cached on disk. Without a <see cref="CacheVersion"/>, the server is asked
    /// each time whether the cached reply is still current.
    /// </summary>
    public bool UseCache { get; set; }

    /// <summary>
    /// The version of the file at the URL. A cached reply of the same version is used without asking the server.
    /// </summary>
    public string CacheVersion { get; set; } = "";

    /// <summary>
    /// Called with the number of bytes received and the total length, which is 0 if the server doesn't report it.
    /// </summary>
    public Action<long, long>? Progressed { get; set; }

    public WebRequestState State { get; private set; }

    public bool IsDone => State > WebRequestState.Processing;

    /// <summary>Whether the server has replied with a status from 200 to 299, or 304.</summary>
    public bool IsSuccess => State == WebRequestState.Finished && StatusCode is (>= 200 and < 300) or 304;

    /// <summary>The HTTP status; 0 if there is no reply.</summary>
    public int StatusCode { get; private set; }

    public string StatusMessage { get; private set; } = "";

    /// <summary>The headers of the reply, whose names aren't case-sensitive; null if there is no reply.</summary>
    public IReadOnlyDictionary<string, List<string>>? Headers { get; private set; }

    public byte[] Bytes { get; private set; } = [];

    /// <summary>The body of the reply, read as UTF-8.</summary>
    public string Text => _text ??= Encoding.UTF8.GetString(Bytes);

    public bool IsFromCache { get; private set; }

    public Exception? Exception { get; private set; }

    /// <summary>
    /// Why the request failed: the status message of the reply, or the reason why there is none. Empty after a success.
    /// </summary>
    public string Error => IsSuccess || !IsDone ? "" : State switch
    {
        WebRequestState.Finished => StatusMessage,
        WebRequestState.Aborted => "Request Aborted!",
        WebRequestState.ConnectionTimedOut => "Connection Timed Out!",
        WebRequestState.TimedOut => "Processing the request Timed Out!",
        _ => Exception?.Message ?? "network unknown error",
    };

    public WebRequest AddHeader(string name, string value)
    {
        _headers.Add((name, value));
        return this;
    }

    public WebRequest AddField(string name, string value)
    {
        _fields.Add((name, value, null, null));
        return this;
    }

    public WebRequest AddField(string name, byte[] value, string? fileName = null)
    {
        _fields.Add((name, null, value, fileName ?? name));
        return this;
    }

    /// <summary>Sets a body that is sent instead of the fields.</summary>
    public WebRequest Raw(byte[] body, string contentType)
    {
        (_rawBody, _rawContentType) = (body, contentType);
        return this;
    }

    public WebRequest Send(Action<WebRequest>? completed = null)
    {
        if (State != WebRequestState.Initial)
            throw new InvalidOperationException("a request can only be sent once");
        _completed = completed;
        State = WebRequestState.Queued;
        StartTransfer();
        return this;
    }
}
