using System.Runtime.InteropServices;

namespace Movra.Engine.Drawing;

/// <summary>
/// Makes the system's memory allocator return large blocks to the system. By default, it soon places them among small
/// blocks, where freeing them only leaves gaps.
/// </summary>
internal static class SystemAllocator
{
    private const int TrimThreshold = -1;
    private const int MapThreshold = -3;

    public static void Configure()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library)
            || !NativeLibrary.TryGetExport(library, "mallopt", out _))
            return;
        _ = mallopt(MapThreshold, 1 << 20);
        // Keeps up to 64 MB of free memory, because a software renderer allocates and frees memory in every frame.
        _ = mallopt(TrimThreshold, 64 << 20);
    }

    [DllImport("libc.so.6")]
    private static extern int mallopt(int option, int value);
}
