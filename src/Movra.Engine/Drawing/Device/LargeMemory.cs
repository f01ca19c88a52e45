using System.Runtime.InteropServices;

namespace Movra.Engine.Drawing;

/// <summary>
/// Keeps the system's allocator from holding what pictures took: once a large piece is freed, it puts the next ones
/// among the small ones, where gaps stay for good.
/// </summary>
internal static class LargeMemory
{
    private const int TrimAbove = -1;
    private const int MapFrom = -3;

    public static void GiveBack()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library)
            || !NativeLibrary.TryGetExport(library, "mallopt", out _))
            return;
        _ = mallopt(MapFrom, 1 << 20);
        // What drawing in software takes and frees in every frame stays at hand.
        _ = mallopt(TrimAbove, 64 << 20);
    }

    [DllImport("libc.so.6")]
    private static extern int mallopt(int option, int value);
}
