namespace Movra.Game;

/// <summary>
/// Makes HTTP requests. URLs without a scheme are relative to <see cref="ResourceManager.serverUrl"/>. Failures are
/// reported in the result's error, never thrown.
/// </summary>
public class HttpController : XSmartBehaviour
{
    private const string BalanceNumberKey = "url_uid";

    public delegate void GetHandler(string url, string error, string text);

    public delegate void PostHandler(string url, object body, string error, string? text);

    /// <summary>
    /// Whether to add "uid" to every URL: a random number from 1 to 999 by which servers balance their load. The number
    /// is stored, so it stays the same for this installation.
    /// </summary>
    public bool append_balance_uid_to_url { get; set; } = true;

    /// <summary>Requests a URL. The routine's result is a <see cref="GetResult"/>.</summary>
    public IEnumerator GetAsync(string url)
    {
        var request = WebRequest.Get(__TranslateUrl(url)).Send();
        yield return request;
        yield return new GetResult(GetRequestError(request), GetReplyText(request));
    }

    /// <summary>Posts a text as the field "data". The routine's result is a <see cref="PostResult"/>.</summary>
    public IEnumerator PostAsync(string url, string body) => PostAsync(NewPost(url, body), body.Length);

    /// <summary>Posts the tree's members as fields. The routine's result is a <see cref="PostResult"/>.</summary>
    public IEnumerator PostAsync(string url, JsonTree body) =>
        PostAsync(NewPost(url, body, "PostAsync", out var length), length);

    /// <summary>
    /// Posts bytes as a file, together with the access token. The routine's result is a <see cref="PostResult"/>.
    /// </summary>
    public IEnumerator UploadAsync(string url, string key, byte[] bytes) => PostAsync(
        WebRequest.Post(__TranslateUrl(url)).AddField("access_token", ZubBridge.instance.access_token)
            .AddField(key, bytes),
        bytes.Length,
        static result => Log.Info("status:" + result.error));

    public void Get(string url, GetHandler handler) => StartRoutine(__Get(url, handler));

    public void Post(string url, string body, PostHandler handler, Dictionary<string, string> headers) =>
        StartRoutine(__Post(NewPost(url, body), url, body, handler, headers));

    public void Post(string url, JsonTree body, PostHandler handler, Dictionary<string, string> headers) =>
        StartRoutine(__Post(NewPost(url, body, "Post", out _), url, body, handler, headers));

    /// <summary>Returns "ok", the HTTP status message, or the reason why no reply came.</summary>
    public static string GetRequestError(WebRequest request) =>
        request.IsSuccess ? "ok" : request.Error is { Length: > 0 } error ? error : "network unknown error";

    public string __TranslateUrl(string url)
    {
        var full = url.Trim();
        if (!url.StartsWith("http", StringComparison.Ordinal))
        {
            if (ResourceManager.serverUrl.Length == 0)
            {
                Log.Error("serverUrl not config");
                return full;
            }
            full = $"{ResourceManager.serverUrl.TrimEnd('/')}/{(url.StartsWith('/') ? url[1..] : url)}";
        }
        return append_balance_uid_to_url ? $"{full}{(full.Contains('?') ? '&' : '?')}uid={GetBalanceNumber()}" : full;
    }

    private static int GetBalanceNumber()
    {
        var preferences = PreferenceStore.Current;
        var number = preferences.GetInt(BalanceNumberKey);
        if (number == 0)
            preferences.SetInt(BalanceNumberKey, number = GlobalManager.random.Next(1, 1000));
        return number;
    }

    private static string GetReplyText(WebRequest request) => request.IsSuccess ? request.Text : "";

    private static IEnumerator PostAsync(WebRequest request, int length, Action<PostResult>? onEnd = null)
    {
        DebugInfo.AddMsgStat(http: true, send: true, length);
        yield return request.Send();
        var result = new PostResult(request.Headers, GetRequestError(request), GetReplyText(request));
        if (request.IsSuccess)
            DebugInfo.AddMsgStat(http: true, send: false, result.text.Length);
        onEnd?.Invoke(result);
        yield return result;
    }

    private WebRequest NewPost(string url, string body) => WebRequest.Post(__TranslateUrl(url)).AddField("data", body);

    private WebRequest NewPost(string url, JsonTree body, string caller, out int length)
    {
        var request = WebRequest.Post(__TranslateUrl(url));
        length = 0;
        foreach (var (key, value) in body)
        {
            if (value is null)
            {
                Log.Error($"{caller} value null {Secrets.Mask(url)},{key}");
                continue;
            }
            var text = JsonTree.ToText(value);
            length += text.Length;
            request.AddField(key, text);
        }
        return request;
    }

    private IEnumerator __Get(string url, GetHandler handler)
    {
        var request = WebRequest.Get(__TranslateUrl(url)).Send();
        yield return request;
        handler(request.Url, GetRequestError(request), GetReplyText(request));
    }

    private IEnumerator __Post(WebRequest request, string url, object body, PostHandler handler,
        Dictionary<string, string> headers)
    {
        foreach (var (name, value) in headers)
            request.AddHeader(name, value);
        if (headers.GetValueOrDefault("Content-Type") == "application/json")
            request.BodyEncoding = WebBodyEncoding.Json;
        yield return request.Send();
        handler(url, body, GetRequestError(request), request.IsSuccess ? request.Text : null);
    }
}
