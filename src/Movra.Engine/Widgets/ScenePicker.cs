using System.Numerics;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>Finds what a ray from a camera meets first among the things that the camera sees.</summary>
public delegate SceneObject? ScenePicker(Camera camera, Ray ray, out Vector3 point);
