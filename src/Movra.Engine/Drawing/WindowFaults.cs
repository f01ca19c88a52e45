using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// Listens to the window library while it opens a window. Where the display offers no drawing that the game can use,
/// the library says so and then crashes, asking for the place of the window that it didn't get.
/// </summary>
internal sealed unsafe class WindowFaults : IDisposable
{
    // How the library names its faults: no such interface, no such version of it, no such kind of pixels, no screen.
    private static readonly string[] s_fatal =
        ["Error: 65542", "Error: 65543", "Error: 65545", "Failed to determine Monitor"];

    private static Action<string>? s_refused;

    public WindowFaults(Action<string>? refused)
    {
        s_refused = refused;
        if (refused != null)
            Raylib.SetTraceLogCallback(&Hear);
    }

    public void Dispose() => Raylib.SetTraceLogCallback(null);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* text, sbyte* arguments)
    {
        var fault = Logging.GetLogMessage((nint)text, (nint)arguments);
        if (Array.Exists(s_fatal, fault.Contains))
            s_refused!($"the window can't be opened: it needs OpenGL 3.3 and a screen that is on ({fault})");
        Log.Warning(fault);
    }
}
