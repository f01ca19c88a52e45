using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// Vertices on the graphics device. They can be written again at any time, and the buffer grows as needed. It draws
/// triangles, or quads of four vertices, which need no indexes.
/// </summary>
public sealed unsafe class VertexBuffer : IDisposable
{
    public const int MaxQuads = ushort.MaxValue / 4;

    private readonly VertexAttribute[] _layout;
    private readonly int _stride;
    private readonly bool _dynamic;
    private GpuHandle? _vertexArray;
    private GpuHandle? _buffer;
    private GpuHandle? _indexes;
    private int _capacity;

    /// <summary>
    /// Creates an empty buffer. The layout lists the fields of the vertex struct in their order and without gaps.
    /// </summary>
    public VertexBuffer(bool dynamic, params VertexAttribute[] layout)
    {
        _dynamic = dynamic;
        _layout = layout;
        _stride = layout.Sum(a => a.Size);
    }

    /// <summary>Number of vertices that were written last.</summary>
    public int Count { get; private set; }

    /// <summary>False before vertices are first written, and after the window is closed.</summary>
    public bool IsAlive => _buffer is { IsAlive: true };

    public void Write<T>(ReadOnlySpan<T> vertices) where T : unmanaged
    {
        if (sizeof(T) != _stride)
            throw new ArgumentException($"{typeof(T).Name} has {sizeof(T)} bytes, but the layout has {_stride}");
        Count = vertices.Length;
        if (Count == 0)
            return;
        fixed (T* data = vertices)
        {
            if (_buffer is not { IsAlive: true } || Count > _capacity)
                Allocate(data);
            else
                Rlgl.UpdateVertexBuffer(_buffer.Id, data, Count * _stride, 0);
        }
    }

    /// <summary>
    /// Sets the vertex indexes of the triangles. Call this after writing the vertices. Afterwards, the buffer can't
    /// draw quads any more.
    /// </summary>
    public void WriteIndexes(ReadOnlySpan<ushort> indexes)
    {
        if (_vertexArray is not { IsAlive: true } || indexes.IsEmpty)
            return;
        Rlgl.EnableVertexArray(_vertexArray.Id);
        _indexes?.Dispose();
        fixed (ushort* data = indexes)
            _indexes = new GpuHandle(
                GraphicsDevice.Current,
                Rlgl.LoadVertexBufferElement(data, indexes.Length * sizeof(ushort), false),
                Rlgl.UnloadVertexBuffer);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Draws a number of quads, from the given one on, with the current shader and device state.</summary>
    public void DrawQuads(int first, int count) => DrawIndexed(first * 6, count * 6);

    public void DrawIndexed(int first, int count)
    {
        if (count <= 0 || _vertexArray is not { IsAlive: true })
            return;
        Rlgl.EnableVertexArray(_vertexArray.Id);
        Rlgl.DrawVertexArrayElements(first, count, null);
        GraphicsDevice.Current.CountDraw(count);
    }

    public void Dispose()
    {
        _vertexArray?.Dispose();
        _buffer?.Dispose();
        _indexes?.Dispose();
        _vertexArray = null;
        _buffer = null;
        _indexes = null;
        _capacity = 0;
        Count = 0;
    }

    private void Allocate(void* data)
    {
        var count = Count;
        Dispose();
        Count = count;
        var device = GraphicsDevice.Current;
        _capacity = _dynamic ? (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)Math.Max(count, 64)) : count;
        _vertexArray = new GpuHandle(device, Rlgl.LoadVertexArray(), Rlgl.UnloadVertexArray);
        Rlgl.EnableVertexArray(_vertexArray.Id);
        var isFull = _capacity == count;
        _buffer = new GpuHandle(device, Rlgl.LoadVertexBuffer(isFull ? data : null, _capacity * _stride, _dynamic),
            Rlgl.UnloadVertexBuffer);
        if (!isFull)
            Rlgl.UpdateVertexBuffer(_buffer.Id, data, count * _stride, 0);
        var offset = 0;
        foreach (var attribute in _layout)
        {
            Rlgl.SetVertexAttribute((uint)attribute.Slot, attribute.Count,
                attribute.IsBytes ? Rlgl.UNSIGNED_BYTE : Rlgl.FLOAT,
                attribute.IsBytes, _stride, offset);
            Rlgl.EnableVertexAttribute((uint)attribute.Slot);
            offset += attribute.Size;
        }
        Rlgl.EnableVertexBufferElement(device.QuadIndexBuffer);
        Rlgl.DisableVertexArray();
    }
}
