namespace Movra.Game;

/// <summary>Objects made from templates, by resource path.</summary>
public sealed class ResourceObjectPool() : ObjectPool("resource")
{
    public static ResourceObjectPool instance { get; private set; } = null!;

    protected override SceneObject Home => GlobalManager.pool_node;

    public SceneObject? Allocate(SceneObject? parent, string path) =>
        Allocate(parent, path, Vector3.Zero, Quaternion.Identity);

    /// <summary>An object at a place in the world; null when there is no such template.</summary>
    public SceneObject? Allocate(SceneObject? parent, string path, Vector3 pos, Quaternion orient) =>
        AllocateTemplate(parent, path, pos, orient);

    public override void Free(SceneObject? go, float delay = 0)
    {
        if (go != null)
            Free(go, delay, "game object not allocated by resource pool");
    }

    protected override void OnCreated() => instance = this;
}
