using System.Numerics;
using System.Runtime.InteropServices;

namespace Movra.Engine.Widgets;

/// <summary>
/// The corner of a quad, as the graphics device reads it. <see cref="Tone"/> tells whether it is grey or bright, and
/// <see cref="Uv2"/> is its position within the widget.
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
