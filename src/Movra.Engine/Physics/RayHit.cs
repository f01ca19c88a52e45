using System.Numerics;

namespace Movra.Engine.Physics;

/// <summary>The point where a ray or a moving sphere hit a collider.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public SceneObject Object => Collider.Object;
}
