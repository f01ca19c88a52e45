namespace Movra.Game;

/// <summary>
/// An invisible wall at the edge of an area of land. It is open while there is land on the other side.
/// </summary>
public abstract class EdgeWall : XSmartBehaviour
{
    private static readonly List<RayHit> s_hits = [];

    /// <summary>Length of the ray that looks for land. The ray starts one unit behind the wall.</summary>
    protected abstract float RayLength { get; }

    /// <summary>
    /// Opens the wall if there is land on the other side, and otherwise closes it. Returns whether it is closed.
    /// </summary>
    public bool CheckHasWall()
    {
        var ray = new Ray(Transform.Position - Transform.Forward, Transform.Forward);
        PhysicsWorld.Current.RaycastAll(ray, s_hits, RayLength, Layers.GetMask("Terrain"));
        var isEdge = true;
        foreach (var hit in s_hits)
            isEdge &= !IsLand(hit.Object);
        s_hits.Clear();
        return Object.Need<Collider>().Enabled = isEdge;
    }

    /// <summary>
    /// Whether a ground object with this name only counts as land while its child "renderObj" is shown.
    /// </summary>
    protected abstract bool CountsOnlyWhileShown(string groundName);

    private bool IsLand(SceneObject ground) => !ground.Name.Contains("Wall", StringComparison.Ordinal)
        && (!CountsOnlyWhileShown(ground.Name) || ground.Find("renderObj") is { ActiveSelf: true });
}
