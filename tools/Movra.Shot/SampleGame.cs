using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Server;

namespace Movra.Shot;

/// <summary>
/// The client, signed in on a server of its own that has just made the player, with plausible data for screens.
/// </summary>
public sealed partial class SampleGame : IDisposable
{
    private readonly LoopbackServer _server;
    private readonly WindowHost? _window;
    private readonly GameHost _host;
    private readonly Samples _samples = new(Path.Combine(FindRoot(), "content", "UI"));

    /// <summary>What the server gives its next new player.</summary>
    private readonly JsonObject _beginning = [];

    /// <summary>The configuration before any sample added to it.</summary>
    private readonly JsonTree _config;
    private int _players;

    /// <summary>
    /// Everything that concerns the window has to stay on the thread that opened it, so nothing is awaited.
    /// </summary>
    /// <param name="window">Null to do without one.</param>
    /// <param name="faults">Misbehaviour of the server.</param>
    public SampleGame(
        WindowOptions? window = null, string language = LocalizationMgr.DEFAULT_LANGUAGE, FaultPlan? faults = null)
    {
        var options = new HostOptions { DataFolder = Directory.CreateTempSubdirectory("movra-shot-").FullName };
        var downloads = Path.Combine(options.ContentFolder, "..", "download");
        var starting = Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = downloads,
            InitialData = _beginning,
            Faults = faults,
            Clock = DeviceClock.Source,
        }));
        _window = window == null ? null : new WindowHost(window with { IsHidden = true }, options);
        _host = _window?.Game ?? new GameHost(options);
        GlobalManager.Launch(state: null);
        _server = starting.GetAwaiter().GetResult();
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(AssetStore.Current.Load<TextAsset>("server")!.Text)!);
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(_server.Configuration.ToJsonString())!);
        // The start's downloads are passed over here, so what is fetched on demand is at hand already.
        foreach (var bundle in Directory.GetFiles(downloads, "*.bundle", SearchOption.AllDirectories))
            _ = new AssetBundle(File.ReadAllBytes(bundle));
        LocalizationMgr.language = language;
        LocalizationMgr.instance.Start();
        Finish<object>(GlobalManager.instance.LateInit());
        _config = ResourceManager.serverConfig.Clone();
    }

    public LoopbackServer Server => _server;

    /// <summary>Null when it does without one.</summary>
    public WindowHost? Window => _window;

    /// <summary>Lets the game go on in its window.</summary>
    public void Play(int frames)
    {
        for (var i = 0; i < frames; i++)
            _window!.Step(FrameSeconds);
    }

    public void SavePicture(string file)
    {
        // The first drawing makes the textures that widgets ask for.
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
        throw new DirectoryNotFoundException("the content folder isn't above the program");
    }

    /// <summary>Every picture has a player of its own, so that none shows what an earlier one did.</summary>
    private void SignIn(Sample sample)
    {
        var more = sample.Player;
        WaitForServer();
        _server.Prepare(sample.Stage ?? "new", sample.During);
        _beginning.Clear();
        // Neither the guide nor, further down, its hints are to come between.
        _beginning["client_data"] = new JsonObject { ["task"] = "RecordId_9" };
        Samples.Merge(_beginning, sample.Stage == null ? _samples.Player : null);
        Samples.Merge(_beginning, more);
        // A request of the player before, sent while nobody is signed in, would lead back to the title.
        GlobalManager.requestMgr.EndSession();
        EngineObject.Destroy(GlobalManager.main_actor);
        GlobalManager.instance.userInfo["userID"] = $"shot{++_players}";
        Finish<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree()));
        var request = GlobalManager.requestMgr.RequestAsync("IndexAction.run", new JsonTree(), showLoading: false);
        var (error, data) = Finish<ReqResult>(request)!;
        if (error != "ok")
            throw new InvalidOperationException("no player: " + error);
        // Once more, as the server ends what is over and drops what it doesn't know.
        var player = JsonNode.Parse(data.ToString())!.AsObject();
        Samples.Merge(player, more);
        var login = JsonTree.ParseReceived(player.ToJsonString())!;
        Finish<SceneObject>(ObjectBuilder.CreateMainPlayer(login))!.GetZubPropController().InitLoginProperty(login);
        ConfigManager.Table("guide_weak3D").GetKeys().ForEach(WeakGuideManager.setGuideFinish);
    }
}
