using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// Vertices on the graphics device, rewritten as often as wanted: it grows by itself. Draws them as triangles, or as
/// quads of four corners each, which need no indexes of their own.
/// </summary>
public sealed unsafe class VertexBuffer : IDisposable
{
    public const int MaxQuads = ushort.MaxValue / 4;

    private readonly VertexAttribute[] _layout;
    private readonly int _stride;
    private readonly bool _dynamic;
    private GpuHandle? _array;
    private GpuHandle? _buffer;
    private GpuHandle? _indexes;
    private int _capacity;

    /// <summary>The attributes stand in the order of the vertex struct's fields, without gaps.</summary>
    public VertexBuffer(bool dynamic, params VertexAttribute[] layout)
    {
        _dynamic = dynamic;
        _layout = layout;
        _stride = layout.Sum(a => a.Size);
    }

    /// <summary>The vertices that were written last.</summary>
    public int Count { get; private set; }

    /// <summary>False before the first vertices are written and once the window is closed.</summary>
    public bool IsAlive => _buffer is { IsAlive: true };

    public void Write<T>(ReadOnlySpan<T> vertices) where T : unmanaged
    {
        if (sizeof(T) != _stride)
            throw new ArgumentException($"{typeof(T).Name} has {sizeof(T)} bytes and not {_stride}");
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
    /// Gives it indexes of its own, after the vertices are written. Quads can't be drawn from it then.
    /// </summary>
    public void WriteIndexes(ReadOnlySpan<ushort> indexes)
    {
        if (_array is not { IsAlive: true } || indexes.IsEmpty)
            return;
        Rlgl.EnableVertexArray(_array.Id);
        _indexes?.Dispose();
        fixed (ushort* data = indexes)
            _indexes = new GpuHandle(
                GraphicsDevice.Current,
                Rlgl.LoadVertexBufferElement(data, indexes.Length * sizeof(ushort), false),
                Rlgl.UnloadVertexBuffer);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Draws with the shader and the state that are in use.</summary>
    public void DrawQuads(int first, int count) => DrawIndexed(first * 6, count * 6);

    public void DrawIndexed(int first, int count)
    {
        if (count <= 0 || _array is not { IsAlive: true })
            return;
        Rlgl.EnableVertexArray(_array.Id);
        Rlgl.DrawVertexArrayElements(first, count, null);
        GraphicsDevice.Current.CountDraw(count);
    }

    public void Dispose()
    {
        _array?.Dispose();
        _buffer?.Dispose();
        _indexes?.Dispose();
        _array = null;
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
        _array = new GpuHandle(device, Rlgl.LoadVertexArray(), Rlgl.UnloadVertexArray);
        Rlgl.EnableVertexArray(_array.Id);
        var whole = _capacity == count;
        _buffer = new GpuHandle(device, Rlgl.LoadVertexBuffer(whole ? data : null, _capacity * _stride, _dynamic),
            Rlgl.UnloadVertexBuffer);
        if (!whole)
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
        Rlgl.EnableVertexBufferElement(device.QuadIndexes);
        Rlgl.DisableVertexArray();
    }
}
