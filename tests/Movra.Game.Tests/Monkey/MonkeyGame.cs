using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json.Nodes;
using Microsoft.Extensions.Logging;
using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Tests.Assets;
using Movra.Engine.Web;
using Movra.Game.Tests.Core;
using Movra.Server;

namespace Movra.Game.Tests.Monkey;

/// <summary>The program from its first screen on, without a window, in a time of its own. It notes what either side complains of.</summary>
internal sealed class MonkeyGame : IDisposable, ILogger
{
    private readonly ManualClock _clock = new();
    private readonly LoopbackServer _server;
    private readonly GameHost _host;

    public MonkeyGame(string stage, int day)
    {
        Log.Written += OnLog;
        var options = new HostOptions { DataFolder = Directory.CreateTempSubdirectory("movra-monkey-").FullName };
        _server = Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
        {
            // Past the story: skipping it is a login, which the faults would break.
            Beginning = new() { ["client_data"] = new JsonObject { ["task"] = "RecordId_1" } },
            ContentFolder = Path.Combine(options.ContentFolder, "..", "download"),
            Stage = stage, Clock = _clock, Faults = Faults, Log = this,
        })).Result;
        _clock.Add(day * 86400);
        _host = new GameHost(options);
        var files = new MemorySource();
        files.Add("server.json", _server.Configuration.ToJsonString());
        AssetStore.Current.Mount(files);
        DeviceInfo.Current.HasServerHere = true;
        LocalizationMgr.language = LocalizationMgr.DEFAULT_LANGUAGE;
        GlobalManager.Launch();
    }

    public FaultPlan Faults { get; } = new();

    public ConcurrentQueue<string> Errors { get; } = [];

    /// <summary>Lets the game go on. While the server works its time nearly stands, so that a slow machine changes nothing.</summary>
    public void Run(float seconds)
    {
        for (var left = seconds; left > 0; left -= 0.1f)
        {
            for (var watch = Stopwatch.StartNew(); WebService.Current.IsBusy && watch.Elapsed.TotalSeconds < 20; Thread.Sleep(1))
                _host.Frame(0.0001f);
            _clock.Add(0.1);
            _host.Frame(0.1f);
        }
    }

    /// <summary>The calendar goes on, as when the machine has slept.</summary>
    public void Sleep(int seconds) => _clock.Add(seconds);

    /// <summary>The player as a client that signs in now would get him.</summary>
    public JsonTree PlayerOnServer()
    {
        var asking = GlobalManager.instance.StartStepRoutine<ReqResult>(
            GlobalManager.requestMgr.RequestAsync("IndexAction.run", new JsonTree(), isHandleError: true, isHandleNetError: true));
        while (!asking.isOver)
            Run(0.1f);
        return asking.Value!.res;
    }

    public void Dispose()
    {
        Log.Written -= OnLog;
        ResourceManager.serverConfig = new JsonTree();
        ResourceManager.InitServerUrl();
        _host.Dispose();
        _server.DisposeAsync().AsTask().Wait();
        _clock.Dispose();
        Directory.Delete(_host.Options.DataFolder, recursive: true);
    }

    IDisposable? ILogger.BeginScope<TState>(TState state) => null;

    bool ILogger.IsEnabled(LogLevel level) => level >= LogLevel.Warning;

    void ILogger.Log<TState>(LogLevel level, EventId id, TState state, Exception? fault, Func<TState, Exception?, string> format)
    {
        // What a client reports to the server is in its own log already.
        if (level >= LogLevel.Warning && format(state, fault) is var text && !text.Contains("reported an error"))
            Errors.Enqueue($"server: {text} {fault}");
    }

    private void OnLog(LogKind kind, string text)
    {
        if (kind >= LogKind.Error)
            Errors.Enqueue(text);
    }
}
