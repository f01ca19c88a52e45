using System.Numerics;
using System.Runtime.InteropServices;

namespace Movra.Engine.Widgets;

/// <summary>
/// The corner of a quad, in the format that the graphics device reads. <see cref="Tone"/> says whether it is drawn grey
/// or brighter; <see cref="Uv2"/> holds the texture coordinates for a mask.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct WidgetVertex
{
    public Vector2 Position;
    public Vector2 Uv;
    public Vector2 Uv2;
    public uint Color;
    public uint Tone;
}
