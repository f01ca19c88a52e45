using Movra.Desktop;
using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Drawing;
using Movra.Engine.Web;
using Movra.Game;
using Movra.Server;

if (ProgramOptions.Parse(args) is not { } options)
{
    Console.Error.WriteLine(ProgramOptions.Usage);
    return 2;
}
var reason = DataFolder.Prepare(options.DataFolder, out var folderLock);
using var heldLock = folderLock;
if (reason != null)
{
    Console.Error.WriteLine($"The game can't start: {reason}");
    return 1;
}
var hostOptions = new HostOptions { DataFolder = options.DataFolder };
if (!Directory.Exists(hostOptions.ContentFolder))
{
    Console.Error.WriteLine($"The game can't start: its content folder {hostOptions.ContentFolder} is missing");
    return 1;
}
string? ownerDeviceId = null;
// Starts the server on another thread. The main code never awaits anything, because it could then continue on a
// different thread, and only the thread that opened the window may use it.
var urlSource = new TaskCompletionSource<Uri>();
var serverStart = options.Server == null ? Task.Run(StartServer) : null;
Log.Written += (severity, text) =>
{
    try
    {
        // Drops messages after the game has ended or the server has failed to start. They come from assets that are
        // still being preloaded, and would only hide the real cause.
        if (GameHost.IsRunning && !urlSource.Task.IsFaulted && serverStart is not { IsFaulted: true })
            (severity >= LogSeverity.Error ? Console.Error : Console.Out).WriteLine($"{severity}: {text}");
    }
    catch (Exception e) when (e is IOException or UnauthorizedAccessException)
    {
        // Ignored: the terminal was closed, or the disk for the output is full.
    }
};
var isRunning = false;
try
{
    using var window = OpenWindow();
    if (window == null)
        return 1;
    isRunning = true;
    // Closes the window if the server fails to start, which can happen even after its address is known.
    serverStart?.ContinueWith(_ => window.Game.Application.Quit(), TaskContinuationOptions.NotOnRanToCompletion);
    window.Run();
    if (serverStart is { IsFaulted: true })
        serverStart.GetAwaiter().GetResult();
    return 0;
}
catch (Exception exception) when ((!isRunning || serverStart is { IsFaulted: true })
    && LoopbackServer.IsEnvironmentError(exception))
{
    Console.Error.WriteLine($"The game can't start: {exception.Message}");
    return 1;
}
finally
{
    if (serverStart is { IsCompletedSuccessfully: true })
        serverStart.Result.DisposeAsync().AsTask().Wait();
}

WindowHost? OpenWindow()
{
    try
    {
        return new WindowHost(new WindowOptions { Title = "Movra", OpenFailed = ExitWithError }, hostOptions,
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

static void ExitWithError(string reason)
{
    Console.Error.WriteLine($"The game can't start: {reason}");
    Environment.Exit(1);
}

void Launch()
{
    AssetPreloader.Preload();
    var serverUrl = options.Server is { } url ? Task.FromResult(url) : urlSource.Task;
    _ = serverUrl.ContinueWith(
        static urlTask => WebService.Current.Preconnect(
            new Uri(urlTask.Result, $"download/{VersionNo.core_version_string}/server.json")),
        TaskContinuationOptions.OnlyOnRanToCompletion);
    DeviceInfo.Current.HasLocalServer = options.Server is not { IsLoopback: false };
    AssetStore.Current.Mount(new ServerConfigSource(AssetStore.Current, serverUrl, options.ServerConfigOverrides));
    ResourceManager.battleServerConfig = options.VerifyFile is null
        ? null
        : JsonTree.Parse(File.ReadAllText(options.VerifyFile));
    GlobalManager.Launch(options.VerifyFile is null ? "Update" : BattleServerState.Name);
    ownerDeviceId = DeviceInfo.Current.UniqueId;
}

async Task<LoopbackServer> StartServer()
{
    try
    {
        return await LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = Path.GetFullPath("../download", hostOptions.ContentFolder),
            DatabaseFile = Path.Combine(options.DataFolder, "players.db"),
            GetOwnerIdentity = () => ownerDeviceId,
            OnListening = urlSource.SetResult,
        });
    }
    catch (Exception exception)
    {
        urlSource.TrySetException(exception);
        throw;
    }
}
