namespace Movra.Engine.Drawing;

/// <summary>
/// Something that lives on the graphics device. It is released when disposed, or once nothing refers to it any more:
/// the collector's thread may not touch the device, so it only leaves word.
/// </summary>
internal sealed class GpuHandle(GraphicsDevice device, uint id, Action<uint> release) : IDisposable
{
    ~GpuHandle() => device.ReleaseLater(release, id);

    public uint Id => id;

    /// <summary>False once the window that it belongs to is closed.</summary>
    public bool IsAlive => !device.IsClosed;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        if (!device.IsClosed)
            release(id);
    }
}
