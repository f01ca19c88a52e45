using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A complete game server for the players of this computer. Other computers can't reach it.</summary>
public sealed class LoopbackServer : IAsyncDisposable
{
    private const string DownloadPath = "/download/";

    private readonly WebApplication _app;
    private readonly TransactionRunner _transactions;

    private LoopbackServer(WebApplication app, TransactionRunner transactions, Uri address, StartupFiles files)
    {
        _app = app;
        _transactions = transactions;
        Address = address;
        Configuration = files.CreateServerConfiguration();
    }

    /// <summary>The URL for HTTP requests, with a "/" at its end.</summary>
    public Uri Address { get; }

    /// <summary>The server configuration with which clients connect to this server.</summary>
    public JsonObject Configuration { get; }

    /// <summary>For tests that read or change the server's data directly.</summary>
    internal TransactionRunner Transactions => _transactions;

    /// <exception cref="InvalidDataException">A file is damaged, or an option names a row that the tables don't
    /// have.</exception>
    public static async Task<LoopbackServer> StartAsync(LoopbackOptions options)
    {
        var databaseTask = Task.Run(() => new Database(options.DatabaseFile));
        // An empty builder reads no settings from the computer. Such settings could open the server to other computers.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Logging.AddSimpleConsole(console => console.SingleLine = true)
            .AddFilter("Microsoft", LogLevel.Error).AddFilter("Movra", LogLevel.Information)
            // Doesn't log why a start fails, because the caller gets the reason as an exception.
            .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None);
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, options.Port));
        // Limits the wait for open requests at shutdown. Those with a dead connection never end; all others take less
        // than a second.
        builder.Services.Configure<HostOptions>(static host => host.ShutdownTimeout = TimeSpan.FromSeconds(2));
        if (!options.IsStandalone)
            builder.Services.AddSingleton<IHostLifetime, EmbeddedLifetime>();
        var app = builder.Build();
        IDisposable? resource = null;
        var gameHandler = new TaskCompletionSource<RequestDelegate>(TaskCreationOptions.RunContinuationsAsynchronously);
        try
        {
            var database = await databaseTask;
            resource = database;
            var log = options.Log ?? app.Services.GetRequiredService<ILoggerFactory>().CreateLogger("Movra.Server");
            var address = new ServerAddress();
            var files = new StartupFiles(options.ContentFolder, address, log);
            var tables = new GameTables(options.ContentFolder, log);
            tables.CheckBundle();

            app.UseWebSockets();
            app.Run(context => Route(context, files, gameHandler.Task));
            try
            {
                await app.StartAsync();
            }
            catch (SocketException exception)
            {
                throw new IOException($"port {options.Port} can't be opened: {exception.Message}", exception);
            }
            address.Http = new Uri(app.Urls.First() + "/");
            options.OnListening?.Invoke(address.Http);

            var sockets = new SocketHub(options, log);
            // Closes all sockets at shutdown. Each is an open request, and the host waits for open requests.
            app.Lifetime.ApplicationStopping.Register(sockets.CloseAll);
            var clock = database.InTransaction(sql => TimeFeature.CreateClock(sql, options.Clock));
            var services = new TransactionServices(
                tables, clock, new Accounts(clock), address, files, sockets, options, log);
            if (options.Stage != "new" && !tables["stages"].ContainsKey(options.Stage))
                throw new InvalidDataException($"there is no stage \"{options.Stage}\"");
            var transactions = new TransactionRunner(database, services);
            resource = transactions;
            transactions.Run(Feature.InitializeAll);
            if (options.DatabaseFile != null)
                database.Vacuum();
            transactions.Run(Feature.ResumeAll);
            var (actions, payments, page) =
                (new ActionEndpoint(transactions, services), new PayService(transactions, options),
                    new PayPage(transactions));
            // Finds the actions now, because the first sign-in would otherwise have to wait for this.
            ActionTable.Prepare();
            gameHandler.SetResult(context =>
                HandleGameRequest(context, actions, () => sockets.Serve(context, transactions), payments, page));
            return new LoopbackServer(app, transactions, address.Http, files);
        }
        catch
        {
            gameHandler.TrySetResult(static context => EndWith(context, StatusCodes.Status503ServiceUnavailable));
            resource?.Dispose();
            await app.DisposeAsync();
            throw;
        }
    }

    /// <summary>
    /// For screenshots: sets the state in which the next new player starts, and moves the world's founding date so that
    /// an event begins now.
    /// </summary>
    public void SetStartingState(string startingState, string? runningEvent) => _transactions.Run(tx =>
    {
        tx.Services.Options.Stage = startingState;
        tx.Calendar.SetFounding(runningEvent);
    });

    /// <summary>
    /// Whether a failed start is due to files, ports or options. The exception's message then contains all that a
    /// player needs to know.
    /// </summary>
    public static bool IsEnvironmentError(Exception exception) =>
        exception is IOException or InvalidDataException or UnauthorizedAccessException
            or Microsoft.Data.Sqlite.SqliteException;

    public async ValueTask DisposeAsync()
    {
        await _app.StopAsync(new CancellationToken(canceled: true));
        await _app.DisposeAsync();
        _transactions.Dispose();
    }

    public Task WaitForShutdownAsync() => _app.WaitForShutdownAsync();

    private static async Task Route(HttpContext context, StartupFiles files, Task<RequestDelegate> gameHandler)
    {
        // Refuses requests from web pages in a browser. A page can reach this server through a host name of its own, by
        // a request with its own origin, or by using a URL of the server as an image.
        if (!IsLocal("http://" + context.Request.Host) || context.Request.Headers.Origin.Any(origin => !IsLocal(origin))
            || context.Request.Headers["Sec-Fetch-Site"] == "cross-site")
            await EndWith(context, StatusCodes.Status403Forbidden);
        else if (PathOf(context) is var path && path.StartsWith(DownloadPath, StringComparison.Ordinal))
            await files.Handle(context, path[DownloadPath.Length..]);
        else
            await (await gameHandler)(context);
    }

    private static Task HandleGameRequest(HttpContext context, ActionEndpoint actions, Func<Task> serveSocket,
        PayService payments,
        PayPage page) =>
            PathOf(context) switch
            {
                "/proxy.php" or "/index.php" => actions.Handle(context),
                "/" + PayService.Path => payments.Handle(context),
                "/" + PayPage.Path => page.Handle(context),
                "/socket" when context.WebSockets.IsWebSocketRequest => serveSocket(),
                "/" or "/ping" or "/speedtest.php" => context.Response.WriteAsync("ok"),
                var path when path.StartsWith("/head/", StringComparison.Ordinal) => actions.HandlePortrait(context,
                    path["/head/".Length..]),
                _ => EndWith(context, StatusCodes.Status404NotFound),
            };

    /// <summary>
    /// Returns the path of a request with a single "/" at its start. Some clients send two, because they append a path
    /// with a "/" to the server's URL, which already ends with one.
    /// </summary>
    private static string PathOf(HttpContext context) => "/" + context.Request.Path.Value!.TrimStart('/');

    private static bool IsLocal(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.IsLoopback && !uri.IsFile;

    private static Task EndWith(HttpContext context, int status)
    {
        context.Response.StatusCode = status;
        return Task.CompletedTask;
    }
}
