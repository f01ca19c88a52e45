namespace Movra.Game;

/// <summary>An unseen wall at the end of some land, facing outwards. It opens when there is land beyond it.</summary>
public abstract class EdgeWall : XSmartBehaviour
{
    private static readonly List<RayHit> s_hits = [];

    /// <summary>How far it looks, from one unit behind itself.</summary>
    protected abstract float Reach { get; }

    /// <summary>Opens or shuts the wall; true when it is shut.</summary>
    public bool CheckHasWall()
    {
        var ray = new Ray(Transform.Position - Transform.Forward, Transform.Forward);
        PhysicsWorld.Current.RaycastAll(ray, s_hits, Reach, Layers.Mask("Terrain"));
        var isEdge = true;
        foreach (var hit in s_hits)
            isEdge &= !IsLand(hit.Object);
        s_hits.Clear();
        return Object.Need<Collider>().Enabled = isEdge;
    }

    /// <summary>Whether ground of this name is there only while its "renderObj" is shown.</summary>
    protected abstract bool CanVanish(string name);

    private bool IsLand(SceneObject ground) => !ground.Name.Contains("Wall", StringComparison.Ordinal)
        && (!CanVanish(ground.Name) || ground.Find("renderObj") is { ActiveSelf: true });
}
