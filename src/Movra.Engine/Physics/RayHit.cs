using System.Numerics;

namespace Movra.Engine.Physics;

/// <summary>Where a ray or a thrown sphere met a collider.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public SceneObject Object => Collider.Object;
}
