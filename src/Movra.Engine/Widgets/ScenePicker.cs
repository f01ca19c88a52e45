using System.Numerics;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>
/// Returns the first object on a camera's ray among those that the camera shows, and the point where the ray hits it.
/// </summary>
public delegate SceneObject? ScenePicker(Camera camera, Ray ray, out Vector3 point);
