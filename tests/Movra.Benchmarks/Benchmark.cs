using System.Diagnostics;

namespace Movra.Benchmarks;

/// <summary>Measures how long some work takes, on its own or relative to other work.</summary>
public static class Benchmark
{
    private const int Rounds = 60;
    private static readonly TimeSpan s_roundDuration = TimeSpan.FromMilliseconds(10);

    /// <summary>
    /// Prints the time of <paramref name="work"/> divided by that of <paramref name="reference"/>. The two run
    /// alternately, so that a busy machine slows both down equally.
    /// </summary>
    public static void PrintRatio(string name, Action work, Action reference)
    {
        var (runs, referenceRuns) = (CountRunsPerRound(work), CountRunsPerRound(reference));
        var (times, referenceTimes) = (new double[Rounds], new double[Rounds]);
        for (var i = 0; i < Rounds; i++)
        {
            times[i] = Measure(work, runs);
            referenceTimes[i] = Measure(reference, referenceRuns);
        }
        // Uses the median instead of the fastest round, so that garbage collection is included.
        Array.Sort(times);
        Array.Sort(referenceTimes);
        Console.WriteLine(FormattableString.Invariant($"{name}: {times[Rounds / 2] / referenceTimes[Rounds / 2]:F2}"));
    }

    /// <summary>
    /// Prints the shortest time of <paramref name="work"/>. The time of <paramref name="cleanUp"/> isn't counted.
    /// </summary>
    public static void PrintShortestTime(string name, Action work, Action? cleanUp = null)
    {
        var shortestTime = double.MaxValue;
        for (var i = 0; i < 5 * Rounds; i++)
        {
            shortestTime = Math.Min(shortestTime, Measure(work, 1));
            cleanUp?.Invoke();
        }
        Console.WriteLine(FormattableString.Invariant($"{name}: {shortestTime / 1e6:F3} ms"));
    }

    // Returns how often the work can run in one round. Runs it for the time of 50 rounds, so that the runtime optimises
    // the code.
    private static int CountRunsPerRound(Action work)
    {
        var runs = 0;
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < 50 * s_roundDuration; runs++)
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
