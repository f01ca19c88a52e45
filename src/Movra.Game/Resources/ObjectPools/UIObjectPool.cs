namespace Movra.Game;

/// <summary>Widgets, made from templates or by their users. They stay parked until their screen root goes.</summary>
public sealed class UIObjectPool() : ObjectPool("uiObjectPool")
{
    public static UIObjectPool instance { get; private set; } = null!;

    protected override SceneObject Home => GlobalManager.uiRoot;

    /// <summary>Makes sure that this many widgets are parked.</summary>
    public void PreAllocate(string path, int count)
    {
        var cache = __GetOrCreateCache(path);
        if (cache.cache_size >= count || ResourceManager.Load<Template>(path) is not { } template)
            return;
        while (cache.cache_size < count)
            Free(Adopt(template.Instantiate(), path, cache));
    }

    public SceneObject? Allocate(SceneObject? parent, string path) =>
        Allocate(parent, path, Vector3.Zero, Quaternion.Identity);

    public SceneObject? Allocate(SceneObject? parent, string path, Vector3 pos, Quaternion orient) =>
        AllocateTemplate(parent, path, pos, orient);

    public SceneObject Allocate(SceneObject? parent, string type, Vector3 pos, Quaternion orient,
        ObjectCreateCallback create_f) =>
            AllocateNew(parent, type, pos, orient, create_f);

    protected override void OnCreated() => instance = this;
}
