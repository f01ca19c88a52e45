using System.Net;

namespace Movra.Engine.Web;

/// <summary>What all web requests and sockets of a host share: time-outs, limits, the response cache.</summary>
public sealed class WebService : IDisposable
{
    private const int AnswerMilliseconds = 500;

    private readonly CancellationTokenSource _ending = new();
    private readonly SocketsHttpHandler _handler;
    private long _awaitedUntil;

    public WebService()
    {
        _handler = new SocketsHttpHandler
        {
            AutomaticDecompression = DecompressionMethods.All,
            ConnectCallback = WebRequest.ConnectAsync,
            Proxy = Proxy,
            UseCookies = false,
        };
        Client = new HttpClient(_handler) { Timeout = Timeout.InfiniteTimeSpan };
        Cache = new WebCache(Path.Combine(GameHost.Current.Options.DataFolder, "web"));
    }

    public static WebService Current => GameHost.Current.Service<WebService>();

    /// <summary>Seconds that a new request may take to reach the server.</summary>
    public float ConnectTimeout { get; set; } = 20;

    /// <summary>Seconds that a new request may take from there on.</summary>
    public float RequestTimeout { get; set; } = 60;

    public WebCache Cache { get; }

    /// <summary>
    /// Whether an answer is awaited: a request or a connection is under way, or a socket has just sent something.
    /// </summary>
    public bool IsBusy => PendingCount > 0 || Environment.TickCount64 < _awaitedUntil;

    /// <summary>Requests and attempts to connect whose end the main thread hasn't heard of.</summary>
    public int PendingCount { get; internal set; }

    /// <summary>For a caller that runs frames until an answer has come: rests until there may be news.</summary>
    public void WaitForActivity() =>
        GameHost.Current.MainThread.Wait(TimeSpan.FromMilliseconds(PendingCount > 0 ? 10 : 1));

    /// <summary>How many messages all sockets have sent.</summary>
    public int MessagesSent { get; private set; }

    internal HttpClient Client { get; }

    internal IWebProxy Proxy { get; } = new OutwardProxy();

    /// <summary>Cancelled when the host ends.</summary>
    internal CancellationToken Ending => _ending.Token;

    /// <summary>
    /// Opens a connection to a server for the first request, which is soon to come, by fetching a small file. It makes
    /// no difference when that fails.
    /// </summary>
    public void Preconnect(Uri file) => Task.Run(() => Client.GetByteArrayAsync(file, Ending));

    internal void NoteSent()
    {
        MessagesSent++;
        _awaitedUntil = Environment.TickCount64 + AnswerMilliseconds;
    }

    public void Dispose()
    {
        _ending.Cancel();
        Client.Dispose();
    }

    /// <summary>The system's proxy, but never for this machine itself: the game's own server may run here.</summary>
    private sealed class OutwardProxy : IWebProxy
    {
        public ICredentials? Credentials { get; set; }

        public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);

        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }
}
