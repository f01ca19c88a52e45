using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Movra.Engine.Device;

/// <summary>A clock that stops while the machine sleeps.</summary>
internal static partial class AwakeTime
{
    public static TimeSpan Now
    {
        get
        {
            if (!OperatingSystem.IsWindows())
                return Stopwatch.GetElapsedTime(0);
            QueryUnbiasedInterruptTime(out var ticks);
            return new TimeSpan(ticks);
        }
    }

    [LibraryImport("kernel32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool QueryUnbiasedInterruptTime(out long ticks);
}
