using System.Net;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A whole game server for the players of this machine, reachable from this machine only.</summary>
public sealed class LoopbackServer : IAsyncDisposable
{
    private readonly WebApplication _app;
    private readonly Database _database;
    private readonly SocketHub _sockets;

    private LoopbackServer(WebApplication app, Database database, SocketHub sockets, Uri address, StartupFiles files)
    {
        _app = app;
        _database = database;
        _sockets = sockets;
        Address = address;
        Configuration = files.ServerConfiguration();
    }

    /// <summary>The HTTP line, with a "/" at its end.</summary>
    public Uri Address { get; }

    /// <summary>The server configuration that leads a client here.</summary>
    public JsonObject Configuration { get; }

    public static async Task<LoopbackServer> StartAsync(LoopbackOptions options)
    {
        // An empty builder reads no settings from the machine, which could open the server to others.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Logging.AddSimpleConsole(console => console.SingleLine = true)
            .AddFilter("Microsoft", LogLevel.Error).AddFilter("Movra", LogLevel.Information)
            // Why it can't start is thrown at the caller.
            .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None);
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, options.Port));
        if (!options.IsProgram)
            builder.Services.AddSingleton<IHostLifetime, GuestLifetime>();
        var app = builder.Build();
        var database = new Database(options.DatabaseFile);
        try
        {
            var log = app.Services.GetRequiredService<ILoggerFactory>().CreateLogger("Movra.Server");
            var address = new ServerAddress();
            var files = new StartupFiles(options.ContentFolder, address, log);
            var tables = new GameTables(options.ContentFolder, log);
            var accounts = new Accounts(options.Clock);
            var sockets = new SocketHub(database, accounts, tables, options, log);
            var actions = new ActionEndpoint(database, accounts, tables, sockets, address, files, options, log);
            var payments = new PayService(database, actions.Services, options);

            app.UseWebSockets();
            app.Run(context => Route(context, files, actions, sockets, payments));
            await app.StartAsync();
            address.Http = new Uri(app.Urls.First() + "/");
            return new LoopbackServer(app, database, sockets, address.Http, files);
        }
        catch
        {
            database.Dispose();
            await app.DisposeAsync();
            throw;
        }
    }

    public async ValueTask DisposeAsync()
    {
        _sockets.CloseAll();
        await _app.StopAsync(new CancellationToken(canceled: true));
        await _app.DisposeAsync();
        _database.Dispose();
    }

    public Task WaitForShutdownAsync() => _app.WaitForShutdownAsync();

    private static Task Route(HttpContext context, StartupFiles files, ActionEndpoint actions, SocketHub sockets, PayService payments)
    {
        // Some requests join the line's "/" with a path that begins with one.
        var path = "/" + context.Request.Path.Value!.TrimStart('/');
        if (path.StartsWith("/download/", StringComparison.Ordinal))
            return files.Answer(context, path["/download/".Length..]);
        return path switch
        {
            "/proxy.php" or "/index.php" => actions.Answer(context),
            "/" + PayService.Path => payments.Answer(context),
            "/socket" when context.WebSockets.IsWebSocketRequest => sockets.Serve(context),
            "/" or "/ping" or "/speedtest.php" => context.Response.WriteAsync("ok"),
            _ when path.StartsWith("/head/", StringComparison.Ordinal) => actions.AnswerHead(context, path["/head/".Length..]),
            _ => NotFound(context),
        };
    }

    private static Task NotFound(HttpContext context)
    {
        context.Response.StatusCode = StatusCodes.Status404NotFound;
        return Task.CompletedTask;
    }
}
