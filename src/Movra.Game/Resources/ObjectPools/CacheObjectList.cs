namespace Movra.Game;

/// <summary>The free objects of one kind in a pool. Those freed first are reused first.</summary>
public sealed class CacheObjectList(SceneObject m_poolNode)
{
    private readonly Queue<SceneObject> m_freeList = new();

    /// <summary>The game time of the last reuse; 0 before the first.</summary>
    public double last_allocate_time { get; private set; }

    public int cache_size => m_freeList.Count;

    /// <summary>Returns a free object, placed and active again; null if there is none.</summary>
    public SceneObject? Allocate(SceneObject? parent, Vector3 pos, Quaternion orient)
    {
        SceneObject? obj;
        do
        {
            if (!m_freeList.TryDequeue(out obj))
                return null;
        }
        while (obj.IsBeingDestroyed);

        last_allocate_time = Time.Now;
        obj.Need<PoolController>().Reuse();
        SceneObjectEx.SetParent(obj, parent != null ? parent : GlobalManager.sceneRoot);
        obj.Transform.Position = pos;
        obj.Transform.Rotation = orient;
        obj.Transform.LocalScale = Vector3.One;
        obj.SetActive(true);
        obj.BroadcastMessage("OnCreateObject");
        return obj;
    }

    public void Free(SceneObject obj)
    {
        obj.BroadcastMessage("OnDestroyObject");
        obj.SendMessage("OnDestroyObjectNoRecursive");
        SceneObjectEx.SetParent(obj, m_poolNode);
        obj.SetActive(false);
        m_freeList.Enqueue(obj);
    }

    /// <summary>Destroys the free objects and returns how many there were.</summary>
    public int UnloadObjects()
    {
        var count = m_freeList.Count;
        while (m_freeList.TryDequeue(out var obj))
        {
            if (!obj.IsBeingDestroyed)
                obj.Need<PoolController>().DestroyByPool();
        }
        return count;
    }
}
