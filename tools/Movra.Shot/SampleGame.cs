using System.Collections;
using System.Diagnostics;
using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Widgets;
using Movra.Game;
using Movra.Server;

namespace Movra.Shot;

/// <summary>The client, signed in on a server of its own that has just made the player, with plausible data for screens.</summary>
public sealed class SampleGame : IDisposable
{
    private const float FrameSeconds = 1 / 60f;

    private static readonly TimeSpan s_patience = TimeSpan.FromMinutes(1);

    private readonly LoopbackServer _server;
    private readonly WindowHost? _window;
    private readonly GameHost _host;
    private readonly Samples _samples = new(Path.Combine(FindRoot(), "content", "samples"));

    /// <summary>What the server gives its next new player.</summary>
    private readonly JsonObject _beginning = [];
    private int _players;
    private SceneObject? _sheet;

    /// <summary>Everything that concerns the window has to stay on the thread that opened it, so nothing is awaited.</summary>
    /// <param name="window">Null to do without one.</param>
    public SampleGame(WindowOptions? window = null, string language = LocalizationMgr.DEFAULT_LANGUAGE)
    {
        var options = new HostOptions { DataFolder = Directory.CreateTempSubdirectory("movra-shot-").FullName };
        var starting = Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = Path.Combine(options.ContentFolder, "..", "download"),
            Beginning = _beginning,
        }));
        _window = window == null ? null : new WindowHost(window with { IsHidden = true }, options);
        _host = _window?.Game ?? new GameHost(options);
        GlobalManager.Launch(state: null);
        _server = starting.GetAwaiter().GetResult();
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(AssetStore.Current.Load<TextAsset>("server")!.Text)!);
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(_server.Configuration.ToJsonString())!);
        LocalizationMgr.language = language;
        LocalizationMgr.instance.Start();
        Finish<object>(GlobalManager.instance.LateInit());
    }

    /// <summary>Null when it does without one.</summary>
    public WindowHost? Window => _window;

    /// <summary>Every screen that has a template, and the sheets of widgets.</summary>
    public IEnumerable<string> Screens => Directory.EnumerateFiles(Path.Combine(_host.Options.ContentFolder, "UI"), "*.xml")
        .Select(file => Path.GetFileNameWithoutExtension(file)).Where(UIRegistry.IsScreen).Order(StringComparer.Ordinal).Concat(Sheets.Names);

    /// <summary>Opens a screen, or enters a state of the game, and tells what is wrong with it.</summary>
    /// <param name="arguments">In place of those of its sample.</param>
    public IReadOnlyList<string> Show(string name, string? arguments = null)
    {
        var sample = _samples.Of(name);
        var isScreen = UIRegistry.IsScreen(name);
        UIMgr.instance.ResetAllUI();
        EngineObject.Destroy(_sheet);
        SignIn(sample.Player);
        if (Sheets.Names.Contains(name))
            return ShowSheet(name);
        if (sample.IsOverTitle)
            ShowTitle();
        else if (isScreen)
            Enter("City", new JsonTree());
        if (sample.IsOverScene)
        {
            UIEmpty.Show();
            Run(3 * FrameSeconds);
            UIEmpty.Close();
        }

        WaitUntil(static () => !GlobalManager.requestMgr.isBusy);
        ResourceManager.serverConfig.Merge(sample.Config);
        using var check = new ScreenCheck();
        var ps = JsonTree.Parse(arguments ?? sample.Args?.ToJsonString() ?? "{}") ?? new JsonTree();
        sample.AddWidgets(ps);
        var screen = isScreen ? UIMgr.instance.ShowUI(sample.Opener ?? name, ps) : null;
        if (!isScreen && !Enter(name, ps))
            return ["there is no such screen or state"];
        Run(3 * FrameSeconds);
        if (!sample.IsFleeting)
            WaitUntil(static () => !GlobalManager.requestMgr.isBusy);
        if (sample.Until is { } button)
            WaitUntil(() => screen!.GetWidget<Button>(button)!.Enabled);
        if (screen != null)
            sample.Pretend(screen);
        Run(sample.Wait);
        foreach (var path in sample.Clicks)
        {
            PointerEvents.Current.ClickOn(screen?.FindDeep(path) ?? throw new InvalidDataException($"a sample clicks {path}, which isn't there"));
            Run(sample.Wait);
        }
        return [.. check.Finish(sample.Opener == null ? screen : UIMgr.instance.GetUI(name)).Except(sample.Fine)];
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

    /// <summary>Every picture has a player of its own, so that none shows what an earlier one did.</summary>
    private void SignIn(JsonObject? more)
    {
        WaitUntil(static () => !GlobalManager.requestMgr.isBusy);
        _beginning.Clear();
        Samples.Merge(_beginning, _samples.Player);
        Samples.Merge(_beginning, more);
        GlobalManager.instance.userInfo["userID"] = $"shot{++_players}";
        Finish<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree()));
        var (error, data) = Finish<ReqResult>(GlobalManager.requestMgr.RequestAsync("IndexAction.run", new JsonTree(), showLoading: false))!;
        if (error != "ok")
            throw new InvalidOperationException("no player: " + error);
        // Once more, as the server ends what is over and drops what it doesn't know.
        var player = JsonNode.Parse(data.ToString())!.AsObject();
        Samples.Merge(player, more);
        Finish<SceneObject>(ObjectBuilder.CreateMainPlayer(JsonTree.Parse(player.ToJsonString())!));
    }

    private IReadOnlyList<string> ShowSheet(string name)
    {
        using var check = new ScreenCheck();
        _sheet = Sheets.Open(name);
        Run(FrameSeconds);
        Sheets.Fill(name, _sheet);
        Run(1);
        return check.Finish(_sheet);
    }

    private void ShowTitle()
    {
        _host.Scenes.LoadNow(Scenes.Empty);
        TitleScenery.Show();
        Run(FrameSeconds);
    }

    private bool Enter(string state, JsonTree ps)
    {
        Finish<object>(GlobalManager.instance.StartBattleAsync(state, ps));
        WaitUntil(static () => !GlobalManager.requestMgr.isBusy && !UIMgr.instance.IsUIActive("SceneLoadingUI") && !UIMgr.instance.IsUIActive("CloudLoadingUI"));
        return GlobalManager.instance.currentState?.name == state;
    }

    /// <summary>Lets the game go on for a while without drawing it.</summary>
    private void Run(float seconds)
    {
        DrawList.Current.IsOn = false;
        _host.Run(seconds, Math.Min(seconds, FrameSeconds));
        DrawList.Current.IsOn = true;
    }

    /// <summary>Lets the game go on until a step routine has ended.</summary>
    private T? Finish<T>(IEnumerator routine) where T : class
    {
        var step = GlobalManager.instance.StartStepRoutine<T>(routine);
        WaitUntil(() => step.isOver);
        return step.Value;
    }

    private void WaitUntil(Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        for (var frames = 0; !condition(); frames++)
        {
            if (watch.Elapsed > s_patience)
                throw new TimeoutException("the game doesn't get ready");
            // While the server works the game's time nearly stands, or a slow machine would run into the client's time limits.
            Run(GlobalManager.requestMgr.isBusy ? FrameSeconds / 100 : FrameSeconds);
            Thread.Sleep(frames < 10 ? 0 : 1);
        }
    }
}
