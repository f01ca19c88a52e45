using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Movra.Engine.Drawing;

/// <summary>
/// A picture on its way to the graphics device. Its memory goes back to the system once it is there; an array of that
/// size would stay until the next full collection.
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

    /// <summary>Not to be used once it is disposed.</summary>
    public Span<byte> Bytes => new((void*)handle, _length);

    protected override bool ReleaseHandle()
    {
        NativeMemory.Free((void*)handle);
        return true;
    }
}
