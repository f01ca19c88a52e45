using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Server;

namespace Movra.Shot;

/// <summary>Runs the client with its own server. Signs in as a new player with sample data for each screen.</summary>
public sealed partial class SampleGame : IDisposable
{
    private readonly LoopbackServer _server;
    private readonly WindowHost? _window;
    private readonly GameHost _host;
    private readonly Samples _samples = new(Path.Combine(FindRoot(), "content", "UI"));

    /// <summary>The data with which the server creates the next player.</summary>
    private readonly JsonObject _initialPlayerData = [];

    /// <summary>The configuration without the additions of any sample.</summary>
    private readonly JsonTree _config;
    private int _playerCount;

    /// <summary>
    /// Starts the game and its server. The constructor blocks instead of using await, because only the thread that
    /// opened the window may use the window.
    /// </summary>
    /// <param name="window">The options of the window, or null to run without one.</param>
    /// <param name="faults">The faults that the server simulates, or null.</param>
    public SampleGame(
        WindowOptions? window = null, string language = LocalizationMgr.DEFAULT_LANGUAGE, FaultPlan? faults = null)
    {
        var options = new HostOptions { DataFolder = Directory.CreateTempSubdirectory("movra-shot-").FullName };
        var downloads = Path.Combine(options.ContentFolder, "..", "download");
        var serverTask = Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = downloads,
            InitialData = _initialPlayerData,
            Faults = faults,
            Clock = DeviceClock.Source,
        }));
        _window = window == null ? null : new WindowHost(window with { IsHidden = true }, options);
        _host = _window?.Game ?? new GameHost(options);
        GlobalManager.Launch(state: null);
        _server = serverTask.GetAwaiter().GetResult();
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(AssetStore.Current.Load<TextAsset>("server")!.Text)!);
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(_server.Configuration.ToJsonString())!);
        // Loads all bundles here, because the startup that downloads them is skipped.
        foreach (var bundle in Directory.GetFiles(downloads, "*.bundle", SearchOption.AllDirectories))
            _ = new AssetBundle(File.ReadAllBytes(bundle));
        LocalizationMgr.language = language;
        LocalizationMgr.instance.Start();
        RunToEnd<object>(GlobalManager.instance.LateInit());
        _config = ResourceManager.serverConfig.Clone();
    }

    public LoopbackServer Server => _server;

    /// <summary>The game's window, or null if it runs without one.</summary>
    public WindowHost? Window => _window;

    /// <summary>Runs the game in its window.</summary>
    public void RunFrames(int frames)
    {
        for (var i = 0; i < frames; i++)
            _window!.RunFrame(FrameSeconds);
    }

    public void SaveScreenshot(string file)
    {
        // Draws one frame first, which creates the textures that the widgets request.
        _host.RunFrame(FrameSeconds);
        _window!.SaveScreenshot(file);
    }

    public void Dispose()
    {
        if (_window != null)
            _window.Dispose();
        else
            _host.Dispose();
        _server.DisposeAsync().AsTask().Wait();
        Directory.Delete(_host.Options.DataFolder, recursive: true);
    }

    private static string FindRoot()
    {
        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
            if (Directory.Exists(Path.Combine(folder, "content", "UI"))
                && Directory.Exists(Path.Combine(folder, "src")))
                return folder;
        throw new DirectoryNotFoundException("no folder above the program contains the game's source code");
    }

    /// <summary>Signs in as a new player for each screenshot, so that earlier screenshots don't affect it.</summary>
    private void SignIn(Sample sample)
    {
        var samplePlayerData = sample.Player;
        WaitForServer();
        _server.SetStartingState(sample.StartingState ?? "new", sample.Event);
        _initialPlayerData.Clear();
        // Skips the tutorial, which would cover the screen. Its hints are skipped at the end of this method.
        _initialPlayerData["client_data"] = new JsonObject { ["task"] = "RecordId_9" };
        Samples.Merge(_initialPlayerData, sample.StartingState == null ? _samples.Player : null);
        Samples.Merge(_initialPlayerData, samplePlayerData);
        // Ends the previous session first. If the previous player sent a request while nobody is signed in, the game
        // would return to the title screen.
        GlobalManager.requestMgr.EndSession();
        EngineObject.Destroy(GlobalManager.main_actor);
        GlobalManager.instance.userInfo["userID"] = $"shot{++_playerCount}";
        RunToEnd<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree()));
        var request = GlobalManager.requestMgr.RequestAsync("IndexAction.run", new JsonTree(), showLoading: false);
        var (status, data) = RunToEnd<ReqResult>(request)!;
        if (status != "ok")
            throw new InvalidOperationException("the server created no player: " + status);
        // Adds the sample's data again, because the server has removed unknown data and completed what has expired.
        var player = JsonNode.Parse(data.ToString())!.AsObject();
        Samples.Merge(player, samplePlayerData);
        var login = JsonTree.ParseReceived(player.ToJsonString())!;
        RunToEnd<SceneObject>(ObjectBuilder.CreateMainPlayer(login))!.GetZubPropController().InitLoginProperty(login);
        ConfigManager.Table("guide_weak3D").GetKeys().ForEach(WeakGuideManager.setGuideFinish);
    }
}
