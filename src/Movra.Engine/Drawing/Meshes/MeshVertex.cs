using System.Numerics;
using System.Runtime.InteropServices;

namespace Movra.Engine.Drawing;

/// <summary>
/// A corner of a mesh. The colour's bytes are red, green, blue and how much it shines by itself; the uv is the place in
/// a texture, or on coloured shapes how far it flutters in the wind (x).
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public record struct MeshVertex(Vector3 Position, Vector3 Normal, uint Color, Vector2 Uv = default)
{
    public static uint Pack(Color color, float alpha) =>
        Byte(color.R) | Byte(color.G) << 8 | Byte(color.B) << 16 | Byte(alpha) << 24;

    private static uint Byte(float part) => (uint)MathF.Round(Math.Clamp(part, 0, 1) * 255);
}
