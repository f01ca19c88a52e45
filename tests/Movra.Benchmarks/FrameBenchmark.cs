using System.Diagnostics;
using Movra.Engine.Drawing;

namespace Movra.Benchmarks;

/// <summary>How long the frames of a real window take.</summary>
public static class FrameBenchmark
{
    private const int Frames = 300, WarmUp = 60;

    /// <param name="change">What happens in each frame besides, by its number.</param>
    public static void Run(WindowHost window, string name, Action<int> change) =>
        Run(() => window.Step(1 / 60f), name, change);

    /// <param name="step">Plays and shows one frame.</param>
    /// <param name="warmUp">How many frames come before those that count.</param>
    public static void Run(Action step, string name, Action<int> change, int warmUp = WarmUp)
    {
        for (var i = 0; i < warmUp; i++)
            Step(i);
        var times = new double[Frames];
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var (processor, own) = (Environment.CpuUsage.TotalTime, ThreadTime.Milliseconds);
        for (var i = 0; i < Frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            Step(i);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        // On a busy machine the best frame and the processor time say more; the latter holds that of a renderer in
        // software.
        var work = (Environment.CpuUsage.TotalTime - processor).TotalMilliseconds / Frames;
        own = (ThreadTime.Milliseconds - own) / Frames;
        allocated = (GC.GetAllocatedBytesForCurrentThread() - allocated) / Frames;
        Console.WriteLine($"{name}: {times.Average():F2} ms a frame, {times.Min():F2} at best, "
            + $"{work:F2} ms of processor time ({own:F2} the main thread's), {allocated} bytes");

        void Step(int frame)
        {
            change(frame);
            step();
        }
    }
}
