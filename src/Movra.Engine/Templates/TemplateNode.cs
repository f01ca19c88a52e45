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
    public int KindComponents { get; set; }

    /// <summary>Whether the object only stands for its file. Its children are then the top level of a scene.</summary>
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
    /// Searches like <see cref="SceneObject.FindDeep"/>. A path that starts with a dot can also contain the steps "."
    /// and "..".
    /// </summary>
    public TemplateNode? Find(string path)
    {
        if (Walk(path) is { } direct)
            return direct;
        if (path.StartsWith('.'))
            return null;
        foreach (var child in Children)
            if (child.Find(path) is { } found)
                return found;
        return null;
    }

    private TemplateNode? Walk(string path)
    {
        var at = this;
        foreach (var step in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            at = step switch
            {
                "." => at,
                ".." => at.Parent,
                _ => at.Children.Find(c => c.Name == step),
            };
            if (at == null)
                return null;
        }
        return at;
    }
}
