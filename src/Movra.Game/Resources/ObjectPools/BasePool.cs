namespace Movra.Game;

/// <summary>A small pool of named scene objects below one root, for a single screen.</summary>
public class BasePool(SceneObject? m_root)
{
    private readonly Dictionary<string, List<SceneObject>> m_pool = [];

    public virtual SceneObject GetObject(string name, string resPath, Vector3 position, Space space)
    {
        var obj = GetObject(name, resPath);
        if (space == Space.World)
            obj.Transform.Position = position;
        else
            obj.Transform.LocalPosition = position;
        return obj;
    }

    public virtual SceneObject GetObject(string name, string resPath)
    {
        ClearPool();
        SceneObject obj;
        if (GetFreeObjects(name) is [var freeObject, ..] list)
        {
            obj = freeObject;
            list.RemoveAt(0);
        }
        else
        {
            obj = ResourceManager.Load<Template>(resPath) is { } template ? template.Instantiate() : new SceneObject();
            obj.Name = name;
        }
        if (m_root != null)
        {
            obj.SetParent(m_root);
            obj.Transform.LocalScale = Vector3.One;
        }
        obj.SetActive(true);
        return obj;
    }

    public virtual void Recycle(SceneObject? obj, string name)
    {
        if (obj == null)
            return;
        obj.SetActive(false);
        if (m_root != null)
            obj.SetParent(m_root);
        obj.Name = name;
        var list = GetFreeObjects(name);
        if (!list.Contains(obj))
            list.Add(obj);
    }

    public virtual void Recycle(SceneObject? obj, string name, float delay)
    {
        if (delay <= 0)
            Recycle(obj, name);
        else
            TimeMgr.instance.DelayCall(delay, _ => Recycle(obj, name), "error from BasePool.Recycle");
    }

    /// <summary>Removes objects that were destroyed elsewhere from the pool.</summary>
    protected virtual void ClearPool()
    {
        foreach (var list in m_pool.Values)
            list.RemoveAll(go => go.IsBeingDestroyed);
    }

    private List<SceneObject> GetFreeObjects(string name)
    {
        if (!m_pool.TryGetValue(name, out var list))
            m_pool.Add(name, list = []);
        return list;
    }
}
