using System.Diagnostics;
using System.Reflection;
using System.Text.Json.Nodes;
using Movra.Engine.Assets;
using Movra.Engine.Web;
using Movra.Server;

namespace Movra.Game.Tests;

/// <summary>Base of tests of the whole client with a game server of its own, which can be told to fail.</summary>
public abstract class ServerTest : GameTest
{
    private static readonly string s_downloads =
        typeof(ServerTest).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .First(data => data.Key == "Downloads").Value!;

    private readonly string _stage;
    private readonly string? _during;
    private bool _runs;

    /// <param name="beginning">What new players have besides the usual.</param>
    protected ServerTest(string beginning = "{}", string stage = "new", string? runningEvent = null)
    {
        (_stage, _during) = (stage, runningEvent);
        Beginning = JsonNode.Parse(beginning)!.AsObject();
        // Players start past the guide unless a test says where they stand in it.
        Beginning["client_data"] ??= new JsonObject { ["task"] = "RecordId_9" };
        StartServer();
        ResourceManager.clientConfig = new JsonTree();
        ResourceManager.serverConfig = JsonTree.Parse(Server.Configuration.ToJsonString())!;
        ResourceManager.InitServerUrl();
        // The start's downloads are passed over here, so what is fetched on demand is at hand already.
        foreach (var bundle in Directory.GetFiles(s_downloads, "*.bundle", SearchOption.AllDirectories))
            _ = new AssetBundle(File.ReadAllBytes(bundle));
        Game.userInfo = JsonTree.Create("userID", $"guest-{Guid.NewGuid():N}", "user_name", "Wulf");
        GlobalManager.requestMgr.access_token = "";
    }

    protected LoopbackServer Server { get; private set; } = null!;

    protected FaultPlan Faults { get; } = new();

    /// <summary>A test that lets days pass and counts on being left alone says no.</summary>
    protected virtual bool HasNpcActivity => true;

    /// <summary>Data that new players start with, in addition to the usual.</summary>
    protected JsonObject Beginning { get; }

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

    /// <summary>What others do on the server meanwhile, or what can only be seen there.</summary>
    private protected T InTransaction<T>(Func<Transaction, T> work) => Server.Transactions.Run(work);

    private protected void InTransaction(Action<Transaction> work) => Server.Transactions.Run(work);

    /// <summary>
    /// Runs the game until something has happened: in real time while an answer is awaited, and faster between.
    /// </summary>
    protected void WaitFor(Func<bool> condition, float seconds = 60)
    {
        var watch = Stopwatch.StartNew();
        var last = watch.Elapsed;
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < seconds, "it didn't happen in time");
            WebService.Current.WaitForActivity();
            var now = watch.Elapsed;
            Host.RunFrame(MathF.Max((float)(now - last).TotalSeconds, WebService.Current.IsBusy ? 0 : 1 / 30f));
            last = now;
        }
    }

    /// <summary>The result of a step routine of the game.</summary>
    protected T? Run<T>(System.Collections.IEnumerator routine)
    {
        var run = Game.StartStepRoutine<T>(routine);
        WaitFor(() => run.isOver);
        return run.Value;
    }

    /// <summary>Sends an action and waits for its end.</summary>
    protected ReqResult Request(string method, params ReadOnlySpan<object?> form) =>
        Run<ReqResult>(GlobalManager.requestMgr.RequestAsync(method, JsonTree.Create(form), isHandleError: true,
            isHandleNetError: true))!;

    /// <summary>
    /// As from the login's page: what was asked before goes out without a token, and its refusal concerns nobody.
    /// </summary>
    protected JsonTree? SignIn()
    {
        GlobalManager.requestMgr.EndSession();
        return Run<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree()));
    }

    /// <summary>Signs a new player in, up to the point where the city would open.</summary>
    protected SceneObject EnterGame()
    {
        Assert.NotNull(SignIn());
        var player = Run<SceneObject>(ObjectBuilder.CreateMainPlayer(Request("IndexAction.run").res))!;
        Assert.Equal("ok", Run<string>(player.Need<WorldLoginController>().LoginCheck(null)));
        return player;
    }

    protected void StopServer()
    {
        if (_runs)
            Server.DisposeAsync().AsTask().GetAwaiter().GetResult();
        _runs = false;
    }

    /// <summary>Starts a server with the same players on the same port as the last one.</summary>
    protected void RestartServer() => StartServer(Server.Address.Port);

    /// <summary>Ends the server; its successor has the same players and, as in the program, another port.</summary>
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
            Port = port, ContentFolder = s_downloads, DatabaseFile = DatabaseFile, InitialData = Beginning,
            Faults = Faults, Clock = DeviceClock.Source, Stage = _stage, RunningEvent = _during, HasNpcActivity =
            HasNpcActivity,
        };
        Server = Task.Run(() => LoopbackServer.StartAsync(options)).GetAwaiter().GetResult();
        _runs = true;
    }
}
