namespace Movra.Game;

/// <summary>Draws how far other colliders overlap the collider of this object.</summary>
public sealed class ShowPenetration : GizmoDrawer
{
    public float radius = 3;
    public int maxNeighbours = 16;

    private readonly List<Collider> neighbours = [];

    protected override void OnDrawGizmos()
    {
        if (Object.GetComponent<Collider>() is not { } collider)
            return;
        PhysicsWorld.Current.OverlapSphere(Transform.Position, radius, neighbours);
        foreach (var other in neighbours.Take(maxNeighbours))
        {
            if (other == collider || !PhysicsWorld.TryGetPenetration(collider, other, out var direction, out var depth))
                continue;
            DrawLine(other.Transform.Position, other.Transform.Position + direction * depth, "red");
            Log.Info("overlapped");
        }
    }
}
