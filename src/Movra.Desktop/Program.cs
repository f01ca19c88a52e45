using Movra.Desktop;
using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Drawing;
using Movra.Engine.Web;
using Movra.Game;
using Movra.Server;

if (ProgramOptions.Read(args) is not { } options)
{
    Console.Error.WriteLine(ProgramOptions.Usage);
    return 2;
}
var cause = DataFolder.Prepare(options.DataFolder, out var folderLock);
using var heldLock = folderLock;
if (cause != null)
{
    Console.Error.WriteLine($"The game can't start: {cause}");
    return 1;
}
var host = new HostOptions { DataFolder = options.DataFolder };
if (!Directory.Exists(host.ContentFolder))
{
    Console.Error.WriteLine($"The game can't start: its content folder {host.ContentFolder} is missing");
    return 1;
}
string? owner = null;
// The server starts while the window opens. Nothing here is awaited, because only the thread that opened the window may
// use it.
var listening = new TaskCompletionSource<Uri>();
var starting = options.Server == null ? Task.Run(StartServer) : null;
Log.Written += (kind, text) =>
{
    try
    {
        // Errors after the game has ended, or after its start has failed, come from assets that were still being
        // preloaded. They would only hide the real cause.
        if (GameHost.IsRunning && !listening.Task.IsFaulted && starting is not { IsFaulted: true })
            (kind >= LogKind.Error ? Console.Error : Console.Out).WriteLine($"{kind}: {text}");
    }
    catch (Exception e) when (e is IOException or UnauthorizedAccessException)
    {
        // The terminal was closed, or the disk for the output is full.
    }
};
var isRunning = false;
try
{
    using var window = OpenWindow();
    if (window == null)
        return 1;
    isRunning = true;
    // Closes the window if the server fails. This can still happen after its address is known.
    starting?.ContinueWith(_ => window.Game.Application.Quit(), TaskContinuationOptions.NotOnRanToCompletion);
    window.Run();
    if (starting is { IsFaulted: true })
        starting.GetAwaiter().GetResult();
    return 0;
}
catch (Exception fault) when ((!isRunning || starting is { IsFaulted: true })
    && LoopbackServer.IsEnvironmentError(fault))
{
    Console.Error.WriteLine($"The game can't start: {fault.Message}");
    return 1;
}
finally
{
    if (starting is { IsCompletedSuccessfully: true })
        starting.Result.DisposeAsync().AsTask().Wait();
}

WindowHost? OpenWindow()
{
    try
    {
        return new WindowHost(new WindowOptions { Title = "Movra", OpenFailed = EndAtOnce }, host,
            new BackgroundStartup(
            Launch, AssetPreloader.UploadTitle, static () =>
                ResourceManager.m_state == ResourceManager.STATE.STARTED));
    }
    catch (InvalidOperationException e)
    {
        Console.Error.WriteLine($"The game can't start: {e.Message}");
        return null;
    }
}

static void EndAtOnce(string cause)
{
    Console.Error.WriteLine($"The game can't start: {cause}");
    Environment.Exit(1);
}

void Launch()
{
    AssetPreloader.Preload();
    var address = options.Server is { } known ? Task.FromResult(known) : listening.Task;
    _ = address.ContinueWith(
        static found => WebService.Current.Preconnect(
            new Uri(found.Result, $"download/{VersionNo.core_version_string}/server.json")),
        TaskContinuationOptions.OnlyOnRanToCompletion);
    DeviceInfo.Current.HasLocalServer = options.Server is not { IsLoopback: false };
    AssetStore.Current.Mount(new ServerConfigSource(AssetStore.Current, address, options.Settings));
    ResourceManager.battleServerConfig = options.Verify is null
        ? null
        : JsonTree.Parse(File.ReadAllText(options.Verify));
    GlobalManager.Launch(options.Verify is null ? "Update" : BattleServerState.Name);
    owner = DeviceInfo.Current.UniqueId;
}

async Task<LoopbackServer> StartServer()
{
    try
    {
        return await LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = Path.GetFullPath("../download", host.ContentFolder),
            DatabaseFile = Path.Combine(options.DataFolder, "players.db"),
            Owner = () => owner,
            Listening = listening.SetResult,
        });
    }
    catch (Exception fault)
    {
        listening.TrySetException(fault);
        throw;
    }
}
