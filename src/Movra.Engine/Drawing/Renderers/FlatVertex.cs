using System.Numerics;
using System.Runtime.InteropServices;

namespace Movra.Engine.Drawing;

/// <summary>A vertex of an unlit image in the scene. The bytes of its colour are red, green, blue and alpha.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct FlatVertex(Vector3 Position, Vector2 Uv, uint Color);
