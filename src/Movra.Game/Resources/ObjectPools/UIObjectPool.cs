namespace Movra.Game;

/// <summary>
/// A pool of widgets that are created from templates or by the calling code. Free widgets are kept until the root of
/// the screens is destroyed.
/// </summary>
public sealed class UIObjectPool() : ObjectPool("uiObjectPool")
{
    public static UIObjectPool instance { get; private set; } = null!;

    protected override SceneObject PoolParent => GlobalManager.uiRoot;

    /// <summary>Makes sure that the pool has at least this many free widgets.</summary>
    public void PreAllocate(string path, int count)
    {
        var cache = __GetOrCreateCache(path);
        if (cache.cache_size >= count || ResourceManager.Load<Template>(path) is not { } template)
            return;
        while (cache.cache_size < count)
            Free(MarkAsPooled(template.Instantiate(), path, cache));
    }

    public SceneObject? Allocate(SceneObject? parent, string path) =>
        Allocate(parent, path, Vector3.Zero, Quaternion.Identity);

    public SceneObject? Allocate(SceneObject? parent, string path, Vector3 pos, Quaternion orient) =>
        AllocateTemplate(parent, path, pos, orient);

    public SceneObject Allocate(SceneObject? parent, string type, Vector3 pos, Quaternion orient,
        ObjectCreateCallback createObject) =>
            AllocateNew(parent, type, pos, orient, createObject);

    protected override void OnCreated() => instance = this;
}
