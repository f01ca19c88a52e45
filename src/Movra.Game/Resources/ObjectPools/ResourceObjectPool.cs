namespace Movra.Game;

/// <summary>A pool of objects created from templates. The keys are the templates' paths.</summary>
public sealed class ResourceObjectPool() : ObjectPool("resource")
{
    public static ResourceObjectPool instance { get; private set; } = null!;

    protected override SceneObject PoolParent => GlobalManager.pool_node;

    public SceneObject? Allocate(SceneObject? parent, string path) =>
        Allocate(parent, path, Vector3.Zero, Quaternion.Identity);

    /// <summary>Returns an object at a position in the world; null if there is no such template.</summary>
    public SceneObject? Allocate(SceneObject? parent, string path, Vector3 pos, Quaternion orient) =>
        AllocateTemplate(parent, path, pos, orient);

    public override void Free(SceneObject? obj, float delay = 0)
    {
        if (obj != null)
            Free(obj, delay, "game object not allocated by resource pool");
    }

    protected override void OnCreated() => instance = this;
}
