using System.Collections;
using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Server;

namespace Movra.Shot;

/// <summary>The client, signed in on a server of its own that has just made the player, with plausible data for screens.</summary>
public sealed class SampleGame : IDisposable
{
    private const float FrameSeconds = 1 / 60f;

    private readonly LoopbackServer _server;
    private readonly WindowHost? _window;
    private readonly GameHost _host;
    private readonly Samples _samples = new(Path.Combine(FindRoot(), "content", "samples"));
    private readonly JsonObject _player;
    private JsonObject? _more;

    /// <summary>Everything that concerns the window has to stay on the thread that opened it, so nothing is awaited.</summary>
    /// <param name="window">Null to do without one.</param>
    public SampleGame(WindowOptions? window = null)
    {
        var options = new HostOptions { DataFolder = Directory.CreateTempSubdirectory("movra-shot-").FullName };
        var starting = Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = Path.Combine(options.ContentFolder, "..", "download"),
            Beginning = _samples.Player,
        }));
        _window = window == null ? null : new WindowHost(window with { IsHidden = true }, options);
        _host = _window?.Game ?? new GameHost(options);
        GlobalManager.Launch(state: null);
        _host.Scenes.LoadNow("city");
        _server = starting.GetAwaiter().GetResult();
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(_server.Configuration.ToJsonString())!);
        LocalizationMgr.instance.Start();
        Finish<object>(GlobalManager.instance.LateInit());
        GlobalManager.instance.userInfo["userID"] = "shot";
        Finish<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree()));
        var request = GlobalManager.requestMgr.RequestAsync("IndexAction.run", new JsonTree(), showLoading: false);
        var (error, data) = Finish<ReqResult>(request)!;
        if (error != "ok")
            throw new InvalidOperationException("no player: " + error);
        _player = JsonNode.Parse(data.ToString())!.AsObject();
        UsePlayer(null);
    }

    /// <summary>Every screen that has a template.</summary>
    public IEnumerable<string> Screens => Directory.EnumerateFiles(Path.Combine(_host.Options.ContentFolder, "UI"), "*.xml")
        .Select(file => Path.GetFileNameWithoutExtension(file)).Where(UIRegistry.IsScreen).Order(StringComparer.Ordinal);

    /// <summary>Opens a screen, or enters a state of the game, and tells what is wrong with it.</summary>
    /// <param name="arguments">In place of those of its sample.</param>
    public IReadOnlyList<string> Show(string name, string? arguments = null)
    {
        UIMgr.instance.ResetAllUI();
        var sample = _samples.Of(name);
        UsePlayer(sample["player"] as JsonObject);
        var isScreen = UIRegistry.IsScreen(name);
        using var check = new ScreenCheck();
        var ps = JsonTree.Parse(arguments ?? sample["args"]?.ToJsonString() ?? "{}") ?? new JsonTree();
        // Hints lie beside what the player touched.
        if (sample["isHint"] != null)
            ps["pos_object"] = GlobalManager.uiRoot;
        var screen = isScreen ? UIMgr.instance.ShowUI(name, ps) : null;
        if (!isScreen)
        {
            Finish<object>(GlobalManager.instance.GotoStateAsync(name, ps));
            if (GlobalManager.instance.currentState?.name != name)
                return ["there is no such screen or state"];
        }
        Run(1);
        return [.. check.Finish(screen).Except(sample["fine"]?.AsArray().Select(text => (string)text!) ?? [])];
    }

    /// <summary>Lets the game go on in its window.</summary>
    public void Play(int frames)
    {
        for (var i = 0; i < frames; i++)
            _window!.Step(FrameSeconds);
    }

    public void SavePicture(string file)
    {
        // The first drawing makes the textures that widgets ask for.
        _host.Frame(FrameSeconds);
        _window!.SavePicture(file);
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
            if (Directory.Exists(Path.Combine(folder, "content", "UI")) && Directory.Exists(Path.Combine(folder, "src")))
                return folder;
        throw new DirectoryNotFoundException("the content folder isn't above the program");
    }

    /// <summary>Makes the main actor anew when it needs other data than it has.</summary>
    private void UsePlayer(JsonObject? more)
    {
        if (GlobalManager.main_actor != null && more == _more)
            return;
        _more = more;
        var data = (JsonObject)_player.DeepClone();
        Samples.Merge(data, more);
        Finish<SceneObject>(ObjectBuilder.CreateMainPlayer(JsonTree.Parse(data.ToJsonString())!));
    }

    /// <summary>Lets the game go on for a while without drawing it.</summary>
    private void Run(float seconds)
    {
        DrawList.Current.IsOn = false;
        _host.Run(seconds, FrameSeconds);
        DrawList.Current.IsOn = true;
    }

    /// <summary>Lets the game go on until a step routine has ended.</summary>
    private T? Finish<T>(IEnumerator routine) where T : class
    {
        var step = GlobalManager.instance.StartStepRoutine<T>(routine);
        for (var frames = 0; !step.isOver; frames++)
        {
            if (frames > 5000)
                throw new TimeoutException("the game doesn't get ready");
            Run(FrameSeconds);
            Thread.Sleep(frames < 10 ? 0 : 1);
        }
        return step.Value;
    }
}
