using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A whole game server for the players of this machine, reachable from this machine only.</summary>
public sealed class LoopbackServer : IAsyncDisposable
{
    private const string Downloads = "/download/";

    private readonly WebApplication _app;
    private readonly TransactionRunner _transactions;

    private LoopbackServer(WebApplication app, TransactionRunner transactions, Uri address, StartupFiles files)
    {
        _app = app;
        _transactions = transactions;
        Address = address;
        Configuration = files.ServerConfiguration();
    }

    /// <summary>The HTTP line, with a "/" at its end.</summary>
    public Uri Address { get; }

    /// <summary>The server configuration that leads a client here.</summary>
    public JsonObject Configuration { get; }

    /// <summary>For tests that look behind the actions.</summary>
    internal TransactionRunner Transactions => _transactions;

    /// <exception cref="InvalidDataException">The database is damaged, or the options name what the tables don't
    /// have.</exception>
    public static async Task<LoopbackServer> StartAsync(LoopbackOptions options)
    {
        var opening = Task.Run(() => new Database(options.DatabaseFile));
        // An empty builder reads no settings from the machine, which could open the server to others.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Logging.AddSimpleConsole(console => console.SingleLine = true)
            .AddFilter("Microsoft", LogLevel.Error).AddFilter("Movra", LogLevel.Information)
            // Why it can't start is thrown at the caller.
            .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None);
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, options.Port));
        // A request whose line has died never ends; all others take no second.
        builder.Services.Configure<HostOptions>(static host => host.ShutdownTimeout = TimeSpan.FromSeconds(2));
        if (!options.IsProgram)
            builder.Services.AddSingleton<IHostLifetime, GuestLifetime>();
        var app = builder.Build();
        IDisposable? opened = null;
        var game = new TaskCompletionSource<RequestDelegate>(TaskCreationOptions.RunContinuationsAsynchronously);
        try
        {
            var database = await opening;
            opened = database;
            var log = options.Log ?? app.Services.GetRequiredService<ILoggerFactory>().CreateLogger("Movra.Server");
            var address = new ServerAddress();
            var files = new StartupFiles(options.ContentFolder, address, log);
            var tables = new GameTables(options.ContentFolder, log);
            tables.CheckBundle();

            app.UseWebSockets();
            app.Run(context => Route(context, files, game.Task));
            try
            {
                await app.StartAsync();
            }
            catch (SocketException fault)
            {
                throw new IOException($"port {options.Port} can't be opened: {fault.Message}", fault);
            }
            address.Http = new Uri(app.Urls.First() + "/");
            options.Listening?.Invoke(address.Http);

            var sockets = new SocketHub(options, log);
            // The host ends once no request is open, and each socket is one.
            app.Lifetime.ApplicationStopping.Register(sockets.CloseAll);
            var clock = database.InTransaction(sql => TimeFeature.ClockOf(sql, options.Clock));
            var services = new ActionServices(
                tables, clock, new Accounts(clock), address, files, sockets, options, log);
            if (options.Stage != "new" && !tables["stages"].ContainsKey(options.Stage))
                throw new InvalidDataException($"there is no stage \"{options.Stage}\"");
            var transactions = new TransactionRunner(database, services);
            opened = transactions;
            transactions.Run(Feature.InitializeAll);
            if (options.DatabaseFile != null)
                database.Vacuum();
            transactions.Run(Feature.ResumeAll);
            var (actions, payments, page) =
                (new ActionEndpoint(transactions, services), new PayService(transactions, options),
                    new PayPage(transactions));
            // Else the first sign-in would wait for it.
            ActionTable.Prepare();
            game.SetResult(context =>
                Play(context, actions, () => sockets.Serve(context, transactions), payments, page));
            return new LoopbackServer(app, transactions, address.Http, files);
        }
        catch
        {
            game.TrySetResult(static context => End(context, StatusCodes.Status503ServiceUnavailable));
            opened?.Dispose();
            await app.DisposeAsync();
            throw;
        }
    }

    /// <summary>
    /// For pictures of screens: the next new player is of another stage, and the calendar is at another event.
    /// </summary>
    public void Prepare(string stage, string? runningEvent) => _transactions.Run(tx =>
    {
        tx.Services.Options.Stage = stage;
        tx.Calendar.Begin(runningEvent);
    });

    /// <summary>
    /// Whether a failed start is due to files, ports or options, and its message says all that a player needs.
    /// </summary>
    public static bool IsEnvironmentError(Exception fault) =>
        fault is IOException or InvalidDataException or UnauthorizedAccessException or Microsoft.Data.Sqlite.SqliteException;

    public async ValueTask DisposeAsync()
    {
        await _app.StopAsync(new CancellationToken(canceled: true));
        await _app.DisposeAsync();
        _transactions.Dispose();
    }

    public Task WaitForShutdownAsync() => _app.WaitForShutdownAsync();

    private static async Task Route(HttpContext context, StartupFiles files, Task<RequestDelegate> game)
    {
        // A page in a browser can reach this machine too: under a name of its own, with its origin, or by the address
        // of a picture.
        if (!IsHere("http://" + context.Request.Host) || context.Request.Headers.Origin.Any(origin => !IsHere(origin))
            || context.Request.Headers["Sec-Fetch-Site"] == "cross-site")
            await End(context, StatusCodes.Status403Forbidden);
        else if (PathOf(context) is var path && path.StartsWith(Downloads, StringComparison.Ordinal))
            await files.Handle(context, path[Downloads.Length..]);
        else
            await (await game)(context);
    }

    private static Task Play(HttpContext context, ActionEndpoint actions, Func<Task> socket, PayService payments,
        PayPage page) =>
            PathOf(context) switch
            {
                "/proxy.php" or "/index.php" => actions.Handle(context),
                "/" + PayService.Path => payments.Handle(context),
                "/" + PayPage.Path => page.Handle(context),
                "/socket" when context.WebSockets.IsWebSocketRequest => socket(),
                "/" or "/ping" or "/speedtest.php" => context.Response.WriteAsync("ok"),
                var path when path.StartsWith("/head/", StringComparison.Ordinal) => actions.HandlePortrait(context,
                    path["/head/".Length..]),
                _ => End(context, StatusCodes.Status404NotFound),
            };

    /// <summary>Some requests join the line's "/" with a path that begins with one.</summary>
    private static string PathOf(HttpContext context) => "/" + context.Request.Path.Value!.TrimStart('/');

    private static bool IsHere(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.IsLoopback && !uri.IsFile;

    private static Task End(HttpContext context, int status)
    {
        context.Response.StatusCode = status;
        return Task.CompletedTask;
    }
}
