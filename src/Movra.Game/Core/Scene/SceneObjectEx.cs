using Movra.Engine.Drawing.Shapes;

namespace Movra.Game;

/// <summary>Finds, creates and places scene objects.</summary>
public static partial class SceneObjectEx
{
    private const int OverlayQueue = 4000;

    /// <summary>Returns the child with the given name, or the descendant at a path such as "a/b".</summary>
    public static SceneObject? FindSubObject(this SceneObject go, string name) => go.Find(name);

    /// <summary>Returns the first descendant with the given name or path, at any depth.</summary>
    public static SceneObject? FindSubObjectRecursive(this SceneObject go, string name) => go.FindDeep(name);

    /// <summary>
    /// Returns a descendant by names separated by dots. Each name is searched for at any depth below the previous
    /// match.
    /// </summary>
    public static SceneObject? FindSubObjectRecursiveByPath(this SceneObject go, string path)
    {
        SceneObject? current = go;
        foreach (var name in path.Split('.'))
            if ((current = current.FindDeep(name)) == null)
                return null;
        return current;
    }

    /// <summary>Returns the direct children in order, except those that are being destroyed.</summary>
    public static IEnumerable<SceneObject> GetSubObjects(this SceneObject go)
    {
        for (var i = 0; i < go.ChildCount; i++)
            if (!go.Children[i].IsDying)
                yield return go.Children[i];
    }

    public static void DestroyAllChildren(this SceneObject go)
    {
        foreach (var child in go.Children)
            EngineObject.Destroy(child);
    }

    /// <summary>Returns the direct child with the given name, or creates an empty one.</summary>
    public static SceneObject CheckCreateChildObject(this SceneObject parent, string name) =>
        parent.Find(name) ?? new SceneObject(name, parent);

    /// <summary>Returns the direct child with the given name, or creates it from a template.</summary>
    public static SceneObject? CheckCreateChildObject(this SceneObject parent, string path, string name,
        bool resetTransform = true)
    {
        if (parent.Find(name) is { } child)
            return child;
        var created = GlobalManager.CreateTemplate(parent, path, resetTransform);
        if (created != null)
            created.Name = name;
        return created;
    }

    /// <summary>
    /// Makes an object the child of another one and gives it the parent's layer. With null as parent, the object moves
    /// to the top level.
    /// </summary>
    /// <param name="resetLocal">Whether to place the object at its parent's origin. If false, it keeps its position in
    /// the world.</param>
    public static void SetParent(SceneObject go, SceneObject? parent, bool resetLocal = true)
    {
        go.SetParent(parent);
        if (parent != null)
            go.Layer = parent.Layer;
        if (resetLocal)
            go.Transform.ResetLocal();
    }

    /// <summary>Copies the position, rotation and local scale of another object.</summary>
    public static void SyncTransform(this SceneObject go, SceneObject? target)
    {
        if (target == null)
        {
            Log.Error("target is null");
            return;
        }
        go.Transform.Position = target.Transform.Position;
        go.Transform.Rotation = target.Transform.Rotation;
        go.Transform.LocalScale = target.Transform.LocalScale;
    }

    public static void SetScale(this SceneObject go, float scale) => go.Transform.LocalScale = new Vector3(scale);

    public static void SetScale(this SceneObject go, Vector3 scale) => go.Transform.LocalScale = scale;

    public static void SetPosition(this SceneObject go, Vector3 position) => go.Transform.Position = position;

    public static void SetPosition(this SceneObject go, float x, float y, float z) =>
        go.SetPosition(new Vector3(x, y, z));

    public static Vector3 GetPosition(this SceneObject go) => go.Transform.Position;

    public static void SetOrientation(this SceneObject go, Quaternion orientation) =>
        go.Transform.Rotation = orientation;

    public static Quaternion GetOrientation(this SceneObject go) => go.Transform.Rotation;

    public static void SetForward(this SceneObject go, Vector3 forward) => go.Transform.Forward = forward;

    public static void LookAt(this SceneObject go, Vector3 point) => go.Transform.LookAt(point);

    /// <summary>Turns a unit towards another. Towers don't turn.</summary>
    public static void LookAt(this SceneObject go, SceneObject? target)
    {
        if (target != null && target != go && !go.IsTower())
            go.LookAt(target.GetPosition());
    }

    /// <summary>
    /// Turns the animated model of an object, but not the object itself, towards a point on the terrain.
    /// </summary>
    public static void LookAtGroundPosition(this SceneObject go, Vector3 point)
    {
        var from = go.GetPosition();
        if (point != from && go.GetComponentInChildren<Animator>() is { } model)
            model.Transform.Forward = point with { Y = GlobalManager.GetHeight(point.X, point.Z) } - from;
    }

    /// <summary>Draws an object on top of all others, or in the normal order again.</summary>
    public static void SetOverlay(this SceneObject go, bool on)
    {
        var queue = on ? OverlayQueue : -1;
        // The meshes of a figure share one material, so their drawing order is set on the whole figure.
        foreach (var figure in go.GetComponentsInChildren<Toon>())
            figure.RenderQueue = queue;
        foreach (var renderer in go.GetComponentsInChildren<Renderer>())
            if (renderer is not MeshRenderer { ShaderName: "Toon" })
                renderer.OwnMaterial.RenderQueue = queue;
    }

    /// <summary>Fires an event on the object's own event bus.</summary>
    public static void FireEvent(this SceneObject go, string name, JsonTree? ps) =>
        go.GetEventController().FireEvent(name, ps);
}
