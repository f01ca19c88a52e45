using System.Numerics;

namespace Movra.Engine.Templates;

/// <summary>An object in a template.</summary>
internal sealed class TemplateNode(TemplateNode? parent, string name)
{
    public string Name { get; set; } = name;

    /// <summary>
    /// Whether the template names the object or refers to it. Such an object is never merged with another one.
    /// </summary>
    public bool HasOwnName { get; set; }

    public TemplateNode? Parent => parent;

    public int Depth { get; } = (parent?.Depth ?? 0) + 1;

    public List<TemplateNode> Children { get; } = [];

    public List<TemplateComponent> Components { get; } = [];

    /// <summary>
    /// The number of components that come from the element's kind. The element's attributes are their settings.
    /// </summary>
    public int KindComponentCount { get; set; }

    /// <summary>
    /// Whether the object only encloses the contents of its file. In a scene, its children are then at the top level.
    /// </summary>
    public bool IsWrapper { get; set; }

    /// <summary>The object's index in the template.</summary>
    public int Index { get; set; }

    public bool Active { get; set; } = true;

    public string Tag { get; set; } = "";

    public int? Layer { get; set; }

    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    public Vector3 Scale { get; set; } = Vector3.One;

    public TemplateComponent Add(Type type)
    {
        var component = new TemplateComponent(type);
        Components.Add(component);
        return component;
    }

    /// <summary>
    /// Finds an object by its path, like <see cref="SceneObject.FindDeep"/>. A path that starts with a dot is only
    /// followed from this object, where "." is the object itself and ".." its parent.
    /// </summary>
    public TemplateNode? Find(string path)
    {
        if (FollowPath(path) is { } direct)
            return direct;
        if (path.StartsWith('.'))
            return null;
        foreach (var child in Children)
            if (child.Find(path) is { } found)
                return found;
        return null;
    }

    private TemplateNode? FollowPath(string path)
    {
        var current = this;
        foreach (var segment in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            current = segment switch
            {
                "." => current,
                ".." => current.Parent,
                _ => current.Children.Find(c => c.Name == segment),
            };
            if (current == null)
                return null;
        }
        return current;
    }
}
