using Movra.Engine.Drawing.Shapes;

namespace Movra.Game;

/// <summary>Finds, makes and places scene objects.</summary>
public static partial class SceneObjectEx
{
    private const int OverlayQueue = 4000;

    /// <summary>The descendant at a name or "a/b" path.</summary>
    public static SceneObject? FindSubObject(this SceneObject go, string name) => go.Find(name);

    /// <summary>As <see cref="FindSubObject"/>, or the first one of that name or path anywhere below.</summary>
    public static SceneObject? FindSubObjectRecursive(this SceneObject go, string name) => go.FindDeep(name);

    /// <summary>Follows names that are separated by dots, each anywhere below the one before.</summary>
    public static SceneObject? FindSubObjectRecursiveByPath(this SceneObject go, string path)
    {
        SceneObject? at = go;
        foreach (var name in path.Split('.'))
            if ((at = at.FindDeep(name)) == null)
                return null;
        return at;
    }

    /// <summary>The direct children in order, read while they are asked for.</summary>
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

    /// <summary>The direct child of a name, made empty when missing.</summary>
    public static SceneObject CheckCreateChildObject(this SceneObject parent, string name) =>
        parent.Find(name) ?? new SceneObject(name, parent);

    /// <summary>The direct child of a name, made from a template when missing.</summary>
    public static SceneObject? CheckCreateChildObject(this SceneObject parent, string path, string name,
        bool resetTransform = true)
    {
        if (parent.Find(name) is { } child)
            return child;
        var made = GlobalManager.CreateTemplate(parent, path, resetTransform);
        if (made != null)
            made.Name = name;
        return made;
    }

    /// <summary>Hangs an object under another, whose layer it takes, or at the top level.</summary>
    /// <param name="resetLocal">Puts it at its parent's origin; otherwise it keeps its place in the world.</param>
    public static void SetParent(SceneObject go, SceneObject? parent, bool resetLocal = true)
    {
        go.SetParent(parent);
        if (parent != null)
            go.Layer = parent.Layer;
        if (resetLocal)
            go.Transform.ResetLocal();
    }

    /// <summary>Takes over another object's place, rotation and local scale.</summary>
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

    /// <summary>Turns a unit to another; towers don't turn.</summary>
    public static void LookAt(this SceneObject go, SceneObject? target)
    {
        if (target != null && target != go && !go.IsTower())
            go.LookAt(target.GetPosition());
    }

    /// <summary>Turns the animated model of an object, not the object itself, to a place on the terrain.</summary>
    public static void LookAtGroundPosition(this SceneObject go, Vector3 point)
    {
        var from = go.GetPosition();
        if (point != from && go.GetComponentInChildren<Animator>() is { } model)
            model.Transform.Forward = point with { Y = GlobalManager.GetHeight(point.X, point.Z) } - from;
    }

    /// <summary>Draws an object over all others, or in its usual turn again.</summary>
    public static void SetOverlay(this SceneObject go, bool on)
    {
        var queue = on ? OverlayQueue : -1;
        // The meshes of a figure share one material, by which it also fades.
        foreach (var figure in go.GetComponentsInChildren<Toon>())
            figure.RenderQueue = queue;
        foreach (var renderer in go.GetComponentsInChildren<Renderer>())
            if (renderer is not MeshRenderer { ShaderName: "Toon" })
                renderer.OwnMaterial.RenderQueue = queue;
    }

    /// <summary>Fires an event on the object's own bus.</summary>
    public static void FireEvent(this SceneObject go, string name, JsonTree? ps) =>
        go.GetEventController().FireEvent(name, ps);
}
