using System.Diagnostics;
using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Assets;
using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Login;

/// <summary>Tests the first login of a new player, in a real window with the loopback server.</summary>
public sealed class FirstMinuteTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-first-").FullName;
    private readonly List<string> _errors = [];

    public FirstMinuteTests() => Log.Written += OnLog;

    public void Dispose()
    {
        Log.Written -= OnLog;
        Directory.Delete(_folder, recursive: true);
    }

    [WindowFact]
    public void New_player_enters_with_one_tap_and_is_the_same_after_a_restart()
    {
        var (firstPlayer, taps) = Play();
        var (secondPlayer, _) = Play();

        Assert.Equal(1, taps);
        Assert.NotEmpty(firstPlayer);
        Assert.Equal(firstPlayer, secondPlayer);
        Assert.Empty(_errors);
    }

    /// <summary>
    /// Starts client and server, taps the button to enter as soon as it appears, signs out when the city is open, and
    /// stops both.
    /// </summary>
    private (string Player, int Taps) Play()
    {
        var hostOptions = new HostOptions { DataFolder = Path.Combine(_folder, "data") };
        var options = new LoopbackOptions
        {
            ContentFolder = Path.Combine(hostOptions.ContentFolder, "..", "download"),
            DatabaseFile = Path.Combine(_folder, "players.db"),
        };
        var server = Task.Run(() => LoopbackServer.StartAsync(options)).Result;
        try
        {
            using var window = new WindowHost(new WindowOptions { IsHidden = true }, hostOptions);
            return Play(window, server);
        }
        finally
        {
            server.DisposeAsync().AsTask().Wait();
        }
    }

    private (string Player, int Taps) Play(WindowHost window, LoopbackServer server)
    {
        var files = new MemorySource();
        files.Add("server.json", server.Configuration.ToJsonString());
        AssetStore.Current.Mount(files);
        DeviceInfo.Current.HasLocalServer = true;
        GlobalManager.Launch();

        var taps = 0;
        var watch = Stopwatch.StartNew();
        for (var lastStep = TimeSpan.Zero; GlobalManager.instance.currentState is not CtoCityState { isStartOK: true };)
        {
            Assert.True(watch.Elapsed.TotalSeconds < 60, "the city didn't open:\n" + string.Join("\n", _errors));
            var now = watch.Elapsed;
            window.RunFrame((float)(now - lastStep).TotalSeconds);
            lastStep = now;
            if (FindVisibleButton("PlatformLoginUI", "enter_game") is { } enterButton)
                Tap(enterButton);
        }
        TakeScreenshot("city");
        var player = GlobalManager.main_actor!.GetMainActorController().uidk;
        GlobalManager.instance.GotoState("UserPlatformLogin", new JsonTree());
        for (var i = 0; i < 600 && FindVisibleButton("PlatformLoginUI", "enter_game") == null; i++)
            window.RunFrame(0.02f);
        window.RunFrame(0.5f);
        TakeScreenshot("signed-out");
        Assert.NotNull(GlobalManager.mainCamera);
        return (player, taps);

        void Tap(SceneObject button)
        {
            TakeScreenshot(button.Name);
            var viewportPoint = PointerEvents.CameraOf(button)!.WorldToViewport(button.Transform.Position);
            PointerEvents.Current.Click(
                new Vector2(viewportPoint.X * window.Game.Application.ScreenWidth,
                    viewportPoint.Y * window.Game.Application.ScreenHeight));
            taps++;
            window.RunFrame(0.1f);
            TakeScreenshot(button.Name + "-after");
        }

        void TakeScreenshot(string name)
        {
            if (Environment.GetEnvironmentVariable("MOVRA_PICTURES") is { } folder)
                window.SaveScreenshot(Path.Combine(folder, $"first-{name}.png"));
        }
    }

    private static SceneObject? FindVisibleButton(string screen, string button) =>
        UIMgr.instance.GetUI(screen) is { } screenObject && screenObject.Need<XUI>().IsInitOver()
            && screenObject.FindDeep(button) is { ActiveInHierarchy: true } buttonObject
            ? buttonObject
            : null;

    private void OnLog(LogSeverity severity, string text)
    {
        if (severity >= LogSeverity.Error)
            _errors.Add(text);
    }
}
