using System.Numerics;
using System.Runtime.InteropServices;

namespace Movra.Engine.Widgets;

/// <summary>
/// A corner as the graphics device gets it: place, texture point, point within the widget, colour, and how grey and
/// bright it is.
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
