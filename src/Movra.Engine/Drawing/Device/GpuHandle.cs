namespace Movra.Engine.Drawing;

/// <summary>
/// A resource on the graphics device. It is released when disposed, or in a later frame if nothing refers to it any
/// more. The finaliser can't release it directly, because only the main thread may use the device.
/// </summary>
internal sealed class GpuHandle(GraphicsDevice device, uint id, Action<uint> release) : IDisposable
{
    ~GpuHandle() => device.ReleaseLater(release, id);

    public uint Id => id;

    /// <summary>False once the window to which the resource belongs is closed.</summary>
    public bool IsAlive => !device.IsClosed;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        if (!device.IsClosed)
            release(id);
    }
}
