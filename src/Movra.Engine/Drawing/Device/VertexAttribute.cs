namespace Movra.Engine.Drawing;

/// <summary>
/// One attribute of a vertex, such as its position: its slot in the shaders and the number of its values. The values
/// are floats, or bytes that stand for 0 to 1.
/// </summary>
public readonly record struct VertexAttribute(int Slot, int Count, bool IsBytes = false)
{
    public const int PositionSlot = 0;
    public const int UvSlot = 1;
    public const int NormalSlot = 2;
    public const int ColorSlot = 3;
    public const int Uv2Slot = 4;
    public const int ExtraSlot = 5;

    public static VertexAttribute Position => new(PositionSlot, 3);

    public static VertexAttribute Uv => new(UvSlot, 2);

    public static VertexAttribute Normal => new(NormalSlot, 3);

    public static VertexAttribute Color => new(ColorSlot, 4, IsBytes: true);

    public static VertexAttribute Uv2 => new(Uv2Slot, 2);

    public static VertexAttribute Extra => new(ExtraSlot, 4);

    internal int Size => IsBytes ? Count : Count * sizeof(float);
}
