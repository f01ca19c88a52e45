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
        SceneObject? go;
        do
        {
            if (!m_freeList.TryDequeue(out go))
                return null;
        }
        while (go.IsDying);

        last_allocate_time = Time.Now;
        go.Need<PoolController>().Reuse();
        SceneObjectEx.SetParent(go, parent != null ? parent : GlobalManager.sceneRoot);
        go.Transform.Position = pos;
        go.Transform.Rotation = orient;
        go.Transform.LocalScale = Vector3.One;
        go.SetActive(true);
        go.BroadcastMessage("OnCreateObject");
        return go;
    }

    public void Free(SceneObject go)
    {
        go.BroadcastMessage("OnDestroyObject");
        go.SendMessage("OnDestroyObjectNoRecursive");
        SceneObjectEx.SetParent(go, m_poolNode);
        go.SetActive(false);
        m_freeList.Enqueue(go);
    }

    /// <summary>Destroys the free objects and returns how many there were.</summary>
    public int UnloadObjects()
    {
        var count = m_freeList.Count;
        while (m_freeList.TryDequeue(out var go))
        {
            if (!go.IsDying)
                go.Need<PoolController>().DestroyByPool();
        }
        return count;
    }
}
