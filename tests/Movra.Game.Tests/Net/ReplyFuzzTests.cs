using System.Collections.Concurrent;
using System.Diagnostics;
using Movra.Server;
using Movra.Shot;

namespace Movra.Game.Tests.Net;

/// <summary>
/// Every screen on a server whose answers and messages have odd values. MOVRA_ODD, as "SEED SECONDS", plays others, and
/// longer.
/// </summary>
public sealed class ReplyFuzzTests : IDisposable
{
    private const int LinesOfTrace = 8;

    private static readonly int[] s_play =
        [.. (Environment.GetEnvironmentVariable("MOVRA_ODD") ?? "1 60").Split(' ').Select(int.Parse)];

    private readonly ConcurrentQueue<string> _errors = [];
    private bool _isTold;

    public ReplyFuzzTests() => Log.Written += OnLog;

    public void Dispose() => Log.Written -= OnLog;

    [Fact]
    public void Odd_answers_leave_gaps_but_neither_errors_nor_dead_screens()
    {
        var fuzzer = new ReplyFuzzer(s_play[0]);
        using var game = new SampleGame(faults: new FaultPlan { Distort = fuzzer.Change });
        var screens = game.Screens.ToArray();
        new Random(s_play[0]).Shuffle(screens);
        var faults = new Dictionary<string, string>();
        var (watch, shown) = (Stopwatch.StartNew(), 0);
        while (shown < screens.Length && watch.Elapsed.TotalSeconds < s_play[1])
        {
            var screen = screens[shown++];
            fuzzer.Begin(screen);
            _isTold = false;
            try
            {
                // A screen for a thing that the server left out may close, and say so.
                if (game.Show(screen).Contains("closed itself") && !_isTold)
                    _errors.Enqueue("closed itself");
            }
            catch (InvalidDataException)
            {
                // What the sample would tap isn't there.
            }
            catch (TimeoutException) when (!GlobalManager.requestMgr.isBusy && UIMgr.instance.GetCurrentUI() != null)
            {
                // Another screen came in its place, as when a battle without heroes ends at once.
            }
            catch (Exception e)
            {
                _errors.Enqueue($"{e}");
            }
            while (_errors.TryDequeue(out var error))
                faults.TryAdd(Place(error), $"{screen}: {error}\n  after {string.Join(", ", fuzzer.Changes)}");
        }
        Assert.True(faults.Count == 0,
            $"{faults.Count} faults on {shown} screens:\n{string.Join("\n\n", faults.Values)}");
    }

    /// <summary>The player's number aside, the same fault has the same trace.</summary>
    private static string Place(string error) =>
        string.Concat(error.Split('\n').Take(LinesOfTrace).SelectMany(line => line.Where(c => !char.IsAsciiDigit(c))));

    private void OnLog(LogKind kind, string text)
    {
        _isTold |= kind >= LogKind.Error;
        // Without a trace it wasn't thrown: that an id is unknown may be told.
        if (kind >= LogKind.Error && text.Contains("\n   at "))
            _errors.Enqueue(text);
    }
}
