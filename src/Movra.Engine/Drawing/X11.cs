using System.Runtime.InteropServices;

namespace Movra.Engine.Drawing;

/// <summary>Checks whether the X11 display can be reached, because the window library crashes if it can't.</summary>
internal static class X11
{
    private const string Library = "libX11.so.6";

    public static bool CanConnect()
    {
        if (!NativeLibrary.TryLoad(Library, out _))
            return false;
        var display = XOpenDisplay(0);
        if (display != 0)
            _ = XCloseDisplay(display);
        return display != 0;
    }

    [DllImport(Library)]
    private static extern nint XOpenDisplay(nint name);

    [DllImport(Library)]
    private static extern int XCloseDisplay(nint display);
}
