using System.Numerics;
using System.Runtime.InteropServices;

namespace Movra.Engine.Drawing;

/// <summary>A corner of an unlit picture in the scene; its colour's bytes are red, green, blue and alpha.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct FlatVertex(Vector3 Position, Vector2 Uv, uint Color);
