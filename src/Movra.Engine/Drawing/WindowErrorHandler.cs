using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// Reads the messages of the window library while it opens a window. If the display doesn't support the OpenGL version
/// that the game needs, the library reports this and then crashes, so the program has to end before that.
/// </summary>
internal sealed unsafe class WindowErrorHandler : IDisposable
{
    // Messages after which the library crashes: OpenGL, its version or the pixel format isn't supported, or there is no
    // screen.
    private static readonly string[] s_fatalMessages =
        ["Error: 65542", "Error: 65543", "Error: 65545", "Failed to determine Monitor"];

    private static Action<string>? s_openFailed;

    public WindowErrorHandler(Action<string>? openFailed)
    {
        s_openFailed = openFailed;
        if (openFailed != null)
            Raylib.SetTraceLogCallback(&OnMessage);
    }

    public void Dispose() => Raylib.SetTraceLogCallback(null);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnMessage(int level, sbyte* text, sbyte* arguments)
    {
        var message = Logging.GetLogMessage((nint)text, (nint)arguments);
        if (Array.Exists(s_fatalMessages, message.Contains))
            s_openFailed!($"the window can't be opened: it needs OpenGL 3.3 and a screen that is on ({message})");
        Log.Warning(message);
    }
}
