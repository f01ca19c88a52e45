using System.Text;

namespace Movra.Engine.Web;

/// <summary>
/// One HTTP request. Set it up, <see cref="Send"/> it and yield it in a step routine or hand over a call: everything
/// that it tells changes on the main thread only, between frames.
/// </summary>
public sealed partial class WebRequest : IOperation
{
    private readonly List<(string Name, string? Text, byte[]? Bytes, string? FileName)> _fields = [];
    private readonly List<(string Name, string Value)> _headers = [];
    private byte[]? _rawBody;
    private string _rawType = "";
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
    /// Whether nobody on the way can read what is sent to an address: it is encrypted, or stays on this machine.
    /// </summary>
    public static bool IsConfidential(Uri address) =>
        address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);

    public string Url { get; }

    public HttpMethod Method { get; }

    public WebBody Body { get; set; }

    /// <summary>Seconds to reach the server.</summary>
    public float ConnectTimeout { get; set; } = WebService.Current.ConnectTimeout;

    /// <summary>Seconds from there on.</summary>
    public float Timeout { get; set; } = WebService.Current.RequestTimeout;

    /// <summary>A longer answer is an error.</summary>
    public long MaxBytes { get; set; } = 256 << 20;

    /// <summary>
    /// Keeps the answer to a GET on disk. The server is asked whether it still holds, unless there is a version.
    /// </summary>
    public bool UseCache { get; set; }

    /// <summary>
    /// What the address leads to in which version: a kept answer of the same version is taken without asking.
    /// </summary>
    public string CacheVersion { get; set; } = "";

    /// <summary>Hears bytes received and the whole length, which is 0 when the server doesn't tell it.</summary>
    public Action<long, long>? Progressed { get; set; }

    public WebState State { get; private set; }

    public bool IsDone => State > WebState.Processing;

    /// <summary>The server answered with a status from 200 to 299, or 304.</summary>
    public bool IsSuccess => State == WebState.Finished && StatusCode is (>= 200 and < 300) or 304;

    /// <summary>0 without an answer.</summary>
    public int StatusCode { get; private set; }

    public string StatusMessage { get; private set; } = "";

    /// <summary>The response headers by name in any letter case; null without an answer.</summary>
    public IReadOnlyDictionary<string, List<string>>? Headers { get; private set; }

    public byte[] Bytes { get; private set; } = [];

    /// <summary>The answer read as UTF-8.</summary>
    public string Text => _text ??= Encoding.UTF8.GetString(Bytes);

    public bool IsFromCache { get; private set; }

    public Exception? Exception { get; private set; }

    /// <summary>
    /// Why it failed: the status message of the answer or what kept it from coming; empty after a success.
    /// </summary>
    public string Error => IsSuccess || !IsDone ? "" : State switch
    {
        WebState.Finished => StatusMessage,
        WebState.Aborted => "Request Aborted!",
        WebState.ConnectionTimedOut => "Connection Timed Out!",
        WebState.TimedOut => "Processing the request Timed Out!",
        _ => Exception?.Message ?? "network unknown error",
    };

    public WebRequest Header(string name, string value)
    {
        _headers.Add((name, value));
        return this;
    }

    public WebRequest Field(string name, string value)
    {
        _fields.Add((name, value, null, null));
        return this;
    }

    public WebRequest Field(string name, byte[] value, string? fileName = null)
    {
        _fields.Add((name, null, value, fileName ?? name));
        return this;
    }

    /// <summary>Sends these bytes instead of fields.</summary>
    public WebRequest Raw(byte[] body, string contentType)
    {
        (_rawBody, _rawType) = (body, contentType);
        return this;
    }

    public WebRequest Send(Action<WebRequest>? completed = null)
    {
        if (State != WebState.Initial)
            throw new InvalidOperationException("a request is sent once");
        _completed = completed;
        State = WebState.Queued;
        Begin();
        return this;
    }
}
