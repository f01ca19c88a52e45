using System.Collections.Concurrent;
using System.Diagnostics;
using Movra.Server;
using Movra.Shot;

namespace Movra.Game.Tests.Net;

/// <summary>
/// Opens screens in random order while the server's replies and messages contain odd values. The environment variable
/// MOVRA_ODD, for example "2 600", sets the random seed and the maximum number of seconds.
/// </summary>
public sealed class ReplyFuzzTests : IDisposable
{
    private const int MaxKeyLines = 8;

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
        using var game = new SampleGame(faults: new FaultPlan { Distort = fuzzer.ChangeMessage });
        var screens = game.Screens.ToArray();
        new Random(s_seedAndSeconds[0]).Shuffle(screens);
        var findings = new Dictionary<string, string>();
        var (stopwatch, shownCount) = (Stopwatch.StartNew(), 0);
        while (shownCount < screens.Length && stopwatch.Elapsed.TotalSeconds < s_seedAndSeconds[1])
        {
            var screen = screens[shownCount++];
            fuzzer.BeginScreen(screen);
            _hasLoggedError = false;
            try
            {
                // A screen may close itself if the data that it shows is missing, but it must log an error then. The
                // theme activity's screen may also close because an odd time has ended the activity.
                if (game.Show(screen).Contains("closed itself") && !_hasLoggedError
                    && screen != UIThemeActivities.Screen)
                    _errors.Enqueue("closed itself");
            }
            catch (InvalidDataException)
            {
                // This isn't a fault: because of the odd values, the screen lacks a widget that its sample uses.
            }
            catch (TimeoutException) when (!GlobalManager.requestMgr.isBusy && UIMgr.instance.GetCurrentUI() != null)
            {
                // This isn't a fault: another screen has replaced this one, for example because a battle without heroes
                // ends at once.
            }
            catch (Exception e)
            {
                _errors.Enqueue($"{e}");
            }
            while (_errors.TryDequeue(out var error))
                findings.TryAdd(GetFaultKey(error), $"{screen}: {error}\n  after {string.Join(", ", fuzzer.Changes)}");
        }
        Assert.True(findings.Count == 0,
            $"{findings.Count} faults on {shownCount} screens:\n{string.Join("\n\n", findings.Values)}");
    }

    /// <summary>
    /// Returns the first lines of an error without digits, so that a fault isn't reported again for another player's
    /// id.
    /// </summary>
    private static string GetFaultKey(string error) =>
        string.Concat(error.Split('\n').Take(MaxKeyLines).SelectMany(line => line.Where(c => !char.IsAsciiDigit(c))));

    private void OnLog(LogSeverity severity, string text)
    {
        _hasLoggedError |= severity >= LogSeverity.Error;
        // Collects only exceptions, which are logged with a stack trace. Other errors are allowed, for example about an
        // unknown id.
        if (severity >= LogSeverity.Error && text.Contains("\n   at "))
            _errors.Enqueue(text);
    }
}
