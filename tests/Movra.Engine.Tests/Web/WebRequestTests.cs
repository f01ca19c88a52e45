/*
 * Checks WebRequest against a local TestServer, with a GameHost whose data lies in a temporary
 * folder, so that each test begins with an empty cache. A test sets the server's behaviour, sends
 * a request and calls RunUntilDone, which runs frames on the test's thread until the request is
 * over. It then looks at the outcome of the request and often at the raw text that the server
 * received.
 */
using Movra.Engine.Web;

namespace Movra.Engine.Tests.Web;

public sealed class WebRequestTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-test").FullName;
    private readonly TestServer _server = new();
    private readonly GameHost _host;

    public WebRequestTests() => _host = new GameHost(new HostOptions { DataFolder = _folder });

    private string Url => $"http://{_server.Address}/a?b=1";

    /// <summary>
    /// The host goes first, so that it no longer uses the server or the folder when they disappear.
    /// </summary>
    public void Dispose()
    {
        _host.Dispose();
        _server.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void A_reply_arrives_on_the_main_thread_with_its_headers_and_progress()
    {
        _server.Reply = _ => TestServer.Ok("hé", "X-Tag: one\r\nX-Tag: two\r\n");
        var callbackThread = 0;
        var progress = (0L, 0L);
        var request = WebRequest.Get(Url);
        request.Progressed = (received, total) => progress = (received, total);
        request.Send(_ => callbackThread = Environment.CurrentManagedThreadId);
        RunUntilDone(request);
        Assert.True(request.IsSuccess);
        // The server sends é as the single byte E9, which is not valid UTF-8 on its own, so it is
        // decoded as the replacement character. The progress still counts 2 bytes.
        Assert.Equal("h\uFFFD", request.Text);
        // Asks in lower case to show that the case of a header name does not matter, and that a
        // repeated header keeps all its values in order.
        Assert.Equal(["one", "two"], request.Headers!["x-tag"]);
        // RunUntilDone runs the frames on this thread, so equal thread ids prove that the callback
        // was not run by a network thread.
        Assert.Equal((Environment.CurrentManagedThreadId, (2L, 2L)), (callbackThread, progress));
        Assert.StartsWith("GET /a?b=1 ", _server.Requests[0]);
    }

    [Theory]
    [InlineData(WebBodyEncoding.Automatic, 256, false, "application/x-www-form-urlencoded", "a=1%262&t=xxxx")]
    [InlineData(WebBodyEncoding.Automatic, 257, false, "multipart/form-data", "name=\"t\"\r\n\r\nxxxx")]
    [InlineData(WebBodyEncoding.Automatic, 3, true, "multipart/form-data", "name=\"file\"; filename=\"file\"")]
    [InlineData(WebBodyEncoding.Json, 3, false, "application/json", "{\"a\":\"1\\u00262\",\"t\":\"xxx\"}")]
    public void Fields_are_encoded_as_their_content_requires(WebBodyEncoding encoding, int length, bool withBytes,
        string contentType,
        string expectedField)
    {
        _server.Reply = _ => TestServer.Ok("");
        var request = WebRequest.Post(Url).AddField("a", "1&2").AddField("t", new string('x', length))
            .AddHeader("X-One", "1");
        request.BodyEncoding = encoding;
        if (withBytes)
            request.AddField("file", [1, 2, 3]);
        RunUntilDone(request.Send());
        Assert.True(request.IsSuccess, request.Error);
        Assert.Contains(contentType, _server.Requests[0]);
        Assert.Contains(expectedField, _server.Requests[0]);
        Assert.Contains("X-One: 1", _server.Requests[0]);
    }

    /// <summary>
    /// An HTTP error status still finishes the request, though without success. The other rows are
    /// errors: a body cut off after 3 of 100 bytes, an announced length that is too large, a reply
    /// that is not HTTP, and a connection closed without a reply.
    /// </summary>
    [Theory]
    [InlineData("HTTP/1.1 500 Internal Server Error\r\nContent-Length: 2\r\n\r\nno", WebRequestState.Finished,
        "Internal Server Error")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\ncut", WebRequestState.Error, "")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 99999999999\r\n\r\n", WebRequestState.Error, "more than")]
    [InlineData("no http at all\r\n\r\n", WebRequestState.Error, "")]
    [InlineData(null, WebRequestState.Error, "")]
    public void A_failed_request_reports_the_reason(string? reply, WebRequestState state, string error)
    {
        _server.Reply = _ => reply;
        var request = RunUntilDone(WebRequest.Get(Url).Send());
        Assert.Equal((state, false), (request.State, request.IsSuccess));
        // Needed besides the next check, because every text contains the empty string that some
        // rows expect.
        Assert.NotEmpty(request.Error);
        Assert.Contains(error, request.Error);
        Assert.Equal(state == WebRequestState.Finished, request.Headers != null);
    }

    /// <summary>
    /// Covers a scheme other than HTTP, a text that is no address, and a port where no server is
    /// expected. Each must end as a state of the request and not as an exception from Send.
    /// </summary>
    [Theory]
    [InlineData("file:///etc/hostname")]
    [InlineData("nonsense")]
    [InlineData("http://127.0.0.1:1/")]
    public void Unreachable_addresses_are_errors(string url) =>
        Assert.Equal(WebRequestState.Error, RunUntilDone(WebRequest.Get(url).Send()).State);

    [Fact]
    public void A_request_ends_on_a_timeout_or_when_it_is_aborted()
    {
        // Reply is still null here, so the connection opens but no byte ever comes back.
        _server.KeepsConnectionOpen = true;
        WebService.Current.RequestTimeout = 0.2f;
        Assert.Equal("Processing the request Timed Out!", RunUntilDone(WebRequest.Get(Url).Send()).Error);
        // This address is reserved for documentation, so no server answers there.
        var unreachable = WebRequest.Get("http://192.0.2.1/");
        unreachable.ConnectTimeout = 0.2f;
        // Depending on the network, the attempt either hangs until the timeout or is rejected at
        // once, so both states are accepted.
        Assert.Contains(RunUntilDone(unreachable.Send()).State,
            new[] { WebRequestState.ConnectionTimedOut, WebRequestState.Error });

        // Long enough that the timeout cannot end the request before Abort does.
        WebService.Current.RequestTimeout = 20;
        var aborted = WebRequest.Get(Url).Send();
        aborted.Abort();
        Assert.Equal(WebRequestState.Aborted, RunUntilDone(aborted).State);
    }

    [Fact]
    public void The_cache_validates_its_copy_unless_the_version_is_known()
    {
        // Plays a server whose content never changes: it answers 304 without a body when the
        // client names the tag it already has.
        _server.Reply = r =>
            r.Contains("If-None-Match: \"v1\"")
                ? "HTTP/1.1 304 Not Modified\r\n\r\n"
                : TestServer.Ok("body", "ETag: \"v1\"\r\n");
        Assert.Equal(("body", false), Fetch(""));
        // Without a version the copy is used only after the server has confirmed it, which is why
        // two requests are counted although the second result comes from the cache.
        Assert.Equal(("body", true), Fetch(""));
        Assert.Equal(2, _server.Requests.Count);
        // A version that the cache does not know leads to a download. The next fetch with the same
        // version needs no request, so the count stops at 3.
        Assert.Equal(("body", false), Fetch("7"));
        Assert.Equal(("body", true), Fetch("7"));
        Assert.Equal(3, _server.Requests.Count);
        Assert.True(WebService.Current.Cache.Has(Url, "7"));
        Assert.False(WebService.Current.Cache.Has(Url, "8"));

        // A damaged copy in the cache is downloaded again.
        foreach (var file in Directory.GetFiles(Path.Combine(_folder, "web")))
            File.AppendAllText(file, "x");
        // Version 7 would otherwise come straight from the cache, so false shows that the damage
        // was noticed.
        Assert.Equal(("body", false), Fetch("7"));

        (string, bool) Fetch(string version)
        {
            var request = WebRequest.Get(Url);
            (request.UseCache, request.CacheVersion) = (true, version);
            RunUntilDone(request.Send());
            return (request.Text, request.IsFromCache);
        }
    }

    /// <summary>
    /// Runs frames because a request reports its progress and its end during them. The pause leaves
    /// time for the network, and the limit of 60 seconds of real time turns a hanging request into
    /// a failed test.
    /// </summary>
    private WebRequest RunUntilDone(WebRequest request)
    {
        var end = DateTime.UtcNow.AddSeconds(60);
        while (!request.IsDone && DateTime.UtcNow < end)
        {
            Thread.Sleep(1);
            _host.RunFrame(0.001f);
        }
        Assert.True(request.IsDone);
        return request;
    }
}
