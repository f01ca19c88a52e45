using System.Diagnostics;
using System.Reflection;
using System.Text.Json.Nodes;
using Movra.Engine.Assets;
using Movra.Engine.Web;
using Movra.Server;

namespace Movra.Game.Tests;

/// <summary>
/// Base class of tests that run the whole client with a game server of their own. <see cref="Faults"/> makes requests
/// fail.
/// </summary>
public abstract class ServerTest : GameTest
{
    private static readonly string s_downloadFolder =
        typeof(ServerTest).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .First(data => data.Key == "Downloads").Value!;

    private readonly string _stage;
    private readonly string? _runningEvent;
    private bool _isRunning;

    /// <param name="initialData">JSON that is added to the usual data of new players.</param>
    protected ServerTest(string initialData = "{}", string stage = "new", string? runningEvent = null)
    {
        (_stage, _runningEvent) = (stage, runningEvent);
        NewPlayerData = JsonNode.Parse(initialData)!.AsObject();
        // New players have finished the tutorial, unless a test sets their progress.
        NewPlayerData["client_data"] ??= new JsonObject { ["task"] = "RecordId_9" };
        StartServer();
        ResourceManager.clientConfig = new JsonTree();
        ResourceManager.serverConfig = JsonTree.Parse(Server.Configuration.ToJsonString())!;
        ResourceManager.InitServerUrl();
        // Loads all bundles, because these tests skip the downloads at the client's start.
        foreach (var bundle in Directory.GetFiles(s_downloadFolder, "*.bundle", SearchOption.AllDirectories))
            _ = new AssetBundle(File.ReadAllBytes(bundle));
        Game.userInfo = JsonTree.Create("userID", $"guest-{Guid.NewGuid():N}", "user_name", "Wulf");
        GlobalManager.requestMgr.access_token = "";
    }

    protected LoopbackServer Server { get; private set; } = null!;

    protected FaultPlan Faults { get; } = new();

    /// <summary>
    /// Whether NPCs act by themselves. A test that lets days pass can return false, so that NPCs don't disturb it.
    /// </summary>
    protected virtual bool HasNpcActivity => true;

    /// <summary>Data that is added to the usual data of new players.</summary>
    protected JsonObject NewPlayerData { get; }

    private string DatabaseFile { get; } = Path.Combine(Path.GetTempPath(), $"movra-{Guid.NewGuid():N}.db");

    public override void Dispose()
    {
        StopServer();
        base.Dispose();
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(DatabaseFile)!,
            Path.GetFileName(DatabaseFile) + "*"))
            File.Delete(file);
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Runs code on the server, to act for other players or to look at data that only the server has.
    /// </summary>
    private protected T InTransaction<T>(Func<Transaction, T> action) => Server.Transactions.Run(action);

    private protected void InTransaction(Action<Transaction> action) => Server.Transactions.Run(action);

    /// <summary>
    /// Runs the game until a condition is met: in real time while a reply is pending, and faster otherwise.
    /// </summary>
    protected void WaitFor(Func<bool> condition, float seconds = 60)
    {
        var watch = Stopwatch.StartNew();
        var lastFrame = watch.Elapsed;
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < seconds, "it didn't happen in time");
            WebService.Current.WaitForActivity();
            var now = watch.Elapsed;
            Host.RunFrame(MathF.Max((float)(now - lastFrame).TotalSeconds, WebService.Current.IsBusy ? 0 : 1 / 30f));
            lastFrame = now;
        }
    }

    /// <summary>Runs a coroutine of the game and returns its result.</summary>
    protected T? Run<T>(System.Collections.IEnumerator routine)
    {
        var routineState = Game.StartStepRoutine<T>(routine);
        WaitFor(() => routineState.isOver);
        return routineState.Value;
    }

    /// <summary>Sends a request and waits until it has ended.</summary>
    protected ReqResult Request(string method, params ReadOnlySpan<object?> form) =>
        Run<ReqResult>(GlobalManager.requestMgr.RequestAsync(method, JsonTree.Create(form), isHandleError: true,
            isHandleNetError: true))!;

    /// <summary>
    /// Ends the previous session and signs in, as the title screen does. Replies to earlier requests are then ignored.
    /// </summary>
    protected JsonTree? SignIn()
    {
        GlobalManager.requestMgr.EndSession();
        return Run<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree()));
    }

    /// <summary>Signs the player in, up to the point where the city would open.</summary>
    protected SceneObject EnterGame()
    {
        Assert.NotNull(SignIn());
        var player = Run<SceneObject>(ObjectBuilder.CreateMainPlayer(Request("IndexAction.run").res))!;
        Assert.Equal("ok", Run<string>(player.Need<WorldLoginController>().LoginCheck(null)));
        return player;
    }

    protected void StopServer()
    {
        if (_isRunning)
            Server.DisposeAsync().AsTask().GetAwaiter().GetResult();
        _isRunning = false;
    }

    /// <summary>Starts the server again after a stop, with the same players and on the same port.</summary>
    protected void RestartServer() => StartServer(Server.Address.Port);

    /// <summary>
    /// Replaces the server by one with the same players on another port, as when the program is started again.
    /// </summary>
    protected void MoveServer()
    {
        StopServer();
        StartServer();
        ResourceManager.serverConfig = JsonTree.Parse(Server.Configuration.ToJsonString())!;
        ResourceManager.InitServerUrl();
    }

    private void StartServer(int port = 0)
    {
        var options = new LoopbackOptions
        {
            Port = port, ContentFolder = s_downloadFolder, DatabaseFile = DatabaseFile, InitialData = NewPlayerData,
            Faults = Faults, Clock = DeviceClock.Source, Stage = _stage, RunningEvent = _runningEvent,
            HasNpcActivity =
            HasNpcActivity,
        };
        Server = Task.Run(() => LoopbackServer.StartAsync(options)).GetAwaiter().GetResult();
        _isRunning = true;
    }
}
