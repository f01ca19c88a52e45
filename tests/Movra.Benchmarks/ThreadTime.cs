using System.Runtime.InteropServices;

namespace Movra.Benchmarks;

/// <summary>
/// The processor time of the calling thread. Other programs affect it far less than the elapsed time.
/// </summary>
public static class ThreadTime
{
    private const int ThreadClock = 3;

    /// <summary>The time in milliseconds, or NaN if the system doesn't report it.</summary>
    public static double Milliseconds =>
        OperatingSystem.IsLinux() && clock_gettime(ThreadClock, out var time) == 0
            ? time.Seconds * 1e3 + time.Nanos / 1e6
            : double.NaN;

    [DllImport("libc")]
    private static extern int clock_gettime(int clock, out Timespec time);

    private readonly record struct Timespec(long Seconds, long Nanos);
}
