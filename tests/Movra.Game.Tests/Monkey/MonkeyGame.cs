using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using Microsoft.Extensions.Logging;
using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Tests.Assets;
using Movra.Engine.Web;
using Movra.Game.Tests.City;
using Movra.Protocol;
using Movra.Server;

namespace Movra.Game.Tests.Monkey;

/// <summary>
/// Runs the real client and server without a window, on a manual clock, and collects the errors that both log.
/// </summary>
internal sealed class MonkeyGame : IDisposable, ILogger
{
    private const float FrameSeconds = 0.1f;

    /// <summary>
    /// Error codes whose texts say neither what is missing nor what to do. No button that players can reach should lead
    /// to such an error.
    /// </summary>
    private static readonly string[] s_vagueErrors =
    [
        "msg_impossible_check", "msg_impossible_upgrade", "msg_code_102", "msg_code_109", "msg_code_1412",
        "no_enough_item", "msg_code_8", "Maincity_135", "word_resourceS", "word_locked", "word_funnOpen",
        "Maincity_not_open", "funktion_los",
    ];

    private readonly ManualTimer _clock = new();
    private readonly ConcurrentQueue<string> _errors = [];
    private readonly ConcurrentQueue<TaskCompletionSource> _heldReplies = [];
    private readonly LoopbackServer _server;
    private readonly GameHost _host;
    private int _sentMessageCount;

    public MonkeyGame(string startingState, Random random)
    {
        Log.Written += OnLog;
        Faults.Distort = HoldReply;
        var options = new HostOptions { DataFolder = Directory.CreateTempSubdirectory("movra-monkey-").FullName };
        _server = Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
        {
            // New players have already seen the opening story here. Skipping the story would load the player again,
            // which the simulated network faults could prevent.
            InitialData = new() { ["client_data"] = new JsonObject { ["task"] = "RecordId_1" } },
            ContentFolder = Path.Combine(options.ContentFolder, "..", "download"),
            Stage = startingState, Clock = _clock, Faults = Faults, Log = this,
        })).Result;
        _clock.Advance(random.Next(14) * 86400);
        GlobalManager.random = new Random(random.Next());
        GlobalManager.xRandom.InitSeed();
        GlobalManager.InitCombatRandomSeed();
        _host = new GameHost(options);
        var files = new MemorySource();
        files.Add("server.json", _server.Configuration.ToJsonString());
        AssetStore.Current.Mount(files);
        DeviceInfo.Current.HasLocalServer = true;
        LocalizationMgr.language = LocalizationMgr.DEFAULT_LANGUAGE;
        GlobalManager.Launch();
        UIMgr.instance.eventService.SetEventListener("ui_show", GlobalManager.instance, shown =>
        {
            ShownCount++;
            if (shown.ps.GetString("msg") is { Length: > 0 } message)
                Messages.Add(Localization.Get(message));
        });
    }

    public FaultPlan Faults { get; } = new();

    /// <summary>
    /// The number of times that a screen, dialog or message has been shown. Showing it again while it is open counts
    /// too.
    /// </summary>
    public int ShownCount { get; private set; }

    /// <summary>The messages shown to the player since the list was last cleared.</summary>
    public List<string> Messages { get; } = [];

    /// <summary>
    /// Returns the only message shown since <see cref="ShownCount"/> had the given value, if that message is vague.
    /// Returns null if anything else was shown too, because that may explain the message.
    /// </summary>
    public string? FindVagueMessage(int shownCountBefore) =>
        ShownCount == shownCountBefore + 1 && Messages is [var message]
            && Array.Exists(s_vagueErrors, key => Localization.Get(key) == message) ? message : null;

    public List<string> TakeErrors()
    {
        var errors = new List<string>();
        while (_errors.TryDequeue(out var error))
            errors.Add(error);
        return errors;
    }

    /// <summary>
    /// Runs the game for the given number of seconds. Each frame waits until all other threads are idle, so that the
    /// game takes the same course on a slow machine.
    /// </summary>
    public void Run(float seconds)
    {
        for (var frame = 0; frame < MathF.Round(seconds / FrameSeconds); frame++)
        {
            // Waits several times, because a reply often triggers the next request.
            for (var round = 0; WaitForOtherThreads() && round < 30; round++)
                _host.RunFrame(0.0001f);
            _clock.Advance(FrameSeconds);
            _host.RunFrame(FrameSeconds);
        }
        WaitForOtherThreads();
    }

    /// <summary>Advances the clocks without running frames, as if the machine had slept.</summary>
    public void Sleep(int seconds)
    {
        _clock.Advance(seconds);
        _host.Clock.Skip(seconds);
    }

    /// <summary>
    /// Sends a ping to which the server reacts by closing the connection. The client still receives everything that the
    /// server sent before.
    /// </summary>
    public void CloseSocket()
    {
        Faults.AddSocketFault(ZubMsgNo.REQ_GATE_HEARTBEAT_1, new Fault.Closed());
        WaitForPushes();
    }

    /// <summary>Whether an error is expected when the network has faults.</summary>
    public static bool IsNetworkError(string error) => error.Contains("WebSocket closed!")
        || error.Contains("An error occured: ") || error.Contains("jsonError <html>");

    /// <summary>
    /// Returns the player's data from the server, in the form that the client keeps: buildings under construction have
    /// their previous level.
    /// </summary>
    public JsonTree FetchPlayerData()
    {
        var request = GlobalManager.instance.StartStepRoutine<ReqResult>(
            GlobalManager.requestMgr.RequestAsync("IndexAction.run", new JsonTree(), isHandleError: true,
                isHandleNetError: true));
        while (!request.isOver)
            Run(0.1f);
        var player = JsonNode.Parse(request.Value!.res.ToString())!;
        SyncTest.LowerUnfinishedLevels(player["maincity"]!, _clock.UtcNow.ToUnixTimeSeconds());
        return JsonTree.Parse(player.ToJsonString())!;
    }

    public void Dispose()
    {
        Log.Written -= OnLog;
        ResourceManager.serverConfig = new JsonTree();
        ResourceManager.InitServerUrl();
        Faults.Distort = null;
        while (_heldReplies.TryDequeue(out var reply))
            reply.SetResult();
        _host.Dispose();
        _server.DisposeAsync().AsTask().Wait();
        _clock.Dispose();
        Directory.Delete(_host.Options.DataFolder, recursive: true);
    }

    IDisposable? ILogger.BeginScope<TState>(TState state) => null;

    bool ILogger.IsEnabled(LogLevel level) => level >= LogLevel.Warning;

    void ILogger.Log<TState>(LogLevel level, EventId id, TState state, Exception? exception,
        Func<TState, Exception?, string> format)
    {
        // Errors that the client reports to the server are already in the client's own log.
        if (level >= LogLevel.Warning && format(state, exception) is var text && !text.Contains("reported an error"))
            _errors.Enqueue($"server: {text} {exception}");
    }

    /// <summary>
    /// Waits until the scene is loaded and the client has received everything from the server. Returns false if nothing
    /// was expected from the server.
    /// </summary>
    private bool WaitForOtherThreads()
    {
        var web = WebService.Current;
        WaitUntil(() => _host.Scenes.CurrentLoad is not { Progress: 0 });
        if (web.PendingCount == 0 && web.MessagesSent == _sentMessageCount && !_clock.FireIfDue())
            return false;
        do
        {
            WaitUntil(() => web.PendingCount == 0);
            WaitForPushes();
        }
        while (web.PendingCount > 0);
        _sentMessageCount = web.MessagesSent;
        return true;
    }

    /// <summary>
    /// Sends a ping and waits for the reply, which arrives after all pushes that the server sent before.
    /// </summary>
    private void WaitForPushes()
    {
        if (GlobalManager.main_actor?.GetComponent<ZubSocketController>() is not { Connection: { } connection } socket)
            return;
        var isAnswered = false;
        socket.Object.Need<ZubMsgDispatch>().RegisterHandlerOnce(ZubMsgNo.ACK_GATE_HEARTBEAT_2, socket,
            _ => isAnswered = true);
        connection.Send(SocketFrame.Encode(ZubMsgNo.REQ_GATE_HEARTBEAT_1, "{}"));
        WaitUntil(() => isAnswered || socket.Connection != connection);
    }

    private void WaitUntil(Func<bool> isOver)
    {
        Assert.True(isOver() || SpinWait.SpinUntil(ReleaseRepliesAndCheck, TimeSpan.FromMinutes(2)),
            "the game has been waiting for two minutes");

        bool ReleaseRepliesAndCheck()
        {
            _host.MainThread.Drain();
            ReleaseReplies();
            return isOver();
        }
    }

    /// <summary>
    /// Holds a reply to an HTTP request back until earlier socket messages have arrived. Otherwise the order of the two
    /// would be random.
    /// </summary>
    private void HoldReply(string name, JsonObject reply)
    {
        if (!name.Contains('.'))
            return;
        var release = new TaskCompletionSource();
        _heldReplies.Enqueue(release);
        release.Task.Wait();
    }

    private void ReleaseReplies()
    {
        while (_heldReplies.TryDequeue(out var reply))
        {
            WaitForPushes();
            reply.SetResult();
        }
    }

    private static string? FindRefusedRequest(string log) =>
        log.StartsWith("zub res:") ? log[(log.IndexOf("method=") + "method=".Length)..log.IndexOf(',')]
        : log.StartsWith("socket refused:") ? "a message of the socket" : null;

    private void OnLog(LogSeverity severity, string text)
    {
        if (severity >= LogSeverity.Error)
            _errors.Enqueue(text);
        // Ignores refusals while a resync is due, because the client may then request what the server has already done.
        else if (Array.Find(s_vagueErrors, code => text.Contains($"\"{code}\"")) is { } vagueError
            && FindRefusedRequest(text) is { } refusedRequest && !GlobalManager.requestMgr.needsResync)
            _errors.Enqueue($"{refusedRequest} is offered, and refused with {vagueError}");
    }
}
