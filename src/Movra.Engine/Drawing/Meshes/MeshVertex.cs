using System.Numerics;
using System.Runtime.InteropServices;

namespace Movra.Engine.Drawing;

/// <summary>
/// A vertex of a mesh. The bytes of the colour are red, green, blue and the influence of light, which is lower if the
/// shape glows. Uv is the position in a texture. On coloured shapes, it holds the movement in the wind (x) and the
/// gloss (y) instead.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public record struct MeshVertex(Vector3 Position, Vector3 Normal, uint Color, Vector2 Uv = default)
{
    public static uint PackColor(Color color, float alpha) =>
        Byte(color.R) | Byte(color.G) << 8 | Byte(color.B) << 16 | Byte(alpha) << 24;

    private static uint Byte(float channel) => (uint)MathF.Round(Math.Clamp(channel, 0, 1) * 255);
}
