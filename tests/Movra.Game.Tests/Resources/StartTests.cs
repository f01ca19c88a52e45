using System.Diagnostics;
using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Tests.Assets;
using Movra.Server;

namespace Movra.Game.Tests.Resources;

/// <summary>The client's way from its start to the login, with a real server.</summary>
public class StartTests : HostTest
{
    private readonly LoopbackServer _server;

    public StartTests()
    {
        _server = Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions { ContentFolder = Path.Combine(Host.Options.ContentFolder, "..", "download") })).Result;
        Files.Add("server.json", _server.Configuration.ToJsonString());
        AssetStore.Current.Mount(Files);
        DeviceInfo.Current.HasServerHere = true;
    }

    private MemorySource Files { get; } = new();

    public override void Dispose()
    {
        _server.DisposeAsync().AsTask().Wait();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void Client_comes_from_its_start_to_the_login()
    {
        GlobalManager.Launch();

        WaitFor(() => GlobalManager.instance.currentState!.name == "UserPlatformLogin");

        Assert.Equal(1, ResourceManager.progress);
        Assert.Equal(_server.Address.ToString(), ResourceManager.serverUrl);
        Assert.Equal("Welcome to Movra", ResourceManager.notice.GetString("title"));
        Assert.Equal("ok", ResourceManager.statusCfg.GetString("status"));
        Assert.DoesNotContain(Logged, line => line.Kind >= LogKind.Error && !line.Text.Contains("NetworkLoadingUI"));
    }

    private void WaitFor(Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        for (var last = TimeSpan.Zero; !condition();)
        {
            Assert.True(watch.Elapsed.TotalSeconds < 20, "it didn't happen in time:\n" + string.Join("\n", Logged.Select(line => line.Text)));
            Thread.Sleep(1);
            var now = watch.Elapsed;
            Host.Frame((float)(now - last).TotalSeconds);
            last = now;
        }
    }
}
