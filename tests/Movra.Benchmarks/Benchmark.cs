using System.Diagnostics;

namespace Movra.Benchmarks;

/// <summary>Compares two ways to do the same work. Both run in turns, so a busy machine slows both alike.</summary>
public static class Benchmark
{
    private const int Rounds = 60;
    private static readonly TimeSpan s_round = TimeSpan.FromMilliseconds(10);

    /// <summary>
    /// Prints how long <paramref name="work"/> takes as a share of what <paramref name="reference"/> takes.
    /// </summary>
    public static void Compare(string name, Action work, Action reference)
    {
        var (runs, referenceRuns) = (RunsInRound(work), RunsInRound(reference));
        var (times, referenceTimes) = (new double[Rounds], new double[Rounds]);
        for (var i = 0; i < Rounds; i++)
        {
            times[i] = Measure(work, runs);
            referenceTimes[i] = Measure(reference, referenceRuns);
        }
        // The middle, not the best: what collecting the garbage costs belongs to it.
        Array.Sort(times);
        Array.Sort(referenceTimes);
        Console.WriteLine(FormattableString.Invariant($"{name}: {times[Rounds / 2] / referenceTimes[Rounds / 2]:F2}"));
    }

    /// <summary>
    /// Prints how long <paramref name="work"/> takes at best; <paramref name="cleanUp"/> isn't counted.
    /// </summary>
    public static void Time(string name, Action work, Action? cleanUp = null)
    {
        var best = double.MaxValue;
        for (var i = 0; i < 5 * Rounds; i++)
        {
            best = Math.Min(best, Measure(work, 1));
            cleanUp?.Invoke();
        }
        Console.WriteLine(FormattableString.Invariant($"{name}: {best / 1e6:F3} ms"));
    }

    // Runs long enough for the optimised code to be in place.
    private static int RunsInRound(Action work)
    {
        var runs = 0;
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < 50 * s_round; runs++)
            work();
        return Math.Max(1, runs / 50);
    }

    private static double Measure(Action work, int runs)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < runs; i++)
            work();
        return Stopwatch.GetElapsedTime(start).TotalNanoseconds / runs;
    }
}
