namespace Movra.Game;

/// <summary>Base class of pools that keep unused scene objects by key and reuse them.</summary>
public abstract class ObjectPool(string m_name) : XSmartBehaviour
{
    private readonly Dictionary<string, CacheObjectList> m_pools = [];
    // How many seconds a key has to be unused before its free objects are destroyed.
    private float m_clearInterval = 300;
    private SceneObject? m_poolNode;

    /// <summary>The parent of the free objects.</summary>
    [NotInTemplate]
    public SceneObject pool_node
    {
        get => m_poolNode != null ? m_poolNode : m_poolNode = PoolParent.CheckCreateChildObject(m_name);
        set => m_poolNode = value;
    }

    /// <summary>The object under which <see cref="pool_node"/> is created.</summary>
    protected abstract SceneObject PoolParent { get; }

    public CacheObjectList __GetOrCreateCache(string key)
    {
        if (!m_pools.TryGetValue(key, out var cache))
            m_pools.Add(key, cache = new CacheObjectList(pool_node));
        return cache;
    }

    /// <summary>
    /// Returns an object to its pool, after a delay in seconds if one is given. Destroys an object that belongs to no
    /// pool.
    /// </summary>
    public virtual void Free(SceneObject obj, float delay = 0) => Free(obj, delay, "game object not allocated by pool");

    /// <summary>
    /// Destroys free objects whose keys haven't been used for a while, for fewer than half of the keys per call. With
    /// <paramref name="force"/>, destroys all free objects.
    /// </summary>
    public void UnloadUnusedObjects(bool force)
    {
        var (total, freed, idle) = (0, 0, 0);
        foreach (var cache in m_pools.Values)
        {
            total += cache.cache_size;
            if (!force)
            {
                if (Time.Now - cache.last_allocate_time <= m_clearInterval / Time.Scale)
                    continue;
                if (++idle >= m_pools.Count / 2)
                    break;
            }
            freed += cache.UnloadObjects();
        }
        if (freed > 0)
            Log.Info($"{m_name} total {total} free {freed}");
    }

    protected override void OnStart() => m_clearInterval = GlobalManager.defaultCacheClearInterval;

    protected SceneObject? AllocateTemplate(SceneObject? parent, string path, Vector3 pos, Quaternion orient)
    {
        var cache = __GetOrCreateCache(path);
        var obj = cache.Allocate(parent, pos, orient);
        if (obj == null)
        {
            if (ResourceManager.Load<Template>(path) is not { } template)
            {
                Log.Error("fail to find prefab " + path);
                return null;
            }
            obj = MarkAsPooled(template.Instantiate(null, pos, orient), path, cache);
        }
        return AttachToParent(obj, parent, pos, orient);
    }

    protected SceneObject AllocateNew(SceneObject? parent, string type, Vector3 pos, Quaternion orient,
        ObjectCreateCallback createObject)
    {
        var cache = __GetOrCreateCache(type);
        var obj = cache.Allocate(parent, pos, orient);
        return AttachToParent(obj != null ? obj : MarkAsPooled(createObject(), type, cache), parent, pos, orient);
    }

    protected static SceneObject MarkAsPooled(SceneObject obj, string key, CacheObjectList cache)
    {
        obj.GetOrAddComponent<PoolController>().Init(key, cache);
        return obj;
    }

    protected static void Free(SceneObject obj, float delay, string notPooledError)
    {
        if (obj.GetComponent<PoolController>() is not { } controller)
        {
            Log.Error(notPooledError);
            Destroy(obj, delay);
        }
        else if (delay != 0)
        {
            controller.DelayFree(delay);
        }
        else
        {
            controller.Free();
        }
    }

    // If neither a position nor a rotation is given, the object is placed at its parent's origin.
    private static SceneObject AttachToParent(SceneObject obj, SceneObject? parent, Vector3 pos, Quaternion orient)
    {
        if (parent != null)
            SceneObjectEx.SetParent(obj, parent, pos == Vector3.Zero && orient == Quaternion.Identity);
        return obj;
    }
}
