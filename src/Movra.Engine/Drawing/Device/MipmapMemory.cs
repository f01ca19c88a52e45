using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Movra.Engine.Drawing;

/// <summary>
/// An image with its mipmap levels, on its way to the graphics device. It uses unmanaged memory, which is freed as soon
/// as the device has a copy. An array of that size would remain until the next full garbage collection.
/// </summary>
internal sealed unsafe class MipmapMemory : SafeHandleZeroOrMinusOneIsInvalid
{
    private readonly int _length;

    public MipmapMemory(int length)
        : base(ownsHandle: true)
    {
        _length = length;
        SetHandle((nint)NativeMemory.Alloc((nuint)length));
    }

    /// <summary>The image's memory. It must not be used after disposal.</summary>
    public Span<byte> Bytes => new((void*)handle, _length);

    protected override bool ReleaseHandle()
    {
        NativeMemory.Free((void*)handle);
        return true;
    }
}
