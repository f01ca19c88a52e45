using System.Collections;
using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Server;

namespace Movra.Shot;

/// <summary>The client in a hidden window, signed in on a server of its own that has just made the player.</summary>
internal sealed class SampleGame : IDisposable
{
    private const float FrameSeconds = 1 / 60f;

    private readonly LoopbackServer _server;
    private readonly WindowHost _window;
    private readonly JsonObject _player;

    /// <summary>Everything that concerns the window has to stay on the thread that opened it, so nothing is awaited.</summary>
    public SampleGame(int width, int height, Samples samples)
    {
        var host = new HostOptions { DataFolder = Directory.CreateTempSubdirectory("movra-shot-").FullName };
        _server = LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = Path.Combine(host.ContentFolder, "..", "download"),
            Beginning = samples.Player,
        }).GetAwaiter().GetResult();
        _window = new WindowHost(new WindowOptions { Width = width, Height = height, IsHidden = true }, host);
        GlobalManager.Launch(state: null);
        _window.Game.Scenes.LoadNow("city");
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(_server.Configuration.ToJsonString())!);
        LocalizationMgr.instance.Start();
        Finish<object>(GlobalManager.instance.LateInit());
        GlobalManager.instance.userInfo["userID"] = "shot";
        Finish<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree()));
        var (error, data) = Finish<ReqResult>(GlobalManager.requestMgr.RequestAsync("IndexAction.run", new JsonTree(), showLoading: false))!;
        if (error != "ok")
            throw new InvalidOperationException("no player: " + error);
        _player = JsonNode.Parse(data.ToString())!.AsObject();
        UsePlayer(null);
    }

    /// <summary>Makes the main actor anew, with some data besides the usual.</summary>
    public void UsePlayer(JsonObject? more)
    {
        var data = (JsonObject)_player.DeepClone();
        Samples.Merge(data, more);
        Finish<SceneObject>(ObjectBuilder.CreateMainPlayer(JsonTree.Parse(data.ToJsonString())!));
    }

    /// <summary>Lets the game go on for a while without drawing it.</summary>
    public void Run(float seconds)
    {
        DrawList.Current.IsOn = false;
        _window.Game.Run(seconds, FrameSeconds);
        DrawList.Current.IsOn = true;
    }

    public void SavePicture(string file)
    {
        // The first drawing makes the textures that widgets ask for.
        _window.Game.Frame(FrameSeconds);
        _window.SavePicture(file);
    }

    public void Dispose()
    {
        _window.Dispose();
        _server.DisposeAsync().AsTask().Wait();
        Directory.Delete(_window.Game.Options.DataFolder, recursive: true);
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
