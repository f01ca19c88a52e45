namespace Movra.Game;

/// <summary>A small pool of named scene objects below one root, for a single screen.</summary>
public class BasePool(SceneObject? m_root)
{
    private readonly Dictionary<string, List<SceneObject>> m_pool = [];

    public virtual SceneObject GetObject(string name, string resPath, Vector3 position, Space space)
    {
        var go = GetObject(name, resPath);
        if (space == Space.World)
            go.Transform.Position = position;
        else
            go.Transform.LocalPosition = position;
        return go;
    }

    public virtual SceneObject GetObject(string name, string resPath)
    {
        ClearPool();
        SceneObject go;
        if (GetFreeObjects(name) is [var free, ..] list)
        {
            go = free;
            list.RemoveAt(0);
        }
        else
        {
            go = ResourceManager.Load<Template>(resPath) is { } template ? template.Instantiate() : new SceneObject();
            go.Name = name;
        }
        if (m_root != null)
        {
            go.SetParent(m_root);
            go.Transform.LocalScale = Vector3.One;
        }
        go.SetActive(true);
        return go;
    }

    public virtual void Recycle(SceneObject? go, string name)
    {
        if (go == null)
            return;
        go.SetActive(false);
        if (m_root != null)
            go.SetParent(m_root);
        go.Name = name;
        var list = GetFreeObjects(name);
        if (!list.Contains(go))
            list.Add(go);
    }

    public virtual void Recycle(SceneObject? go, string name, float durationTime)
    {
        if (durationTime <= 0)
            Recycle(go, name);
        else
            TimeMgr.instance.DelayCall(durationTime, _ => Recycle(go, name), "error from BasePool.Recycle");
    }

    /// <summary>Removes objects that were destroyed elsewhere from the pool.</summary>
    protected virtual void ClearPool()
    {
        foreach (var list in m_pool.Values)
            list.RemoveAll(go => go.IsDying);
    }

    private List<SceneObject> GetFreeObjects(string name)
    {
        if (!m_pool.TryGetValue(name, out var list))
            m_pool.Add(name, list = []);
        return list;
    }
}
