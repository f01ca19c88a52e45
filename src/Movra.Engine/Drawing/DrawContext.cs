using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>What a drawable has to know of the camera that draws it.</summary>
public readonly record struct DrawContext(Camera Camera, Matrix4x4 View, Matrix4x4 Projection, Vector3 Eye, DrawPass Pass);
