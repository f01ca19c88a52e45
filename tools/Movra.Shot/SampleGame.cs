using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Server;

namespace Movra.Shot;

/// <summary>The client in a hidden window, with a player that a server of its own has just made.</summary>
internal sealed class SampleGame : IDisposable
{
    private const float FrameSeconds = 1 / 60f;

    private readonly WindowHost _window;
    private readonly LoopbackServer _server;
    private readonly JsonObject _player;

    private SampleGame(WindowHost window, LoopbackServer server, JsonObject player) => (_window, _server, _player) = (window, server, player);

    /// <summary>Everything that concerns the window has to stay on the thread that opened it.</summary>
    public static SampleGame Start(int width, int height, Samples samples)
    {
        var host = new HostOptions { DataFolder = Directory.CreateTempSubdirectory("movra-shot-").FullName };
        var (server, player) = MakePlayer(host, samples).GetAwaiter().GetResult();
        var window = new WindowHost(new WindowOptions { Width = width, Height = height, IsHidden = true }, host);
        var game = new SampleGame(window, server, player);
        GlobalManager.Launch(state: null);
        ResourceManager.serverConfig = JsonTree.Parse(server.Configuration.ToJsonString())!;
        window.Game.Scenes.LoadNow("city");
        LocalizationMgr.instance.Start();
        game.Finish(GlobalManager.instance.LateInit());
        game.UsePlayer(null);
        return game;
    }

    /// <summary>Makes the main actor anew, with some data besides the usual.</summary>
    public void UsePlayer(JsonObject? more)
    {
        var data = (JsonObject)_player.DeepClone();
        Samples.Merge(data, more);
        Finish(ObjectBuilder.CreateMainPlayer(JsonTree.Parse(data.ToJsonString())!));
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

    private static async Task<(LoopbackServer Server, JsonObject Player)> MakePlayer(HostOptions host, Samples samples)
    {
        var downloads = Path.Combine(host.ContentFolder, "..", "download");
        var server = await LoopbackServer.StartAsync(new LoopbackOptions { ContentFolder = downloads, Beginning = samples.Player });
        using var http = new HttpClient { BaseAddress = server.Address };
        var login = await Post("index.php?method=IndexAction.index&uid=shot&fid=shot&pw=shot&uid_type=GU&reg=1");
        return (server, await Post($"proxy.php?method=IndexAction.run&access_token={login["access_token"]}"));

        async Task<JsonObject> Post(string address)
        {
            using var response = await http.PostAsync(address, new FormUrlEncodedContent([]));
            var reply = JsonNode.Parse(await response.Content.ReadAsStringAsync())!;
            return reply["info"] as JsonObject ?? throw new InvalidOperationException($"the server says {reply}");
        }
    }

    private void Finish(System.Collections.IEnumerator routine)
    {
        var handle = GlobalManager.instance.StartRoutine(routine);
        for (var frames = 0; !handle.IsDone && frames < 600; frames++)
            Run(FrameSeconds);
    }
}
