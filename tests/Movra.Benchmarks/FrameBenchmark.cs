using System.Diagnostics;
using Movra.Engine.Drawing;

namespace Movra.Benchmarks;

/// <summary>Measures how long the frames of a real window take.</summary>
public static class FrameBenchmark
{
    private const int Frames = 300, WarmUp = 60;

    /// <param name="beforeFrame">Called before each frame with its number.</param>
    public static void Run(WindowHost window, string name, Action<int> beforeFrame) =>
        Run(() => window.RunFrame(1 / 60f), name, beforeFrame);

    /// <param name="runFrame">Runs and draws one frame.</param>
    /// <param name="warmUp">The number of frames before the measurement starts.</param>
    public static void Run(Action runFrame, string name, Action<int> beforeFrame, int warmUp = WarmUp)
    {
        for (var i = 0; i < warmUp; i++)
            Step(i);
        var times = new double[Frames];
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var (processorTimeBefore, mainThreadTime) = (Environment.CpuUsage.TotalTime, ThreadTime.Milliseconds);
        for (var i = 0; i < Frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            Step(i);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        // On a busy machine, the fastest frame and the processor time are more reliable than the average. Without a
        // graphics card, the processor time includes drawing.
        var processorTime = (Environment.CpuUsage.TotalTime - processorTimeBefore).TotalMilliseconds / Frames;
        mainThreadTime = (ThreadTime.Milliseconds - mainThreadTime) / Frames;
        allocated = (GC.GetAllocatedBytesForCurrentThread() - allocated) / Frames;
        Console.WriteLine($"{name}: {times.Average():F2} ms a frame, {times.Min():F2} at best, "
            + $"{processorTime:F2} ms of processor time ({mainThreadTime:F2} ms on the main thread), {allocated} bytes");

        void Step(int frame)
        {
            beforeFrame(frame);
            runFrame();
        }
    }
}
