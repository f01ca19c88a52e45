using Movra.Engine.Drawing.Shapes;

namespace Movra.Game;

/// <summary>Finds, creates and places scene objects.</summary>
public static partial class SceneObjectEx
{
    private const int OverlayQueue = 4000;

    /// <summary>Returns the child with the given name, or the descendant at a path such as "a/b".</summary>
    public static SceneObject? FindSubObject(this SceneObject obj, string name) => obj.Find(name);

    /// <summary>Returns the first descendant with the given name or path, at any depth.</summary>
    public static SceneObject? FindSubObjectRecursive(this SceneObject obj, string name) => obj.FindDeep(name);

    /// <summary>
    /// Returns a descendant by names separated by dots. Each name is searched for at any depth below the previous
    /// match.
    /// </summary>
    public static SceneObject? FindSubObjectRecursiveByPath(this SceneObject obj, string path)
    {
        SceneObject? current = obj;
        foreach (var name in path.Split('.'))
            if ((current = current.FindDeep(name)) == null)
                return null;
        return current;
    }

    /// <summary>Returns the direct children in order, except those that are being destroyed.</summary>
    public static IEnumerable<SceneObject> GetSubObjects(this SceneObject obj)
    {
        for (var i = 0; i < obj.ChildCount; i++)
            if (!obj.Children[i].IsBeingDestroyed)
                yield return obj.Children[i];
    }

    public static void DestroyAllChildren(this SceneObject obj)
    {
        foreach (var child in obj.Children)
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
    public static void SetParent(SceneObject obj, SceneObject? parent, bool resetLocal = true)
    {
        obj.SetParent(parent);
        if (parent != null)
            obj.Layer = parent.Layer;
        if (resetLocal)
            obj.Transform.ResetLocal();
    }

    /// <summary>Copies the position, rotation and local scale of another object.</summary>
    public static void SyncTransform(this SceneObject obj, SceneObject? target)
    {
        if (target == null)
        {
            Log.Error("target is null");
            return;
        }
        obj.Transform.Position = target.Transform.Position;
        obj.Transform.Rotation = target.Transform.Rotation;
        obj.Transform.LocalScale = target.Transform.LocalScale;
    }

    public static void SetScale(this SceneObject obj, float scale) => obj.Transform.LocalScale = new Vector3(scale);

    public static void SetScale(this SceneObject obj, Vector3 scale) => obj.Transform.LocalScale = scale;

    public static void SetPosition(this SceneObject obj, Vector3 position) => obj.Transform.Position = position;

    public static void SetPosition(this SceneObject obj, float x, float y, float z) =>
        obj.SetPosition(new Vector3(x, y, z));

    public static Vector3 GetPosition(this SceneObject obj) => obj.Transform.Position;

    public static void SetOrientation(this SceneObject obj, Quaternion orientation) =>
        obj.Transform.Rotation = orientation;

    public static Quaternion GetOrientation(this SceneObject obj) => obj.Transform.Rotation;

    public static void SetForward(this SceneObject obj, Vector3 forward) => obj.Transform.Forward = forward;

    public static void LookAt(this SceneObject obj, Vector3 point) => obj.Transform.LookAt(point);

    /// <summary>Turns a unit towards another. Towers don't turn.</summary>
    public static void LookAt(this SceneObject obj, SceneObject? target)
    {
        if (target != null && target != obj && !obj.IsTower())
            obj.LookAt(target.GetPosition());
    }

    /// <summary>
    /// Turns the animated model of an object, but not the object itself, towards a point on the terrain.
    /// </summary>
    public static void LookAtGroundPosition(this SceneObject obj, Vector3 point)
    {
        var from = obj.GetPosition();
        if (point != from && obj.GetComponentInChildren<Animator>() is { } model)
            model.Transform.Forward = point with { Y = GlobalManager.GetHeight(point.X, point.Z) } - from;
    }

    /// <summary>Draws an object on top of all others, or in the normal order again.</summary>
    public static void SetOverlay(this SceneObject obj, bool on)
    {
        var queue = on ? OverlayQueue : -1;
        // The meshes of a figure share one material, so their drawing order is set on the whole figure.
        foreach (var figure in obj.GetComponentsInChildren<Toon>())
            figure.RenderQueue = queue;
        foreach (var renderer in obj.GetComponentsInChildren<Renderer>())
            if (renderer is not MeshRenderer { ShaderName: "Toon" })
                renderer.OwnMaterial.RenderQueue = queue;
    }

    /// <summary>Fires an event on the object's own event bus.</summary>
    public static void FireEvent(this SceneObject obj, string name, JsonTree? arguments) =>
        obj.GetEventController().FireEvent(name, arguments);
}
