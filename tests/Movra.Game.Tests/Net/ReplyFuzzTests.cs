using System.Collections.Concurrent;
using System.Diagnostics;
using Movra.Server;
using Movra.Shot;

namespace Movra.Game.Tests.Net;

/// <summary>
/// Opens every screen on a server whose replies and messages contain odd values. MOVRA_ODD, as "SEED SECONDS", sets
/// another seed and duration.
/// </summary>
public sealed class ReplyFuzzTests : IDisposable
{
    private const int LinesOfTrace = 8;

    private static readonly int[] s_seedAndSeconds =
        [.. (Environment.GetEnvironmentVariable("MOVRA_ODD") ?? "1 60").Split(' ').Select(int.Parse)];

    private readonly ConcurrentQueue<string> _errors = [];
    private bool _hasLoggedError;

    public ReplyFuzzTests() => Log.Written += OnLog;

    public void Dispose() => Log.Written -= OnLog;

    [Fact]
    public void Odd_replies_cause_neither_exceptions_nor_dead_screens()
    {
        var fuzzer = new ReplyFuzzer(s_seedAndSeconds[0]);
        using var game = new SampleGame(faults: new FaultPlan { Distort = fuzzer.Change });
        var screens = game.Screens.ToArray();
        new Random(s_seedAndSeconds[0]).Shuffle(screens);
        var faults = new Dictionary<string, string>();
        var (watch, shown) = (Stopwatch.StartNew(), 0);
        while (shown < screens.Length && watch.Elapsed.TotalSeconds < s_seedAndSeconds[1])
        {
            var screen = screens[shown++];
            fuzzer.Begin(screen);
            _hasLoggedError = false;
            try
            {
                // A screen may close itself if the server left out its subject, but has to log an error then.
                if (game.Show(screen).Contains("closed itself") && !_hasLoggedError)
                    _errors.Enqueue("closed itself");
            }
            catch (InvalidDataException)
            {
                // The object that the sample would tap is missing.
            }
            catch (TimeoutException) when (!GlobalManager.requestMgr.isBusy && UIMgr.instance.GetCurrentUI() != null)
            {
                // Another screen has replaced this one, for example because a battle without heroes ends at once.
            }
            catch (Exception e)
            {
                _errors.Enqueue($"{e}");
            }
            while (_errors.TryDequeue(out var error))
                faults.TryAdd(FaultKey(error), $"{screen}: {error}\n  after {string.Join(", ", fuzzer.Changes)}");
        }
        Assert.True(faults.Count == 0,
            $"{faults.Count} faults on {shown} screens:\n{string.Join("\n\n", faults.Values)}");
    }

    /// <summary>
    /// Returns the first lines of the stack trace without digits, such as the player's number. They identify a fault.
    /// </summary>
    private static string FaultKey(string error) =>
        string.Concat(error.Split('\n').Take(LinesOfTrace).SelectMany(line => line.Where(c => !char.IsAsciiDigit(c))));

    private void OnLog(LogKind kind, string text)
    {
        _hasLoggedError |= kind >= LogKind.Error;
        // Collects only exceptions, which have a stack trace. An unknown id may be logged as an error.
        if (kind >= LogKind.Error && text.Contains("\n   at "))
            _errors.Enqueue(text);
    }
}
