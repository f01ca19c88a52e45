using System.Net;

namespace Movra.Engine.Web;

/// <summary>
/// The settings and resources that all web requests and sockets share, such as timeouts, proxy and cache.
/// </summary>
public sealed class WebService : IDisposable
{
    private const int MaxReplyMilliseconds = 500;

    private readonly CancellationTokenSource _ending = new();
    private readonly SocketsHttpHandler _handler;
    private long _busyUntil;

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

    public static WebService Current => GameHost.Current.GetService<WebService>();

    /// <summary>The default of <see cref="WebRequest.ConnectTimeout"/>, in seconds.</summary>
    public float ConnectTimeout { get; set; } = 20;

    /// <summary>The default of <see cref="WebRequest.Timeout"/>, in seconds.</summary>
    public float RequestTimeout { get; set; } = 60;

    public WebCache Cache { get; }

    /// <summary>
    /// Whether a reply is expected: a request or an attempt to connect is under way, or a socket has just sent a
    /// message.
    /// </summary>
    public bool IsBusy => PendingCount > 0 || Environment.TickCount64 < _busyUntil;

    /// <summary>
    /// The number of requests and attempts to connect whose result hasn't reached the main thread yet.
    /// </summary>
    public int PendingCount { get; internal set; }

    /// <summary>
    /// Waits briefly for calls from other threads. Meant for code that runs frames in a loop until a reply has arrived.
    /// </summary>
    public void WaitForActivity() =>
        GameHost.Current.MainThread.Wait(TimeSpan.FromMilliseconds(PendingCount > 0 ? 10 : 1));

    /// <summary>The number of messages that all sockets have sent.</summary>
    public int MessagesSent { get; private set; }

    internal HttpClient Client { get; }

    internal IWebProxy Proxy { get; } = new OutwardProxy();

    /// <summary>Cancelled when the game ends.</summary>
    internal CancellationToken ShutdownToken => _ending.Token;

    /// <summary>
    /// Opens a connection to a server in advance by fetching a small file, so that the first real request is faster.
    /// Errors are ignored.
    /// </summary>
    public void Preconnect(Uri file) => Task.Run(() => Client.GetByteArrayAsync(file, ShutdownToken));

    internal void OnMessageSent()
    {
        MessagesSent++;
        _busyUntil = Environment.TickCount64 + MaxReplyMilliseconds;
    }

    public void Dispose()
    {
        _ending.Cancel();
        Client.Dispose();
    }

    /// <summary>
    /// Uses the system's proxy except for connections to this machine, because the game's own server may run here.
    /// </summary>
    private sealed class OutwardProxy : IWebProxy
    {
        public ICredentials? Credentials { get; set; }

        public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);

        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }
}
