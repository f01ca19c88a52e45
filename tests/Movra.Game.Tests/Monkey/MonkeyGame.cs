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
/// The program from its first screen on, without a window, in a time of its own. It notes what either side complains
/// of.
/// </summary>
internal sealed class MonkeyGame : IDisposable, ILogger
{
    private const float FrameSeconds = 0.1f;

    /// <summary>
    /// Refusals that say neither what is missing nor what to do: no button that players can reach should lead to one.
    /// </summary>
    private static readonly string[] s_vague =
    [
        "msg_impossible_check", "msg_impossible_upgrade", "msg_code_102", "msg_code_109", "msg_code_1412",
        "no_enough_item", "msg_code_8", "Maincity_135", "word_resourceS", "word_locked", "word_funnOpen",
        "Maincity_not_open", "funktion_los",
    ];

    private readonly ManualTimer _clock = new();
    private readonly ConcurrentQueue<string> _errors = [];
    private readonly ConcurrentQueue<TaskCompletionSource> _answers = [];
    private readonly LoopbackServer _server;
    private readonly GameHost _host;
    private int _messagesSent;

    public MonkeyGame(string stage, Random random)
    {
        Log.Written += OnLog;
        Faults.Distort = HoldAnswer;
        var options = new HostOptions { DataFolder = Directory.CreateTempSubdirectory("movra-monkey-").FullName };
        _server = Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
        {
            // Past the story: skipping it is a login, which the faults would break.
            InitialData = new() { ["client_data"] = new JsonObject { ["task"] = "RecordId_1" } },
            ContentFolder = Path.Combine(options.ContentFolder, "..", "download"),
            Stage = stage, Clock = _clock, Faults = Faults, Log = this,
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
            Shown++;
            if (shown.ps.GetString("msg") is { Length: > 0 } message)
                Messages.Add(Localization.Get(message));
        });
    }

    public FaultPlan Faults { get; } = new();

    /// <summary>How many screens, questions and messages were shown, also where they stood already.</summary>
    public int Shown { get; private set; }

    /// <summary>What the client said since it was asked last.</summary>
    public List<string> Messages { get; } = [];

    /// <summary>
    /// The one answer since there were so many, if that helps nobody. A second message or a screen may say more.
    /// </summary>
    public string? FindVagueMessage(int before) =>
        Shown == before + 1 && Messages is [var message]
            && Array.Exists(s_vague, key => Localization.Get(key) == message) ? message : null;

    public List<string> TakeErrors()
    {
        var errors = new List<string>();
        while (_errors.TryDequeue(out var error))
            errors.Add(error);
        return errors;
    }

    /// <summary>
    /// Lets the game go on. No frame runs while another thread works, so that a slow machine plays the same game.
    /// </summary>
    public void Run(float seconds)
    {
        for (var frame = 0; frame < MathF.Round(seconds / FrameSeconds); frame++)
        {
            // An answer often leads to the next request.
            for (var round = 0; AwaitOthers() && round < 30; round++)
                _host.RunFrame(0.0001f);
            _clock.Advance(FrameSeconds);
            _host.RunFrame(FrameSeconds);
        }
        AwaitOthers();
    }

    /// <summary>The calendar goes on, as when the machine has slept.</summary>
    public void Sleep(int seconds)
    {
        _clock.Advance(seconds);
        _host.Clock.Skip(seconds);
    }

    /// <summary>The line ends in place of a ping's answer, when all that was sent before has been heard.</summary>
    public void DropSocket()
    {
        Faults.Socket(ZubMsgNo.REQ_GATE_HEARTBEAT_1, new Fault.Closed());
        AwaitPushes();
    }

    /// <summary>Whether an error is reported rightly where the network has faults.</summary>
    public static bool IsOfNetwork(string error) => error.Contains("WebSocket closed!")
        || error.Contains("An error occured: ") || error.Contains("jsonError <html>");

    /// <summary>The player as a client that signs in now would get him.</summary>
    public JsonTree PlayerOnServer()
    {
        var asking = GlobalManager.instance.StartStepRoutine<ReqResult>(
            GlobalManager.requestMgr.RequestAsync("IndexAction.run", new JsonTree(), isHandleError: true,
                isHandleNetError: true));
        while (!asking.isOver)
            Run(0.1f);
        var player = JsonNode.Parse(asking.Value!.res.ToString())!;
        SyncTest.ShowAsClientsDo(player["maincity"]!, _clock.UtcNow.ToUnixTimeSeconds());
        return JsonTree.Parse(player.ToJsonString())!;
    }

    public void Dispose()
    {
        Log.Written -= OnLog;
        ResourceManager.serverConfig = new JsonTree();
        ResourceManager.InitServerUrl();
        Faults.Distort = null;
        while (_answers.TryDequeue(out var answer))
            answer.SetResult();
        _host.Dispose();
        _server.DisposeAsync().AsTask().Wait();
        _clock.Dispose();
        Directory.Delete(_host.Options.DataFolder, recursive: true);
    }

    IDisposable? ILogger.BeginScope<TState>(TState state) => null;

    bool ILogger.IsEnabled(LogLevel level) => level >= LogLevel.Warning;

    void ILogger.Log<TState>(LogLevel level, EventId id, TState state, Exception? fault,
        Func<TState, Exception?, string> format)
    {
        // What a client reports to the server is in its own log already.
        if (level >= LogLevel.Warning && format(state, fault) is var text && !text.Contains("reported an error"))
            _errors.Enqueue($"server: {text} {fault}");
    }

    /// <summary>
    /// Until the scene is read and all that the server has to say is heard; false if there was nothing to hear.
    /// </summary>
    private bool AwaitOthers()
    {
        var web = WebService.Current;
        Await(() => _host.Scenes.Loading is not { Progress: 0 });
        if (web.PendingCount == 0 && web.MessagesSent == _messagesSent && !_clock.RingIfDue())
            return false;
        do
        {
            Await(() => web.PendingCount == 0);
            AwaitPushes();
        }
        while (web.PendingCount > 0);
        _messagesSent = web.MessagesSent;
        return true;
    }

    /// <summary>The answer to a ping comes after everything that was sent before it.</summary>
    private void AwaitPushes()
    {
        if (GlobalManager.main_actor?.GetComponent<ZubSocketController>() is not { Connection: { } connection } socket)
            return;
        var isAnswered = false;
        socket.Object.Need<ZubMsgDispatch>().RegisterHandlerOnce(ZubMsgNo.ACK_GATE_HEARTBEAT_2, socket,
            _ => isAnswered = true);
        connection.Send(SocketFrame.Write(ZubMsgNo.REQ_GATE_HEARTBEAT_1, "{}"));
        Await(() => isAnswered || socket.Connection != connection);
    }

    private void Await(Func<bool> isOver)
    {
        Assert.True(isOver() || SpinWait.SpinUntil(IsHeard, TimeSpan.FromMinutes(2)), "the game waits in vain");

        bool IsHeard()
        {
            _host.MainThread.Drain();
            ReleaseAnswers();
            return isOver();
        }
    }

    /// <summary>An answer and what the socket says before it would come in either order.</summary>
    private void HoldAnswer(string name, JsonObject told)
    {
        if (!name.Contains('.'))
            return;
        var heard = new TaskCompletionSource();
        _answers.Enqueue(heard);
        heard.Task.Wait();
    }

    private void ReleaseAnswers()
    {
        while (_answers.TryDequeue(out var answer))
        {
            AwaitPushes();
            answer.SetResult();
        }
    }

    private static string? RefusedBy(string log) =>
        log.StartsWith("zub res:") ? log[(log.IndexOf("method=") + "method=".Length)..log.IndexOf(',')]
        : log.StartsWith("socket refused:") ? "a message of the socket" : null;

    private void OnLog(LogKind kind, string text)
    {
        if (kind >= LogKind.Error)
            _errors.Enqueue(text);
        // Where answers got lost, he may ask for what was done already.
        else if (Array.Find(s_vague, code => text.Contains($"\"{code}\"")) is { } vague
            && RefusedBy(text) is { } request && !GlobalManager.requestMgr.needsResync)
            _errors.Enqueue($"{request} is offered, and refused with {vague}");
    }
}
